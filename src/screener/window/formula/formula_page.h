#pragma once

#include "screener/model/formula_text.h"
#include "screener/saved/saved_list.h"

#include <QWidget>

#include <memory>

class EditedScreen;

namespace Ui {
class FormulaPage;
}

// Formulas are written here: a field, an operator, the next field. Those that are kept can be opened and
// deleted.
class FormulaPage : public QWidget
{
    Q_OBJECT

public:
    explicit FormulaPage(EditedScreen& edited, QWidget* parent = nullptr);
    ~FormulaPage() override;

    void showTables();
    void open(const SavedItem& item); // one that is kept
    ScreenerFormula formula() const;  // as it is written
    bool isKept() const { return m_kept == formula().text; }

signals:
    void formulasChanged(); // that are kept

private:
    void addButtons();
    void fillNames();
    void clear();
    void save();
    void remove();
    bool mayReplace() const;
    ScreenerStore store() const;

    FormulaText text() const;
    void show(const FormulaText& formula);
    void addTerm(const TFldNodeInfo& field);

    const std::unique_ptr<Ui::FormulaPage> m_ui;
    EditedScreen& m_edited;
    SavedList m_names;
    QList<TFldNodeInfo> m_terms;
    QString m_kept;
    SavedItem m_opened; // without a name: none
    bool m_isMoney = false;
};
