#pragma once

#include <QWidget>

#include <memory>

class LinkLabel;
class ListCombo;
class QLineEdit;
class QPushButton;
struct ScreenLink;

namespace Ui {
class ProductSearch;
}

// The panel below the lists of the transfer pricer: finds products and activities by classification or word.
class ProductSearch : public QWidget
{
    Q_OBJECT

public:
    explicit ProductSearch(QWidget* parent = nullptr);
    ~ProductSearch() override;

signals:
    void wanted(const ScreenLink& search);

private:
    struct Classification
    {
        QString kind;
        ListCombo* sections;
        QLineEdit* text;
        QPushButton* go;
        LinkLabel* tree;
    };
    void setUp(const Classification& part, const char* sections, ScreenLink (*below)(const QString& section));
    void searchWord();
    void reset();
    void enableClassifications(bool enabled);

    std::unique_ptr<Ui::ProductSearch> ui;
};
