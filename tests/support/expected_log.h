#pragma once

#include <QString>

// While it lives, logged messages that match the pattern are no fault of the running test.
class ExpectedLog
{
public:
    explicit ExpectedLog(const QString& pattern);
    ~ExpectedLog();
    ExpectedLog(const ExpectedLog&) = delete;
    ExpectedLog& operator=(const ExpectedLog&) = delete;

private:
    QString m_pattern;
};
