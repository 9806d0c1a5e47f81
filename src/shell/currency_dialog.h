#pragma once

#include "core/currency/currencies.h"

#include <QDialog>

class Desk;
class QLabel;
class QLineEdit;
class QListWidget;
class QPushButton;
class QRadioButton;
class TProfGrid;

// Choosing the currency and unit of the window in front or of all screens, and keeping currencies with rates
// of one's own.
class TCurrencyForm : public QDialog
{
    Q_OBJECT

public:
    explicit TCurrencyForm(Desk& desk, QWidget* parent = nullptr);

    void reject() override;

signals:
    void defaultChanged(); // of the user's currency or unit

private:
    void layOut();
    void fillList(const QString& selected);
    void followList();
    void selectRow(int row);
    void showCurrency();
    void showRates(const QList<CurrencyRate>& rates, bool isEditable);
    bool acceptRate(int column, QString& text) const;
    QString entries() const; // what the user may type
    bool mayLeave() const;   // asks before a name or rates are lost

    void startNew();
    void save();
    void remove();
    void apply();
    void setDefault();

    Currency current() const;
    QString unit() const;
    std::optional<class MoneyView> chosenMoney() const; // tells the user when there is no rate
    void followRates(const QString& code);

    Desk& m_desk;
    QList<Currency> m_currencies;
    bool m_isNew = false;
    int m_row = -1; // of the shown currency; a new one has none
    QString m_kept; // entries as they are stored

    QListWidget* const TvwCurrency;
    QRadioButton* const m_millions;
    QRadioButton* const m_crores;
    QWidget* const m_ratePanel;
    QRadioButton* const m_historicRate;
    QRadioButton* const m_currentRate;
    QLineEdit* const TxtCurrencyName;
    TProfGrid* const ProfGrid1;
    QLabel* const m_note;
    QPushButton* const btnNew;
    QPushButton* const btnUpdate;
    QPushButton* const btnDelete;
    QPushButton* const btnApply;
    QPushButton* const btnSetDefault;
    QPushButton* const btnCancel;
};
