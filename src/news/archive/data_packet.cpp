#include "news/archive/data_packet.h"

#include "platform/text/date_format.h"

#include <QXmlStreamReader>

namespace {

const char* const Head = "<?xml version=\"1.0\"?>  \r\n"
                         "<DATAPACKET Version=\"2.0\">\r\n"
                         "<METADATA>\r\n<FIELDS>\r\n"
                         "<FIELD attrname=\"SRNO\" fieldtype=\"string\" WIDTH=\"200\"/>\r\n"
                         "<FIELD attrname=\"DATE\" fieldtype=\"date\"/>\r\n"
                         "<FIELD attrname=\"PUBLICATION\" fieldtype=\"string\" WIDTH=\"200\"/>\r\n"
                         "<FIELD attrname=\"CAPTION\" fieldtype=\"string\" WIDTH=\"500\"/>\r\n"
                         "</FIELDS>\r\n"
                         "<PARAMS DEFAULT_ORDER=\"1\" PRIMARY_KEY=\"1\" LCID=\"1033\"/>\r\n"
                         "</METADATA>\r\n<ROWDATA>\r\n";
const char* const Foot = "</ROWDATA>\r\n</DATAPACKET>\r\n";

QString escaped(const QString& text)
{
    QString result;
    for (const QChar character : text) {
        if (character >= u' ')
            result += character;
    }
    return result.toHtmlEscaped().replace('\'', "&apos;");
}

QString attribute(const char* name, const QString& value)
{
    return value.isEmpty() ? QString() : QString(" %1=\"").arg(name) + escaped(value) + '"';
}

// Other programs have written these in place of characters that they could not store.
QString restored(QString text)
{
    return text.replace("**", ",").replace("^^", "€").replace(" ++ ", " – ");
}

} // namespace

QString toDataPacket(const QList<NewsItem>& items)
{
    QString text = Head;
    for (const NewsItem& item : items)
        text += "<ROW" + attribute("SRNO", QString::number(item.number)) +
                attribute("DATE", formatDate(item.date, u"yyyyMMdd")) +
                attribute("PUBLICATION", item.publication) + attribute("CAPTION", item.caption) + "/>\r\n";
    return text + Foot;
}

std::optional<QList<NewsItem>> newsFromDataPacket(const QString& text)
{
    QList<NewsItem> items;
    QXmlStreamReader xml(text.trimmed());
    while (!xml.atEnd()) {
        if (xml.readNext() != QXmlStreamReader::StartElement || xml.name() != u"ROW")
            continue;
        const QXmlStreamAttributes row = xml.attributes();
        const QString day = row.value("DATE").left(8).toString();
        items << NewsItem{row.value("SRNO").toInt(), parseDate(day, u"yyyyMMdd").value_or(QDate()),
                          restored(row.value("PUBLICATION").toString()),
                          restored(row.value("CAPTION").toString())};
    }
    if (xml.hasError())
        return {};
    return items;
}
