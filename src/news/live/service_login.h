#pragma once

#include <QString>

#include <functional>

class QObject;

// The user and password of the online services: a text of both, with a line end between them. They are asked
// for once and kept in the key store.
QString askForLogin(); // empty when the user gives none
void readLogin(QObject* context, const std::function<void(const QString& login)>& receiver); // empty: none
void rememberLogin(const QString& login);

// A form with the login in place of "UserName" and "Password".
QString withLogin(const QString& form, const QString& login);
