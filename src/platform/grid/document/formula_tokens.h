#pragma once

#include "platform/grid/grid_document.h"

#include <QList>
#include <QPoint>
#include <QRect>
#include <QString>

// A piece of a formula, and where it stands in its text.
struct FormulaToken
{
    enum Kind { Number, Text, Cell, Name, Sign, End, Unknown };

    Kind kind = End;
    qsizetype at = 0, size = 0;
    QString text = {};
    double number = 0;
    QPoint cell = {};
};

// All pieces, the last one is an End. A leading "=" is left out.
QList<FormulaToken> formulaTokens(const QString& formula, const FormulaNames& names);

// Whether a range "A1:B2" begins there, and the cells that it or a single name means.
bool isRange(const QList<FormulaToken>& tokens, qsizetype at);
QRect rangeAt(const QList<FormulaToken>& tokens, qsizetype at);
