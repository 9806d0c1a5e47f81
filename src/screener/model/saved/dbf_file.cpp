#include "screener/model/saved/dbf_file.h"

#include "core/login/temp_files.h"
#include "platform/grid/grid_document.h"
#include "platform/system/saved_file.h"
#include "platform/text/date_format.h"
#include "platform/text/today.h"
#include "platform/text/windows1252.h"

#include <QFileInfo>
#include <QRegularExpression>
#include <QScopeGuard>

#include <shapefil.h>

namespace {

// What the format allows.
constexpr int MostFields = 255;
constexpr int LongestFieldName = 10;
constexpr int LongestText = 254;
constexpr int LongestNumber = 20;

const char* const CodePage = "LDID/3"; // Windows-1252
const QString Day = "dd/MM/yyyy";

struct DbfField
{
    int column = 0;
    QByteArray name = {};
    char type = 'C'; // "N" numbers, "D" dates
    int width = 1;
    int decimals = 0;
};

// Letters and digits of a heading, unlike the names before it.
QByteArray fieldName(const QString& heading, const QList<DbfField>& before)
{
    static const QRegularExpression others("[^A-Z0-9]+");
    const QByteArray wanted = heading.toUpper().replace(others, "_").toLatin1();
    QByteArray name = wanted.left(LongestFieldName);
    for (int number = 2; name.isEmpty() || std::ranges::count(before, name, &DbfField::name) > 0; ++number) {
        const QByteArray ending = QByteArray::number(number);
        name = (wanted.isEmpty() ? "FIELD" : wanted).left(LongestFieldName - ending.size()) + ending;
    }
    return name;
}

// "00123" is a code.
bool isNumber(const QString& text)
{
    static const QRegularExpression number("^-?(0|[1-9][0-9]*)(\\.[0-9]+)?$");
    return number.match(text).hasMatch();
}

DbfField fieldOf(const GridDocument& sheet, int column)
{
    bool areNumbers = true;
    bool areDates = true;
    int longest = 0;
    int whole = 0;
    int decimals = 0;
    for (int row = sheet.fixedRows(); row < sheet.rowCount(); ++row) {
        const QString text = sheet.text(column, row).trimmed();
        if (text.isEmpty() || !sheet.isRowShown(row))
            continue;
        areNumbers = areNumbers && isNumber(text);
        areDates = areDates && parseDate(text, Day);
        longest = std::max(longest, int(text.size()));
        whole = std::max(whole, int(text.section('.', 0, 0).size()));
        decimals = std::max(decimals, int(text.section('.', 1).size()));
    }
    const int digits = decimals > 0 ? whole + 1 + decimals : whole;
    if (longest > 0 && areNumbers && digits <= LongestNumber)
        return {.column = column, .type = 'N', .width = digits, .decimals = decimals};
    if (longest > 0 && areDates)
        return {.column = column, .type = 'D', .width = 8};
    return {.column = column, .width = std::clamp(longest, 1, LongestText)};
}

QByteArray stored(const QString& text, const DbfField& field)
{
    if (field.type == 'D' && !text.isEmpty())
        return formatDate(parseDate(text, Day).value_or(QDate()), u"yyyyMMdd").toLatin1();
    const QByteArray bytes = toWindows1252(text).left(field.width);
    return field.type == 'N' ? bytes.rightJustified(field.width) : bytes;
}

// Whether all of it is there: the end of a file is written without a word about a full disk.
bool writeTable(const GridDocument& sheet, const QList<DbfField>& fields, const QString& path)
{
    DBFHandle table = DBFCreateEx(QFile::encodeName(path), CodePage);
    if (!table)
        return false;
    bool isWritten = true;
    for (const DbfField& field : fields)
        isWritten &= DBFAddNativeFieldType(table, field.name, field.type, field.width, field.decimals) >= 0;
    int record = 0;
    for (int row = sheet.fixedRows(); isWritten && row < sheet.rowCount(); ++row) {
        if (!sheet.isRowShown(row)) // the hidden columns of a sheet that was turned
            continue;
        for (int i = 0; i < fields.size(); ++i) {
            QByteArray value = stored(sheet.text(fields[i].column, row).trimmed(), fields[i]);
            isWritten &= DBFWriteAttributeDirectly(table, record, i, value.data()) != 0;
        }
        ++record;
    }
    const QDate day = today();
    DBFSetLastModifiedDate(table, day.year() - 1900, day.month(), day.day());
    const qint64 size = table->nHeaderLength + qint64(table->nRecordLength) * table->nRecords;
    DBFClose(table);
    return isWritten && QFileInfo(path).size() >= size;
}

} // namespace

QString saveDbf(const GridDocument& sheet, const QString& path)
{
    QList<DbfField> fields;
    for (int column = 1; column < sheet.colCount(); ++column) {
        if (!sheet.isColShown(column))
            continue;
        DbfField field = fieldOf(sheet, column);
        field.name = fieldName(sheet.text(column, 0).trimmed(), fields);
        fields << field;
    }
    if (fields.size() > MostFields)
        return QString("A DBF file holds at most %1 columns.").arg(MostFields);

    const QString draft = tempFile("output.dbf");
    const auto removeDraft = qScopeGuard([&] { QFile::remove(draft); });
    QFile file(draft);
    if (!writeTable(sheet, fields, draft) || !file.open(QIODevice::ReadOnly))
        return "The DBF file could not be written.";
    return saveFile(path, file.readAll());
}
