#pragma once

#include <QObject>
#include <QStringList>

class MainStatusBar;

// Market indices and the news ticker in the status bar; the next ones come every three seconds.
class Ticker : public QObject
{
    Q_OBJECT

public:
    explicit Ticker(MainStatusBar& bar);

    void load(); // from the database, and begins with the first ones

private:
    struct Index
    {
        QString day;
        QString name;
        QString value;
    };

    void showNext();

    MainStatusBar& m_bar;
    QStringList m_lines;
    QList<Index> m_indices;
    qsizetype m_tick = 0;
    int m_edition = 0; // of the data that they come from
};

// The lines as they are shown: after the heading of the circulars only further headings.
QStringList tickerLines(const QStringList& rows);
