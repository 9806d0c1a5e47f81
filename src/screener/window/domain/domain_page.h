#pragma once

#include "screener/model/domain.h"

#include <QWidget>

#include <memory>

class Desk;
class EditedScreen;
class QTreeWidgetItem;

namespace Ui {
class DomainPage;
}

// Here the companies or groups are chosen that the screen looks at: from a tree of kinds and groups, by name,
// or from a file.
class DomainPage : public QWidget
{
    Q_OBJECT

public:
    DomainPage(EditedScreen& edited, Desk& desk, QWidget* parent = nullptr);
    ~DomainPage() override;

private:
    void connectControls();
    void addButtons();
    void follow(); // another screen or portfolio
    void changePortfolio(bool aggregate);

    void select(const QList<DomainEntry>& items, bool on);
    void changed();
    void showSelection();

    void search();
    void restartSearch(); // what was found before may be found again
    void searchCompanies(const QString& text);
    void searchGroups(const QString& text);
    void takeFound(QList<QTreeWidgetItem*> found);
    void savePeerset();
    void import();

    const std::unique_ptr<Ui::DomainPage> m_ui;
    EditedScreen& m_edited;
    Desk& m_desk;
    const CompanyCounts m_counts;
    DomainSelection m_selection;
    QString m_searched; // text, kind and options of the last search
    int m_searchFrom = 0;
};
