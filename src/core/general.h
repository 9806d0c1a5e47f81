#pragma once

#include <QString>

// Base address of the annual reports; empty when the database has none.
QString ReadAnnualReportLink();

// A condition on MODULES: the rows that belong to the markets package, or all others.
QString ActivePackageCondition(const QString& alias, bool include);
