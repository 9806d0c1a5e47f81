#pragma once

#include <QString>

#include <span>

class SqlValues;

enum class StoreKind { Screen, Template, Formula };
enum class StoreOwner { User, Common, Supplied };

// Something that is kept under a name. Upper and lower case make no difference in names.
struct SavedItem
{
    StoreOwner owner = StoreOwner::User;
    QString folder = "General"; // or the id of a folder
    QString name;
    QString description = {};

    bool isSame(const SavedItem& other) const;
};

// Where items of one kind are kept, and what their columns are called there. An empty name: it has no such
// column.
struct SavedKind
{
    StoreKind kind;
    StoreOwner owner;
    const char* caption; // in lists and trees; also what its folders name as their parent
    const char* table;
    const char* name;
    const char* document;
    const char* description = "";
    const char* aggregate = "";
    const char* output = ""; // 'T': with what it has found
    const char* terms = "";  // table with those of a formula

    bool isOfUser() const { return owner == StoreOwner::User; }
};

// Those of templates and screens in the order in which "View All" lists them.
std::span<const SavedKind> savedKinds();
const SavedKind& savedKind(StoreKind kind, StoreOwner owner); // throws: templates are not supplied
const SavedKind* savedKind(const QString& caption);           // in any letter case; null: none

// " AND USERID = ?" for what each user has for himself.
QString ownOnly(const SavedKind& kind, SqlValues& values, const QString& user,
                const QString& column = "USERID");
