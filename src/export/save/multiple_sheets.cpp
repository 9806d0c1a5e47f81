#include "export/save/multiple_sheets.h"

#include "core/database/record_set.h"
#include "core/login/temp_files.h"
#include "export/save/workbook/closed_workbook.h"
#include "platform/system/saved_file.h"
#include "platform/text/date_format.h"

#include <QFile>
#include <QTemporaryDir>

#include <xlsxwriter.h>

namespace {

constexpr int RowsOfSheet = 65536; // with the headings

enum class Look { Heading, Text, Whole, Decimal, Day };

class Book
{
public:
    Book(const QString& path, const QString& folder) : m_path(path)
    {
        QByteArray drafts = QFile::encodeName(folder);
        lxw_workbook_options options{};
        options.constant_memory = true;
        options.tmpdir = drafts.data();
        m_book = workbook_new_opt(QFile::encodeName(path).constData(), &options);
        const auto add = [this](Look look, uint8_t align, const char* number) {
            lxw_format* format = workbook_add_format(m_book);
            format_set_align(format, LXW_ALIGN_VERTICAL_CENTER);
            format_set_align(format, align);
            format_set_font_size(format, 10);
            if (look == Look::Heading)
                format_set_bold(format);
            if (number)
                format_set_num_format(format, number);
            m_formats.insert(look, format);
        };
        add(Look::Heading, LXW_ALIGN_CENTER, nullptr);
        add(Look::Text, LXW_ALIGN_LEFT, nullptr);
        add(Look::Whole, LXW_ALIGN_RIGHT, "0");
        add(Look::Decimal, LXW_ALIGN_RIGHT, "0.0000");
        add(Look::Day, LXW_ALIGN_RIGHT, "dd/mm/yyyy");
    }
    ~Book() { lxw_workbook_free(m_book); }

    void addSheet(const TRecordSet& rows, const QStringList& headings)
    {
        m_sheet = workbook_add_worksheet(m_book, nullptr);
        for (int field = 0; field < rows.FieldCount(); ++field) {
            constexpr int widest = 25;
            worksheet_set_column(m_sheet, lxw_col_t(field), lxw_col_t(field),
                                 std::min(rows.FieldDisplayWidth(field) + 1, widest), nullptr);
            writeText(0, field, headings.value(field, rows.FieldName(field)), Look::Heading);
        }
    }

    void writeRow(const TRecordSet& rows, int row)
    {
        for (int field = 0; field < rows.FieldCount(); ++field) {
            if (!rows.FieldIsNull(field))
                writeCell(rows, row, field);
        }
    }

    QString finish(QByteArray& content)
    {
        return closeWorkbook(std::exchange(m_book, nullptr), m_path, content);
    }

private:
    void writeCell(const TRecordSet& rows, int row, int field)
    {
        switch (rows.FieldType(field)) {
        case ftSmallint:
        case ftInteger:
        case ftLargeint:
            return writeNumber(row, field, rows.FieldAsFloat(field),
                               rows.FieldHasDecimals(field) ? Look::Decimal : Look::Whole);
        case ftFloat:
        case ftCurrency:
            return writeNumber(row, field, rows.FieldAsFloat(field), Look::Decimal);
        case ftDate:
        case ftDateTime:
            return writeTime(row, field, rows.FieldAsDateTime(field));
        default:
            return writeText(row, field, rows.FieldAsString(field), Look::Text);
        }
    }

    void writeText(int row, int field, const QString& text, Look look)
    {
        constexpr int longest = 32767;
        worksheet_write_string(m_sheet, lxw_row_t(row), lxw_col_t(field),
                               QString(text).remove('\r').left(longest).toUtf8().constData(),
                               m_formats[look]);
    }
    void writeNumber(int row, int field, double value, Look look)
    {
        worksheet_write_number(m_sheet, lxw_row_t(row), lxw_col_t(field), value, m_formats[look]);
    }
    void writeTime(int row, int field, const QDateTime& value)
    {
        constexpr int firstYear = 1900; // of a spreadsheet
        if (value.date().year() < firstYear)
            return writeText(row, field, formatDate(value.date(), u"dd/MM/yyyy"), Look::Text);
        lxw_datetime time{.year = value.date().year(),
                          .month = value.date().month(),
                          .day = value.date().day(),
                          .hour = value.time().hour(),
                          .min = value.time().minute(),
                          .sec = double(value.time().second())};
        worksheet_write_datetime(m_sheet, lxw_row_t(row), lxw_col_t(field), &time, m_formats[Look::Day]);
    }

    const QString m_path;
    lxw_workbook* m_book;
    lxw_worksheet* m_sheet = nullptr;
    QHash<Look, lxw_format*> m_formats;
};

} // namespace

TExporttomultiplesheets::TExporttomultiplesheets(TRecordSet& recordSet, const QString& fileName,
                                                 const QStringList& headings)
    : m_rows(recordSet), m_fileName(fileName), m_headings(headings)
{
}

QString TExporttomultiplesheets::Export()
{
    if (m_rows.FieldCount() > LXW_COL_MAX) {
        return QString("A sheet takes %1 columns at most, and this result has %2.")
            .arg(LXW_COL_MAX)
            .arg(m_rows.FieldCount());
    }
    const QTemporaryDir folder(tempFile("sheets") + "-XXXXXX");
    if (!folder.isValid())
        return folder.errorString();
    Book book(folder.filePath("book.xlsx"), folder.path());
    book.addSheet(m_rows, m_headings);
    for (int row = 1; !m_rows.Eof(); m_rows.MoveNext(), ++row) {
        if (row == RowsOfSheet) {
            book.addSheet(m_rows, m_headings);
            row = 1;
        }
        book.writeRow(m_rows, row);
    }
    QByteArray content;
    const QString failure = book.finish(content);
    return failure.isEmpty() ? saveFile(m_fileName, content) : failure;
}
