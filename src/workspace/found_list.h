#pragma once

#include <QWidget>

#include <functional>

class GridDocument;
class QLineEdit;
class TProfGrid;

// Lists of what was found: the first column is hidden and says what a row stands for. A click opens it.
TProfGrid* makeFoundList(QWidget* parent, const char* name);
GridDocument foundList(const QStringList& headings, const QList<int>& widths);
QString keyOfRow(const TProfGrid& grid, int row); // empty for the heading
void removeKey(TProfGrid& grid, int key);         // with its row, where there is one

// Looks for a text and lists where it stands. It stays open while its results are read, and the button that
// opened it is disabled as long.
class SearchWindow : public QWidget
{
    Q_OBJECT

public:
    using Find = std::function<GridDocument(const QString& text)>;
    SearchWindow(QWidget* owner, const QString& title, Find find, QAction* button);

    QLineEdit* const TxtSearch;
    TProfGrid* const ProfGrid_Search;

signals:
    void chosen(const QString& key);

protected:
    void keyPressEvent(QKeyEvent* event) override;

private:
    void search();

    Find m_find;
};
