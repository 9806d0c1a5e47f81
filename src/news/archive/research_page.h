#pragma once

#include <QWidget>

class GridDocument;
class ListCombo;
class QLabel;
class QPushButton;
class TProfGrid;

// Research reports of brokers, files that a click opens.
class ResearchPage : public QWidget
{
    Q_OBJECT

public:
    explicit ResearchPage(TProfGrid* grid, QWidget* parent = nullptr);

    TProfGrid* const grdResearch;
    QPushButton* const btnResearchType; // "Company wise"; offers the other kinds
    ListCombo* const cmbBroker;         // these narrow the list
    ListCombo* const cmbTitle;          // a company, a segment or an industry

    void showReports(const QString& kind); // "COMPANY", "SEGMENT" or "INDUSTRY"
    // Shows why a report cannot be opened.
    void openReport(int column, int row) const;
    bool isReport(int column, int row) const;

private:
    void fill();

    QLabel* m_titles;
    int m_kind = 0;
};
