#include "core/database/value.h"

#include "core/database/database_error.h"
#include "platform/text/windows1252.h"

#include <cmath>

namespace {

// As many digits as a double holds for certain, and never an exponent.
QString numberText(double number)
{
    QString text = QString::number(number, 'g', 15);
    if (text.contains('e')) {
        text = QString::number(number, 'f', std::abs(number) < 1 ? 20 : 0);
        while (text.contains('.') && (text.endsWith('0') || text.endsWith('.')))
            text.chop(1);
    }
    return text;
}

double toNumber(const QString& text)
{
    const QString trimmed = text.trimmed();
    if (trimmed.isEmpty())
        return 0;
    bool ok = false;
    const double number = trimmed.toDouble(&ok);
    if (!ok)
        throw DatabaseError(DatabaseError::Kind::Usage, QString("'%1' is not a number").arg(trimmed));
    return number;
}

QDateTime parseTime(const QString& text)
{
    const QString trimmed = text.trimmed();
    for (const char* date : {"dd/MM/yyyy", "yyyy-MM-dd"}) {
        for (const char* time : {"", " hh:mm:ss"}) {
            const QDateTime parsed = QDateTime::fromString(trimmed, QString(date) + time);
            if (parsed.isValid())
                return parsed;
        }
    }
    return {};
}

template <typename... F>
struct Cases : F...
{
    using F::operator()...;
};
template <typename... F>
Cases(F...) -> Cases<F...>;

} // namespace

QString Value::toString() const
{
    return std::visit(Cases{[](std::monostate) { return QString(); },
                            [](const QString& text) { return text; },
                            [](qint64 number) { return QString::number(number); },
                            [](double number) { return numberText(number); },
                            [](const QDate& date) { return date.toString("dd/MM/yyyy"); },
                            [](const QDateTime& time) {
                                const bool dateOnly = time.time() == QTime(0, 0);
                                return time.toString(dateOnly ? "dd/MM/yyyy" : "dd/MM/yyyy hh:mm:ss");
                            },
                            [](const QByteArray& bytes) { return fromWindows1252(bytes); }},
                      m_data);
}

qint64 Value::toInteger() const
{
    if (const qint64* number = std::get_if<qint64>(&m_data))
        return *number;
    return std::llround(toDouble());
}

double Value::toDouble() const
{
    switch (type()) {
    case Type::Null:
        return 0;
    case Type::Integer:
        return static_cast<double>(std::get<qint64>(m_data));
    case Type::Double:
        return std::get<double>(m_data);
    case Type::Text:
        return toNumber(std::get<QString>(m_data));
    default:
        throw DatabaseError(DatabaseError::Kind::Usage, QString("'%1' is not a number").arg(toString()));
    }
}

QDate Value::toDate() const
{
    if (const QDate* date = std::get_if<QDate>(&m_data))
        return *date;
    return toDateTime().date();
}

QDateTime Value::toDateTime() const
{
    if (const QDateTime* time = std::get_if<QDateTime>(&m_data))
        return *time;
    if (const QDate* date = std::get_if<QDate>(&m_data))
        return QDateTime(*date, QTime(0, 0));
    if (const QString* text = std::get_if<QString>(&m_data))
        return parseTime(*text);
    return {};
}

QByteArray Value::toBytes() const
{
    if (const QByteArray* bytes = std::get_if<QByteArray>(&m_data))
        return *bytes;
    return toWindows1252(toString());
}
