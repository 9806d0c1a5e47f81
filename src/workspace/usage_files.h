#pragma once

#include <QByteArray>
#include <QString>

#include <optional>

// How often each publication was read, day by day, as a text to send on.
struct UsageFile
{
    QString name; // without an ending: "1_261206", the package and the latest day
    QByteArray text;
};
std::optional<UsageFile> readUsage(); // none when nothing was read yet

// A ZIP archive with one file in it.
QByteArray zipped(const QString& fileName, const QByteArray& content);
