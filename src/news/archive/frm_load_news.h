#pragma once

#include <QDialog>

class QRadioButton;
struct SavedNews;

// What to do with a search that the user has kept.
class TLoadNewsform : public QDialog
{
    Q_OBJECT

public:
    explicit TLoadNewsform(const SavedNews& news, QWidget* parent = nullptr);

    enum Choice { SearchAgain, ShowFound, ShowFilters, Delete };
    Choice choice() const;

private:
    QRadioButton* addChoice(const char* name, const QString& text, bool isPossible);

    QList<QRadioButton*> m_choices; // in the order of the names above
};
