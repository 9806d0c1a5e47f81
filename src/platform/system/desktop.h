#pragma once

#include <QStringList>

#include <functional>

class QUrl;

// What the desktop opens for the program. Each says in a text for the user why something can't be opened, or
// gives an empty text. A desktop without a program for it finds that out only seconds later: then the text
// goes to whoever has asked for it here.
using ProblemReceiver = std::function<void(const QString& problem)>;
ProblemReceiver setLateProblemReceiver(ProblemReceiver receiver); // gives the one before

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

// For tests: takes what would be opened.
using UrlOpener = std::function<void(const QUrl&)>;
UrlOpener setUrlOpener(UrlOpener opener);

// A new message in the user's mail program, for the user to send.
[[nodiscard]] QString composeMail(const Mail& mail);
