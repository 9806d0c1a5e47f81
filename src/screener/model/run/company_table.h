#pragma once

#include <QStringList>

class TFIBXConnection;

// Stands for the table in statements that are kept for later, or for others.
inline const QString CompanyTableMark = QStringLiteral("@AUTHUSER@");

// "6,11,41": codes of companies, each once, in lists as long as the server takes them in one IN. What is no
// code is left out.
QStringList companyLists(const QStringList& codes);

QString companyTableName(const QString& user, const QString& suffix = {});
// The table of a user with the companies that a screen looks at, to be joined by CO_CODE. Filled anew in one
// transaction; what is no company's code is left out. Gives its name. The reader finds the rows; it may be a
// snapshot, for which the writer makes the table. With a suffix of its own, work that runs at the same time
// has a table of its own.
QString MakeTmpTable(TFIBXConnection& reader, TFIBXConnection& writer, const QStringList& codes,
                     const QString& user, const QString& suffix = {});
