#pragma once

#include <QDialog>

class DocumentDownload;
class QLabel;
class QListWidget;
class QListWidgetItem;
class QPushButton;

struct PdfDocument
{
    QString caption;
    QString name; // of the file, as data have it
};

// PDF files to choose from: those that are missing come from the network, the others open.
class TfrmDownloadPDFs : public QDialog
{
    Q_OBJECT

public:
    // `address`: of the folder on the network.
    TfrmDownloadPDFs(const QString& title, const QList<PdfDocument>& documents, const QString& folder,
                     const QString& address, QWidget* parent = nullptr);

    QListWidget* const lstPDF;
    QPushButton* const btnDownload;
    QLabel* const lblState;

protected:
    void keyPressEvent(QKeyEvent* event) override;

private:
    void fetchNext(int first);
    void finish(const QString& problem);
    void open(const QListWidgetItem* item);
    QString pathOf(const QListWidgetItem* item) const;

    const QString m_folder;
    const QString m_address;
    DocumentDownload* const m_download;
    int m_fetched = 0;
    QStringList m_problems;
};
