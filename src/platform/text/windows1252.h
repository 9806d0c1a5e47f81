#pragma once

#include <QByteArray>
#include <QString>

// Texts in the database, in files and in XML documents are Windows-1252 bytes. What has no such byte becomes
// "?".
QByteArray toWindows1252(QStringView text);
QString fromWindows1252(QByteArrayView bytes);
