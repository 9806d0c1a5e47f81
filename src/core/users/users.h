#pragma once

#include <QList>
#include <QString>

#include <optional>

// The users of the installation. Ids and names are kept in capitals; an id is found in any letter case, but
// signs in as it is kept.
struct User
{
    QString id;
    QString name;
    QString components; // ids of what the user may use: "T6,S2,"; empty: what everybody has
};

QStringList userIds();
std::optional<User> findUser(const QString& id);

// These throw when the database refuses.
bool addUser(const User& user, const QString& password); // false: there is one with this id already
void changeUser(const User& user, const QString& password);
void deleteUser(const QString& id);       // what the user has saved stays
void giveToAll(const QString& component); // that is, to all who have components of their own

bool isPasswordOf(const QString& id, const QString& password);
void changePassword(const QString& id, const QString& password);

// A screen part, program or web page that a user may be given.
struct Component
{
    QString kind;
    QString id;
    QString name;
    bool isForEverybody = false;
};
QList<Component> userComponents();
// The ids that the user who is logged in was given; nothing: what everybody has.
std::optional<QStringList> givenComponents();
// Whether the user who is logged in may use a program or a page of the online service: "IE1", ...
bool IsTpcProgramEnabled(const QString& program);
