#pragma once

#include "screener/model/formula_text.h"
#include "screener/model/saved/screener_store.h"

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
    ScreenerFormula formula() const; // as it is written
    bool isKept() const { return m_kept == formula().text; }

signals:
    void deleted();

private:
    void addButtons();
    void fillNames();
    void open(int entry);
    void clear();
    void remove();
    bool mayReplace() const;

    FormulaText text() const;
    void show(const FormulaText& formula);
    void addTerm(const TFldNodeInfo& field);

    const std::unique_ptr<Ui::FormulaPage> m_ui;
    EditedScreen& m_edited;
    const ScreenerStore m_store;
    int m_tables = -1;        // portfolio whose tables are shown
    QList<SavedItem> m_names; // of the list; without a name: a folder
    QList<TFldNodeInfo> m_terms;
    QString m_kept;
};
