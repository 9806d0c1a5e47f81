#pragma once

#include <QString>

#include <functional>

// A figure as conditions need it. Amounts that people type are in the money of the screen. Where a figure is
// compared with another one, both count as they are stored: their periods may have different rates.
struct ComparedFigure
{
    QString shown;
    QString stored;
    bool isRounded = false; // as amounts are that people type
};

// Stands for a figure while a condition is put together.
QString markOf(qsizetype figure);
// Each comparison of a condition, without AND and OR, as the function writes it.
QString withComparisons(const QString& condition,
                        const std::function<QString(const QString& comparison)>& write);
// The condition with the figures in place of their marks.
QString withFigures(const QString& condition, const QList<ComparedFigure>& figures);

// The amounts that a criterion compares a figure with, each as the function writes it: "> 5000*2" has 10000,
// "in (1, 2)" has two. Dates, fields and formulas are none, nor is what is joined to the criterion by AND.
QString withAmounts(const QString& criterion, const std::function<QString(const QString& amount)>& write);

// An amount in a condition, and what it is compared with or added to: "100" and "[..] + [..]".
struct ComparedAmount
{
    qsizetype from = 0;
    QString text;
    QString figures; // as marks
};
QList<ComparedAmount> comparedAmounts(const QString& condition);
// By what figures change when each mark does by its own factor: a sum as they do, a ratio not at all. Empty:
// by no single factor.
std::optional<double> factorOf(const QString& figures, const QList<double>& factors);
