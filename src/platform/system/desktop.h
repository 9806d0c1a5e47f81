#pragma once

#include <QStringList>

// What the desktop opens for the program. Each says in a text for the user why something can't be opened, or
// gives an empty text.

// A document with the program that the desktop has for it; programs and scripts are refused.
[[nodiscard]] QString openDocument(const QString& path);

// Addresses come from data: only http, https and mailto are opened. "www.abc.com" and "info@abc.com" get
// their scheme.
[[nodiscard]] QString openAddress(const QString& address);

struct Mail
{
    QString to = {};
    QString subject = {};
    QString body = {};
    QStringList attachments = {};
};

// A new message in the user's mail program, for the user to send.
[[nodiscard]] QString composeMail(const Mail& mail);
