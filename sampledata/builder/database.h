#pragma once

#include "model/calendar.h"

#include <map>
#include <memory>
#include <stdexcept>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

struct DatabaseError : std::runtime_error
{
    using std::runtime_error::runtime_error;
};

// A new database file, written by the embedded engine without forced writes: it is worth nothing until it is
// whole.
class Database
{
public:
    explicit Database(const std::string& path);
    ~Database();
    // Another connection to the same file, for another thread.
    std::unique_ptr<Database> connect() const;
    Database(const Database&) = delete;
    Database& operator=(const Database&) = delete;

    void execute(const std::string& sql);
    void commit();
    // An existing file, to read what people saved in it.
    static std::unique_ptr<Database> open(const std::string& path);
    // Takes rows of a table over from another file, in place of those here. Columns that only one of the two
    // knows are left out. Nothing happens when the table is missing there.
    void copyRows(Database& from, const std::string& table, const std::string& condition = {});
    // Closes the file; errors of the last writes show up here.
    void close();

private:
    friend class Table;
    struct Handles;

    std::vector<std::string> columnsOf(const std::string& table);

    Database(const std::string& path, bool create, bool safeWrites);

    std::string path;
    std::unique_ptr<Handles> handles;
};

// Adds rows to one table. A column that was not set since the last row is NULL.
class Table
{
public:
    Table(Database& database, const std::string& name);
    // Only these columns, in this order; texts are converted by the server.
    Table(Database& database, const std::string& name, const std::vector<std::string>& columns);
    ~Table();
    Table(const Table&) = delete;
    Table& operator=(const Table&) = delete;

    int column(std::string_view name) const;
    const std::vector<std::string>& columns() const { return names; }

    Table& set(int column, double value);
    Table& set(int column, std::string_view value);
    Table& set(int column, Date value);

    template <typename Value>
    Table& set(std::string_view name, const Value& value)
    {
        return set(column(name), value);
    }
    Table& set(std::string_view name, const char* value)
    {
        return set(column(name), std::string_view(value));
    }
    Table& set(std::string_view name, const std::string& value)
    {
        return set(column(name), std::string_view(value));
    }

    void insert();

private:
    struct Column
    {
        unsigned type;
        unsigned offset;
        unsigned nullOffset;
        unsigned length;
    };
    struct Statement;

    void prepare(const std::vector<std::string>& columns, bool allText);
    Table& setDocument(const Column& target, std::string_view value);

    std::string table;
    std::unique_ptr<Statement> statement;
    std::vector<std::string> names;
    std::vector<Column> layout;
    std::unordered_map<std::string_view, int> positions;
    std::vector<unsigned char> message;
};

// The tables that rows were added to so far, each prepared once.
class Tables
{
public:
    explicit Tables(Database& database) : database(database) {}

    Table& operator[](const std::string& name)
    {
        std::unique_ptr<Table>& place = tables[name];
        if (!place)
            place = std::make_unique<Table>(database, name);
        return *place;
    }

private:
    Database& database;
    std::map<std::string, std::unique_ptr<Table>> tables;
};
