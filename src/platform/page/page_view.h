#pragma once

#include <QTextBrowser>

#include <memory>

class QPrinter;

// Shows the program's own pages: HTML with a style sheet, no scripts, nothing from the network. Links are
// reported and never followed.
class PageView : public QTextBrowser
{
    Q_OBJECT

public:
    explicit PageView(QWidget* parent = nullptr);

    void showPage(const QString& html, const QString& folder = {}); // folder: where relative names lead
    // UTF-8 or Windows-1252; false: it cannot be read, and the old page stays.
    bool showFile(const QString& path);
    // A page that another widget shows. Only who reads it here, a document for instance, waits for its
    // layout.
    void keepPage(const QString& html);

    const QString& pageHtml() const { return m_html; } // as it was given
    QTextDocument* pageDocument() const;               // laid out
    std::shared_ptr<const PageView> copy() const;      // of what it shows now
    QString pageText() const { return pageDocument()->toPlainText(); }
    bool findText(const QString& text,
                  QTextDocument::FindFlags flags = {}); // goes on at the start after the end

    // The whole page with header and footer on each sheet; "%page%" and "%pages%" in them become the numbers.
    // The printer's range of pages holds. Empty when done, else why not, for the user.
    [[nodiscard]] QString print(QPrinter& printer, const QString& header, const QString& footer) const;

signals:
    void linkActivated(const QUrl& url);

protected:
    QVariant loadResource(int type, const QUrl& url) override;

private:
    QString m_html;
    QString m_folder;
    bool m_isKept = false; // and not laid out
};
