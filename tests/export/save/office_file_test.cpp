#include "export/save/office_file.h"

#include "support/print_text.h"

#include <gtest/gtest.h>

TEST(OfficeFile, CapitalsInNamesMakeNoDifference)
{
    ZipPackage made;
    made.write("[content_types].xml", "<Types/>");
    made.write("a.xml", "<a/>");
    made.write("_Rels/a.xml.RELS", "<Relationships><Relationship Target='a.png'/></Relationships>");
    QByteArray content;
    ASSERT_EQ(made.finish(content), "");
    const QStringList before = ZipPackage(content).names();

    OfficeFile file(content);
    EXPECT_TRUE(file.isLinked("a.png"));
    file.addLink("a.xml", "image", "b.png");
    file.write("b.png", "b");
    ASSERT_EQ(file.finish(content), "");
    EXPECT_EQ(ZipPackage(content).names(), before + QStringList("b.png"));
}
