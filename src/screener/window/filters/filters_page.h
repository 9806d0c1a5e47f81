#pragma once

#include <QWidget>

#include <memory>

class EditedScreen;
class ListCombo;
class PreviewGrid;
struct GridScheme;
class QToolButton;

namespace Ui {
class FiltersPage;
}

// Fields are picked here, get their periods and criteria, and the screen is run.
class FiltersPage : public QWidget
{
    Q_OBJECT

public:
    FiltersPage(EditedScreen& edited, const GridScheme& scheme, QWidget* parent = nullptr);
    ~FiltersPage() override;

    PreviewGrid& preview() const;
    QToolButton* button(const QString& name) const;
    ListCombo& savedKinds() const;
    ListCombo& savedNames() const;
    void showTables(); // of the portfolio, unless they are there
    void clearFields();

protected:
    bool eventFilter(QObject* watched, QEvent* event) override;

private:
    void addButtons();
    void shareHeight();
    void followPortfolio();
    void followCriteria();

    const std::unique_ptr<Ui::FiltersPage> m_ui;
    EditedScreen& m_edited;
    bool m_hasOwnShares = false; // the user has moved the border between fields and preview
};
