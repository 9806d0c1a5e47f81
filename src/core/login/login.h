#pragma once

#include <QString>

// Checks the user, loads the user's settings into the session and records the login. False, and nobody is
// logged in, when there is no such user or the password is wrong. Throws a DatabaseError when the users can't
// be read.
bool logIn(const QString& userId, const QString& password);

// Records the logout; nobody is logged in from then on.
void ResetUser();
