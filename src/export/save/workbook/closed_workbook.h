#pragma once

#include <QString>

struct lxw_workbook;

QString writeFailure(int error); // of the library that writes workbooks

// Ends the writing of a workbook, frees it and reads its file. Gives why there is none; empty: done.
[[nodiscard]] QString closeWorkbook(lxw_workbook* book, const QString& path, QByteArray& content);
