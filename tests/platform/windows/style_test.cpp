#include "platform/windows/icon.h"
#include "support/expected_log.h"

#include <gtest/gtest.h>

#include <QApplication>
#include <QDir>
#include <QFile>
#include <QImage>
#include <QLineEdit>
#include <QRegularExpression>
#include <QStyle>
#include <QTest>

TEST(Icon, EveryOneIsDrawnSharpOnDenseScreens)
{
    icon("window");
    const QStringList files = QDir(":/icons").entryList({"*.svg"});
    EXPECT_GT(files.size(), 40);
    for (const QString& file : files) {
        const QImage image = icon(file.chopped(4)).pixmap(QSize(16, 16), 2.0).toImage();
        EXPECT_EQ(image.size(), QSize(32, 32)) << file.toStdString();
        bool drawn = false;
        for (int y = 0; y < image.height() && !drawn; ++y) {
            for (int x = 0; x < image.width() && !drawn; ++x)
                drawn = qAlpha(image.pixel(x, y)) > 100;
        }
        EXPECT_TRUE(drawn) << file.toStdString();
    }
    const ExpectedLog log("no icon named");
    EXPECT_TRUE(icon("no such picture").isNull());
}

TEST(Style, SheetNamesOnlyPicturesThatExist)
{
    const QString sheet = qApp->styleSheet();
    ASSERT_FALSE(sheet.isEmpty());
    static const QRegularExpression picture(R"(url\(([^)]+)\))");
    for (auto found = picture.globalMatch(sheet); found.hasNext();) {
        const QString path = found.next().captured(1);
        EXPECT_TRUE(QFile::exists(path)) << path.toStdString();
    }
}

TEST(Style, ADoubleClickMarksAWholeNumber)
{
    for (const auto& [text, marked] : {std::pair("7.3", "7.3"), {"steel 7", "steel"}}) {
        QLineEdit line(text);
        line.resize(200, 30);
        line.show();
        QTest::mouseDClick(&line, Qt::LeftButton, {}, QPoint(8, 15));
        EXPECT_EQ(line.selectedText(), marked);
    }
}
