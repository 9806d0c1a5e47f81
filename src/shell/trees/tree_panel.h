#pragma once

#include <QHash>
#include <QWidget>

class Commands;
class ListCombo;
class NavTree;
class QLabel;
class QPushButton;
class TabPages;
class TreeSearch;
class TProfGrid;

// The panel at the left: the navigation trees, books and notes, each behind a tab. It only holds them; what
// fills a tree and what its nodes open is the business of others.
class TreePanel : public QWidget
{
    Q_OBJECT

public:
    explicit TreePanel(Commands& commands, QWidget* parent = nullptr);

    TabPages* const PageControl1;
    ListCombo* const CmbTreeName; // "System" and the user's own trees
    NavTree* const TreeView1;     // the company tree
    TreeSearch* const companySearch;
    NavTree* const TvwMyBooks;
    NavTree* const TvwScreener;
    NavTree* const ZelvarTree;
    QPushButton* const ZelRefresh;
    NavTree* const transfertree;
    NavTree* const Sector_TreeView;
    NavTree* const tvPalvo;
    NavTree* const tvCorporateAction;
    NavTree* const TvCustomScr;
    QLabel* const LblMynotes;
    TProfGrid* const ProfGrid_Mynotes;

    // Pages by name: "CompanySheet", "MyBooksSheet", ...
    QWidget* page(const QString& name) const { return m_pages.value(name); }
    QString currentPage() const;
    bool showPage(const QString& name); // false when it is hidden or missing
    void setPageVisible(const QString& name, bool visible);
    bool isPageVisible(const QString& name) const;
    void withholdPage(const QString& name); // from this user: it stays hidden

    // The tabs of pages that nothing fills are disabled. Whoever fills one says so; it does it at
    // pageChosen().
    void setPageReady(const QString& name);

signals:
    void pageChosen(const QString& name); // by the user; also the first page of all

private:
    void addPage(const QString& name, const QString& title, const QString& picture,
                 const QList<QWidget*>& content);

    Commands& m_commands;
    QHash<QString, QWidget*> m_pages;
    QSet<QString> m_withheld;
};
