#pragma once

#include <QString>

#include <stdexcept>

class DatabaseError : public std::runtime_error
{
public:
    enum class Kind {
        NotConnected,
        FileMissing,
        FileDamaged,
        FileLocked,
        LoginRefused,
        ServerAway,
        ConnectionLost, // the connection is closed now and can be opened again
        Conflict,       // somebody else has just changed, or added, the same; nothing was saved
        Unstorable,     // a text has characters that the database lacks; nothing was saved
        Statement,      // the server refused a statement
        Usage           // a column, value or conversion that does not exist
    };

    DatabaseError(Kind kind, const QString& message, const QString& sql = {})
        : std::runtime_error(message.toStdString()), m_kind(kind), m_message(message), m_sql(sql)
    {
    }

    Kind kind() const { return m_kind; }
    // Words for the user; of a refused statement, the server's own.
    const QString& message() const { return m_message; }
    // The text of the refused statement, without its values.
    const QString& sql() const { return m_sql; }

private:
    Kind m_kind;
    QString m_message;
    QString m_sql;
};
