#include "export/save/dataset_to_excel.h"

#include "core/database/record_set.h"
#include "platform/system/saved_file.h"
#include "platform/text/date_format.h"
#include "platform/text/windows1252.h"

#include <QDataStream>
#include <QFileInfo>

namespace {

enum class Record : quint16 {
    Dimensions = 0x00,
    Number = 0x03,
    Label = 0x04,
    Begin = 0x09,
    End = 0x0A,
    Format = 0x1E,
    ColumnWidth = 0x24,
    Font = 0x31,
    CellFormat = 0x43
};

// How the cells of a kind look: font in the upper two bits, format in the others. Some programs read this
// from the cell, others from the list of cell formats.
enum Look : quint8 {
    Heading = 0x40,
    Text = 0x00,
    Whole = 0x81,
    Decimal = 0x82,
    Moment = 0x83,
    Day = 0x84,
    Time = 0x85
};
constexpr Look Looks[] = {Heading, Text, Whole, Decimal, Moment, Day, Time};
constexpr const char* Formats[] = {"General", "0", "########0.00", "dd/mm/yyyy", "dd/mm/yyyy", "hh:mm:ss"};

std::optional<Look> lookOf(const FieldReader& rows, int field)
{
    switch (rows.FieldType(field)) {
    case ftString:
    case ftMemo:
    case ftBoolean:
        return Text;
    case ftSmallint:
    case ftInteger:
    case ftLargeint:
        return rows.FieldHasDecimals(field) ? Decimal : Whole;
    case ftFloat:
    case ftCurrency:
        return Decimal;
    case ftDateTime:
    case ftTimeStamp:
        return Moment;
    case ftDate:
        return Day;
    case ftTime:
        return Time;
    default:
        return {};
    }
}

// Days since 30 December 1899, the time as their fraction.
double serial(const FieldReader& row, int field)
{
    constexpr double dayLength = 24 * 60 * 60 * 1000;
    if (row.FieldType(field) == ftTime)
        return QTime::fromString(row.FieldAsString(field).left(8), "HH:mm:ss").msecsSinceStartOfDay() /
               dayLength;
    const QDateTime time = row.FieldAsDateTime(field);
    return double(QDate(1899, 12, 30).daysTo(time.date())) + time.time().msecsSinceStartOfDay() / dayLength;
}

class Writer
{
public:
    explicit Writer(QIODevice& file) : m_out(&file) { m_out.setByteOrder(QDataStream::LittleEndian); }

    template <class... Values>
    void record(Record id, Values... values)
    {
        m_out << quint16(id) << quint16((sizeof(values) + ... + 0));
        (void(m_out << values), ...);
    }
    void font(quint16 attributes)
    {
        constexpr quint16 points = 10;
        begin(Record::Font, 5, "Arial");
        m_out << quint16(points * 20) << attributes;
        text("Arial");
    }
    void format(const QByteArray& format)
    {
        begin(Record::Format, 1, format);
        text(format);
    }
    void label(int row, int field, Look look, const QString& label)
    {
        constexpr int longest = 255;
        const QByteArray bytes = toWindows1252(QString(label).remove('\r')).left(longest);
        begin(Record::Label, 8, bytes);
        cell(row, field, look);
        text(bytes);
    }
    void number(int row, int field, Look look, double value)
    {
        m_out << quint16(Record::Number) << quint16(15);
        cell(row, field, look);
        m_out << value;
    }

private:
    void begin(Record id, int size, const QByteArray& text)
    {
        m_out << quint16(id) << quint16(size + text.size());
    }
    void text(const QByteArray& text)
    {
        m_out << quint8(text.size());
        m_out.writeRawData(text.constData(), int(text.size()));
    }
    void cell(int row, int field, Look look)
    {
        const auto format = std::find(std::begin(Looks), std::end(Looks), look) - std::begin(Looks);
        m_out << quint16(row) << quint16(field) << quint8(format) << quint8(look) << quint8(0);
    }

    QDataStream m_out;
};

QString headingOf(const TRecordSet& rows, int field)
{
    const QString name = rows.FieldName(field);
    const auto first = std::find_if_not(name.begin(), name.end(), [](QChar c) { return c.isDigit(); });
    return QString(first, name.end() - first);
}

void writeHead(Writer& out, const TRecordSet& rows, const QStringList& headings)
{
    out.record(Record::Begin, quint16(0), quint16(0x10));
    for (const quint16 attributes : {0, 1, 0}) // the second one is bold
        out.font(attributes);
    for (int field = 0; field < rows.FieldCount(); ++field) {
        constexpr int widest = 25, unit = 256, lessForDates = 1500;
        const int width = std::min(rows.FieldDisplayWidth(field) + 1, widest) * unit;
        const bool isMoment = lookOf(rows, field) == Moment;
        out.record(Record::ColumnWidth, quint8(field), quint8(field),
                   quint16(isMoment ? width - lessForDates : width));
    }
    for (const char* format : Formats)
        out.format(format);
    for (const Look look : Looks)
        out.record(Record::CellFormat, quint8(look >> 6), quint8(0), quint8(look & 0x3F), quint8(0));
    out.record(Record::Dimensions, quint16(0),
               quint16(std::min(rows.RecordCount(), Tdatasettoexcel::MostRows)), quint16(0),
               quint16(rows.FieldCount() - 1));
    for (int field = 0; field < rows.FieldCount(); ++field)
        out.label(0, field, Heading, headings.value(field, headingOf(rows, field)));
}

// A missing figure leaves its cell empty: a 0 would be another one.
void writeRow(Writer& out, const TRecordSet& rows, int row)
{
    for (int field = 0; field < rows.FieldCount(); ++field) {
        const std::optional<Look> look = lookOf(rows, field);
        if (look == Text)
            out.label(row, field, Text, rows.FieldAsString(field));
        else if (rows.FieldIsNull(field))
            continue;
        else if (look == Whole || look == Decimal)
            out.number(row, field, *look, rows.FieldAsFloat(field));
        else if (const double time = look ? serial(rows, field) : 0; time < 0) // no date of a spreadsheet
            out.label(row, field, Text, formatDate(rows.FieldAsDateTime(field).date(), u"dd/MM/yyyy"));
        else if (look)
            out.number(row, field, *look, time);
    }
}

} // namespace

Tdatasettoexcel::Tdatasettoexcel(TRecordSet& recordSet, const QString& fileName, const QStringList& headings)
    : m_rows(recordSet), m_headings(headings)
{
    const QFileInfo file(fileName);
    m_fileName = file.path() + '/' + file.completeBaseName() + ".xls";
}

bool Tdatasettoexcel::SaveToFile()
{
    if (m_rows.RecordCount() > MostRows || m_rows.FieldCount() > MostFields)
        return false;
    SavedFile file(m_fileName);
    if (!file.open(QIODevice::WriteOnly))
        return false;
    Writer out(file);
    writeHead(out, m_rows, m_headings);
    for (int row = 1; !m_rows.Eof(); ++row, m_rows.MoveNext())
        writeRow(out, m_rows, row);
    out.record(Record::End);
    return file.finish().isEmpty();
}
