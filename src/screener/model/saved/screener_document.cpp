#include "screener/model/saved/screener_document.h"

#include "platform/text/control_signs.h"
#include "screener/model/screener_rows.h"

#include <QXmlStreamReader>

#include <stdexcept>

namespace {

// These stand for what documents write as &quot;, &#36; and &#64; while they are taken apart.
const QChar QuotesMark(0xE000);
const QChar DollarMark(0xE001);
const QChar AtMark(0xE002);

// Names may have "$" and "@" of their own: a peer set of "US$ earners".
QString escapedName(const QString& text)
{
    return EscapeScreenerXml(QString(text).replace('$', DollarMark).replace('@', AtMark))
        .replace(DollarMark, "&#36;")
        .replace(AtMark, "&#64;");
}

QString conditions(const QString& name, const ScreenerColumn& column, int firstRow, int lastRow)
{
    QString text = "<" + name + ">" + DocumentLineEnd;
    for (int row = firstRow; row <= lastRow; ++row) {
        const QString value = escapedName(previewText(column, row)).trimmed();
        if (value.isEmpty())
            break;
        text += elementText("Condition-" + QString::number(row), value);
    }
    return text + "</" + name + ">" + DocumentLineEnd;
}

QString columnText(const ScreenerColumn& column)
{
    QString text = "<Column>";
    for (const ColumnElement& own : columnElements()) {
        text += elementText(own.name, EscapeScreenerXml(column.*own.text));
        if (own.row != PreviewRow::Alias)
            continue;
        text += elementText("Display", column.display ? "True" : "False");
        text += conditions("Criteria", column, PreviewRow::FirstCriterion, PreviewRow::LastCriterion);
        text += conditions("Criteriaformula", column, PreviewRow::FirstFormula, PreviewRow::LastFormula);
    }
    return text + "</Column>" + DocumentLineEnd;
}

QString conditionList(int first, int last, const QString& separator)
{
    QStringList names;
    for (int number = first; number <= last; ++number)
        names << "Condition-" + QString::number(number) + "?";
    return names.join(separator);
}

// Describes the documents for those who read them; no reader checks it.
QString typeDefinition()
{
    QString text = "<?xml version=\"1.0\"?>\r\n"
                   "<!DOCTYPE Main [ \r\n"
                   " <!ELEMENT Main (GrdPreview,lstCompSelect,lstCompcodeSelect,profResult,CriteriaString,"
                   "colorAndOrNot)>\r\n"
                   " <!ELEMENT GrdPreview (Currency*,Column*)>\r\n"
                   " <!ELEMENT CriteriaString(#PCDATA) >\r\n"
                   " <!ELEMENT colorAndOrNot(#PCDATA) >\r\n"
                   "<!ELEMENT profResult (ColumnResult*)>\r\n"
                   "<!ELEMENT ColumnResult (RowHead,RowResult*)>\r\n"
                   "<!ELEMENT RowHead (#PCDATA)>\r\n"
                   "<!ELEMENT RowResult (#PCDATA)>\r\n"
                   " <!ELEMENT Column (TableName,FieldName,AliasTbName,Display,Criteria*,ROW_TABLE,ROW_FIELD,"
                   "YRCFROM,ROW_PKEYROW,ROW_TDType,ROW_EXPARAMROW,ROW_YearcRow,ROW_ACTTABLEFIELD,"
                   "ROW_DBNAMEROW,ROW_LINKTABLE,ROW_LINKFIELD,ROW_DISPLAYFIELD,ROW_ALIASTBNAMEROW,"
                   "ROW_ActualanddispName,ROW_aliasLinkTlbRow,ROW_LinkDB)>\r\n";
    for (const char* name : {"TableName", "FieldName", "AliasTbName"})
        text += QString(" <!ELEMENT %1 (#PCDATA)> \r\n").arg(name);
    text += " <!--only two values True | False--> \r\n"
            " <!ELEMENT Display (#PCDATA)> \r\n"
            " <!ELEMENT Criteria (" +
            conditionList(5, 50, " , ") +
            " )> \r\n"
            " <!ELEMENT Criteriaformula (Condition-68? , Condition-69? , Condition-70?, Condition-71?, "
            "Condition-72?,  " +
            conditionList(73, 79, " , ") + ")>\r\n";
    for (const auto& [first, last] : {std::pair(5, 50), std::pair(68, 79)}) {
        for (int number = first; number <= last; ++number)
            text += QString("<!ELEMENT Condition-%1  (#PCDATA)>\r\n").arg(number);
    }
    for (const char* name : {"CURRENCYNAME",
                             "CURRENCYCODE",
                             "CURRENCYVALUESIN",
                             "ROW_TABLE",
                             "ROW_FIELD",
                             "YRCFROM",
                             "ROW_PKEYROW",
                             "ROW_TDType",
                             "ROW_EXPARAMROW",
                             "ROW_YearcRow",
                             "ROW_ACTTABLEFIELD",
                             "ROW_DBNAMEROW",
                             "ROW_LINKTABLE",
                             "ROW_LINKFIELD",
                             "ROW_DISPLAYFIELD",
                             "ROW_ALIASTBNAMEROW",
                             "ROW_ActualanddispName",
                             "ROW_aliasLinkTlbRow",
                             "ROW_LinkDB",
                             "CurrOpt",
                             "Priority",
                             "PROXIMITY",
                             "SOrder",
                             "EXTRASELECT"})
        text += QString("<!ELEMENT %1 (#PCDATA)>\r\n").arg(name);
    return text + "<!ELEMENT lstCompSelect (lst*)>\r\n"
                  "<!ELEMENT lst (#PCDATA)>\r\n"
                  "<!ELEMENT lstCompcodeSelect (lstcode*)>\r\n"
                  "<!ELEMENT lstcode (#PCDATA)>\r\n"
                  " ]>\r\n";
}

QString domainList(const QString& list, const QString& entry, const QList<DomainEntry>& domain,
                   QString DomainEntry::*text)
{
    QString lines = "<" + list + ">" + DocumentLineEnd;
    for (const DomainEntry& company : domain)
        lines += elementText(entry, escapedName((company.*text).trimmed()));
    return lines + "</" + list + ">" + DocumentLineEnd;
}

DocumentElement readElement(QXmlStreamReader& reader)
{
    DocumentElement read{reader.name().toString(), {}, {}};
    while (reader.readNext() != QXmlStreamReader::EndElement && !reader.hasError()) {
        if (reader.isStartElement())
            read.children << readElement(reader);
        else if (reader.isCharacters())
            read.text += reader.text();
    }
    read.text.replace(QuotesMark, "&quot;");
    return read;
}

ScreenerColumn readColumn(const DocumentElement& element)
{
    ScreenerColumn column;
    column.display = false;
    const auto read = [&column](int row, const QString& text) {
        if (row >= 0 && !text.trimmed().isEmpty())
            setPreviewText(column, row, UnescapeScreenerXml(text.trimmed()));
    };
    for (const DocumentElement& own : element.children) {
        if (own.children.isEmpty())
            read(GetPreviewRowIndex(own.name), own.text); // also a criterion that stands there alone
        for (const DocumentElement& condition : own.children)
            read(GetPreviewRowIndex(own.name, condition.name), condition.text);
    }
    return column;
}

QList<DomainEntry> readDomain(const DocumentElement& main)
{
    QList<DomainEntry> domain;
    const DocumentElement* names = main.child("lstCompSelect");
    const DocumentElement* codes = main.child("lstCompCodeSelect");
    for (int i = 0; codes && i < codes->children.size(); ++i)
        domain << DomainEntry{
            UnescapeScreenerXml(names ? names->children.value(i).text : QString()).trimmed(),
            UnescapeScreenerXml(codes->children[i].text).trimmed()};
    return domain;
}

void readCriteria(const DocumentElement& main, ScreenerDefinition& screen)
{
    const DocumentElement* flag = main.child("colorAndOrNot");
    const DocumentElement* text = main.child("CriteriaString");
    if (!flag || !text)
        return;
    const QString on = flag->text.trimmed();
    screen.customCriteria = on == "-1" || on.compare("True", Qt::CaseInsensitive) == 0;
    screen.criteriaText = UnescapeScreenerXml(text->text).remove('\r').remove('\n');
}

} // namespace

QString elementText(const QString& name, const QString& text)
{
    return "<" + name + ">" + text + "</" + name + ">" + DocumentLineEnd;
}

QString EscapeScreenerXml(const QString& text)
{
    return QString(text)
        .replace("&", "&amp;")
        .replace("<", "$")
        .replace(">", "@")
        .replace(" \"\" ", "&quot;")
        .replace("'", "''")
        .replace("\r\n", "\n")
        .replace("\n", DocumentLineEnd);
}

QString UnescapeScreenerXml(const QString& text)
{
    return QString(text)
        .replace("$", "<")
        .replace("@", ">")
        .replace("&quot;", " \"\" ")
        .replace("''", "'")
        .replace(DollarMark, '$')
        .replace(AtMark, '@');
}

QString EscapeResult(const QString& text)
{
    return escapedName(text).replace("''", "'");
}

QString WriteScreenerXml(const ScreenerDefinition& screen)
{
    QString text = typeDefinition() + "<Main>" + DocumentLineEnd + "<GrdPreview>" + DocumentLineEnd +
                   "<CURRENCY>" + elementText("CURRENCYNAME", EscapeScreenerXml(screen.currencyName)) +
                   elementText("CURRENCYCODE", EscapeScreenerXml(screen.currencyCode)) +
                   elementText("CURRENCYVALUESIN", EscapeScreenerXml(screen.valuesIn)) + "</CURRENCY>";
    for (const ScreenerColumn& column : screen.columns)
        text += columnText(column);
    text += "</GrdPreview>" + DocumentLineEnd;
    text += elementText("CriteriaString", EscapeScreenerXml(screen.criteriaText).trimmed());
    text += elementText("colorAndOrNot", screen.customCriteria ? "-1" : "0");
    text += domainList("lstCompSelect", "lst", screen.domain, &DomainEntry::name);
    text += domainList("lstCompCodeSelect", "lstcode", screen.domain, &DomainEntry::code);
    text += elementText("PortFolio", screen.aggregate ? "Agg" : "NonAgg");
    text += elementText("COrder", QString::number(int(screen.companyOrder)));
    return withoutControlSigns(text + "</Main>" + DocumentLineEnd);
}

ScreenerDefinition ReadScreenerXml(const QString& document)
{
    return ReadScreenerXml(readDocument(document));
}

ScreenerDefinition ReadScreenerXml(const DocumentElement& main)
{
    const DocumentElement* preview = main.child("GrdPreview");
    if (!preview)
        throw std::runtime_error("This is no screen.");
    ScreenerDefinition screen;
    screen.currencyCode.clear();
    screen.valuesIn.clear();
    if (const DocumentElement* currency = preview->child("CURRENCY")) {
        // "US$" was meant: no currency has the other sign.
        screen.currencyName = UnescapeScreenerXml(currency->textOf("CURRENCYNAME")).replace('<', '$');
        screen.currencyCode = UnescapeScreenerXml(currency->textOf("CURRENCYCODE"));
        screen.valuesIn = UnescapeScreenerXml(currency->textOf("CURRENCYVALUESIN"));
    }
    for (const DocumentElement& child : preview->children) {
        if (child.name == "Column")
            screen.columns << readColumn(child);
    }
    readCriteria(main, screen);
    screen.domain = readDomain(main);
    // Older documents have no portfolio: their first company or group tells.
    if (const DocumentElement* portfolio = main.child("PortFolio"))
        screen.aggregate = portfolio->text.trimmed() == "Agg";
    else
        screen.aggregate = !screen.domain.isEmpty() &&
                           screen.domain[0].code.left(1).toUpper() != screen.domain[0].code.left(1).toLower();
    const int order = main.textOf("COrder").right(1).toInt();
    screen.companyOrder = CompanyOrder(std::clamp(order, 0, int(CompanyOrder::None)));
    return screen;
}

QString fieldsOfDocument(const QString& beginning)
{
    QStringList fields;
    try {
        for (const ScreenerColumn& column : ReadScreenerXml(beginning + "</GrdPreview></Main>").columns) {
            if (!column.caption.isEmpty())
                fields << column.caption;
        }
    } catch (const std::runtime_error& error) {
        return error.what();
    }
    return fields.join(" , ");
}

const DocumentElement* DocumentElement::child(const QString& wanted) const
{
    for (const DocumentElement& own : children) {
        if (own.name.compare(wanted, Qt::CaseInsensitive) == 0)
            return &own;
    }
    return nullptr;
}

QString DocumentElement::textOf(const QString& childName) const
{
    const DocumentElement* own = child(childName);
    return own ? own->text : QString();
}

DocumentElement readDocument(const QString& document)
{
    // The type definition before it is not well-formed.
    const qsizetype start = document.indexOf("<Main>");
    QXmlStreamReader reader(withoutControlSigns(document.mid(std::max<qsizetype>(start, 0)))
                                .replace("&quot;", QuotesMark)
                                .replace("&#36;", DollarMark)
                                .replace("&#64;", AtMark));
    DocumentElement main;
    if (start >= 0 && reader.readNextStartElement())
        main = readElement(reader);
    if (start < 0 || reader.hasError())
        throw std::runtime_error("The saved document is damaged and can't be opened.");
    return main;
}
