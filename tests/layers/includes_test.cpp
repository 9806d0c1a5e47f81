#include <gtest/gtest.h>

#include <QDirIterator>
#include <QRegularExpression>

namespace {

// A folder of src/ and the libraries that it is linked with: "core core platform OpenSSL::Crypto".
struct Layer
{
    QString folder;
    QStringList links;
};

QMap<QString, Layer> layers()
{
    QFile file(LAYERS);
    EXPECT_TRUE(file.open(QIODevice::ReadOnly));
    QMap<QString, Layer> layers;
    for (const QString& line : QString::fromUtf8(file.readAll()).split('\n', Qt::SkipEmptyParts)) {
        const QStringList words = line.split(' ', Qt::SkipEmptyParts);
        layers[words.value(0)] = {words.value(1), words.mid(2)};
    }
    return layers;
}

void addFolders(QStringList& folders, const QMap<QString, Layer>& layers, const QString& library)
{
    const Layer layer = layers.value(library);
    if (layer.folder.isEmpty() || folders.contains(layer.folder))
        return;
    folders << layer.folder;
    for (const QString& link : layer.links)
        addFolders(folders, layers, link);
}

bool isIn(const QString& file, const QStringList& folders)
{
    return std::any_of(folders.begin(), folders.end(),
                       [&](const QString& folder) { return file.startsWith(folder + '/'); });
}

} // namespace

// The linker lets a folder include what it isn't linked with, as long as others link both.
TEST(Includes, EachFolderKnowsOnlyThoseBelowIt)
{
    static const QRegularExpression include(R"re(^\s*#include "([^"]+/[^"]+)")re",
                                            QRegularExpression::MultilineOption);
    const QMap<QString, Layer> all = layers();
    int read = 0;
    for (auto layer = all.begin(); layer != all.end(); ++layer) {
        QStringList allowed;
        addFolders(allowed, all, layer.key());
        QDirIterator files(QString(SOURCES) + '/' + layer->folder, {"*.h", "*.cpp"}, QDir::Files,
                           QDirIterator::Subdirectories);
        while (files.hasNext()) {
            QFile file(files.next());
            ASSERT_TRUE(file.open(QIODevice::ReadOnly));
            for (const auto& match : include.globalMatch(QString::fromUtf8(file.readAll()))) {
                ++read;
                EXPECT_TRUE(isIn(match.captured(1), allowed))
                    << file.fileName().toStdString() << " includes " << match.captured(1).toStdString();
            }
        }
    }
    EXPECT_GT(read, 500);
}

// Windows and dialogs stand above the core.
TEST(Includes, TheCoreNamesNoWidgets)
{
    static const QRegularExpression widget(
        R"(\bQ(Widget|Application|(Tree|Table|List)(View|Widget)|\w*(Dialog|Box|Button|Label|Edit|Menu|Action|Bar))\b)");
    int read = 0;
    for (const char* folder : {"core", "platform/text"}) {
        QDirIterator files(QString(SOURCES) + '/' + folder, {"*.h", "*.cpp"}, QDir::Files,
                           QDirIterator::Subdirectories);
        while (files.hasNext()) {
            QFile file(files.next());
            ASSERT_TRUE(file.open(QIODevice::ReadOnly));
            ++read;
            EXPECT_EQ(widget.match(QString::fromUtf8(file.readAll())).captured().toStdString(), "")
                << file.fileName().toStdString();
        }
    }
    EXPECT_GT(read, 80);
}
