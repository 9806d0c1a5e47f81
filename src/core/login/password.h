#pragma once

#include <QString>

// How passwords are kept in USERMAS.PWD: "pbkdf2-sha256$iterations$salt$hash". Blanks around a password do
// not count.
QString hashPassword(const QString& password);

// Also true for a stored value from before passwords were hashed that equals the password exactly.
bool verifyPassword(const QString& password, const QString& stored);
bool isHashedPassword(const QString& stored);
