#pragma once

#include <QDate>

// The computer's date, for all that looks back from today. Tests stand still on the day on which the sample
// database ends.
QDate today();
void setToday(const QDate& day); // invalid: the computer's again
