#pragma once

#include <QStringList>
#include <QVariantMap>

#include <functional>

class GridWindow;
class TRecordSet;

struct ChoiceEntries
{
    QStringList texts = {}; // none: the list is not shown
    QStringList codes = {};
    int chosen = 0;          // at first; -1: none
    bool startsAnew = false; // after a choice before it, even if they have what stood there

    // Those of a result, with texts in its first and codes in its second column, after some others.
    static ChoiceEntries from(TRecordSet records, const QStringList& before = {});
    // For a list that always offers the same.
    std::function<ChoiceEntries(const QVariantMap&)> always() const;
};

// A list in the option bar that offers what fits the choices before it.
struct ChainedChoice
{
    QString list;       // name of the control
    QString option;     // of the request; an entry's code becomes option + "Code"
    QString label = {}; // a text before the list
    QString hint = {};
    QString prompt = {}; // an entry that chooses nothing: while it stands there, nothing happens
    bool isTime = false; // with newer data its usual entry is another one
    std::function<ChoiceEntries(const QVariantMap& before)> entries;
};

// The options with what the lists will show in place of anything that they don't offer.
QVariantMap offered(const QList<ChainedChoice>& choices, QVariantMap options);

// Shows the lists as the window's request has them. The button opens the screen again with what is chosen.
// Without a button each choice does, and one that leads nowhere is taken back.
void showChoices(GridWindow& window, const QList<ChainedChoice>& choices, const QString& go = "BtnGo");
