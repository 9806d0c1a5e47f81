#pragma once

#include "reports/report_window.h"

#include <QPointer>

class PageView;
class QLabel;
class QLineEdit;
class QPushButton;
class WebPages;

// "My Book": a web page, with an address line, or a document that the desktop's own program shows while this
// window names it. Both can have notes and be kept in My Books.
class TFrmEmptyBook : public ReportWindow
{
    Q_OBJECT

public:
    explicit TFrmEmptyBook(Desk& desk);

    const QString& path() const { return m_path; } // of the document, or the address
    QString noteCode() const;                      // the same without a "/" at the end of an address
    QString format() const;                        // as a page of My Books has it
    void showPath(const QString& path);            // opens it
    PrintObjects GetPrintObject(bool allOutputs = false) const override;

    static bool isWebAddress(const QString& path);

private:
    void showWebPage(const QUrl& url);
    void showDocument();
    void setPath(const QString& path);

    QString m_path;
    QLineEdit* const TxtAddress;
    QLabel* const LblMessage; // why a page cannot be shown; of a document, its name and place
    QPushButton* const BtnOpen;
    const QPointer<WebPages> m_pages; // gone once a document is shown
    PageView* const m_text;           // of the web page, for documents
};

// Opens a page of My Books, or brings its window forward.
ScreenResult show_Module_asper_MyBook(const QString& path, Desk& desk);
