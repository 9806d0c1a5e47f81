#pragma once

#include "platform/page/web_pages.h"
#include "reports/printable.h"

#include <QPointer>
#include <QSplitter>

#include <functional>
#include <optional>

class GridDocument;
class PageView;
class QProgressBar;
class QStackedWidget;
class TProfGrid;

// Texts to choose from and, below them, the one that was chosen, as a page.
class ListWithPage : public QSplitter
{
    Q_OBJECT

public:
    // A text as markup, by the key in the data of its row; nothing: it is gone, and the page before stays.
    using ReadText = std::function<std::optional<QString>(const QString& key)>;

    explicit ListWithPage(TProfGrid* captions);

    TProfGrid* const GrdCaptions; // hidden while there is nothing to choose from
    PageView* const WebBrowser1;

    // A click on a caption, in one of the columns, shows its text. At first that with this key is shown, or
    // the first one. A check box in a heading ticks all below it.
    void showList(GridDocument captions, int captionColumn, ReadText read, const QString& first = {});
    void showRow(int row);                       // as if its caption had been clicked
    void listChanged();                          // rows were added: they get the room that they need
    const QString& key() const { return m_key; } // of the text shown
    // For taking them elsewhere, as markup: the text shown, and those that are ticked.
    QString shownText() const;
    QStringList tickedTexts() const;
    Printable printable() const;          // the page shown
    void showText(const QString& markup); // alone, without a list
    void showAgain();                     // read anew, in the user's colours of now

    // A page of the network that is asked for as by a form. When it can't be opened, the page says why.
    void post(const QUrl& url, const QByteArray& body);
    // One that takes the place of what is shown once it is there. When it can't be opened, that stays.
    void open(const QUrl& url);
    QUrl address() const; // of the page of the network that is shown; empty: there is none
    bool isPosting() const { return m_isPosting; }

signals:
    void textChosen();
    void posted(const QString& problem); // the page is there with its text, or why not
    void notOpened(const QUrl& url, const QString& reason);

protected:
    bool eventFilter(QObject* watched, QEvent* event) override;
    void resizeEvent(QResizeEvent* event) override;

private:
    void choose(const QString& key);
    void tick(int column, int row);
    void showAlone(const QString& markup); // "Back" leads to the page of the network that was there
    void showPage(const QString& markup);
    void follow(const QUrl& link);
    WebPages* addNetwork();
    void endPost(const QString& problem);
    void showNetwork();
    void dropNetwork(QPointer<WebPages>& pages);
    void fillWidth();
    void shareHeight();

    QStackedWidget* const m_pages;
    QProgressBar* const m_loading;
    QPointer<WebPages> m_network;
    QPointer<WebPages> m_coming; // a page that open() waits for
    ReadText m_read;
    QString m_key;
    QString m_markup;
    int m_captionColumn = 0;
    bool m_isSized = false; // by the user
    bool m_isPosting = false;
};

// A last column of check boxes, for taking several texts elsewhere.
void addChecks(GridDocument& captions);
