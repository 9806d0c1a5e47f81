#pragma once

#include <QString>

// In capitals. Neither is a column, whatever tables a statement has.
bool isSqlWord(const QString& name);
bool isSqlFunction(const QString& name);

// The order in which the parts of an expression may stand. What is out of order would be refused by the
// server, in words that don't tell which expression it means.
class ExpressionOrder
{
public:
    bool allows(const QString& part, bool isWord);
    bool isComplete() const { return m_open == 0 && m_before != Operator && !m_lacksMore && m_between == 0; }
    bool isList() const { return m_isList; }

private:
    enum Kind { Start, Word, Operand, Operator };

    Kind m_before = Start;
    int m_open = 0;    // brackets
    int m_between = 0; // that wait for their AND
    bool m_lacksMore = false;
    bool m_isList = false; // parted by commas
};
