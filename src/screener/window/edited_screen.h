#pragma once

#include "screener/model/fields/field_catalogue.h"
#include "screener/model/screener_definition.h"

#include <QObject>

class MoneyView;

MoneyView moneyOf(const ScreenerDefinition& screen); // the user's own where it has none

// The screen that the user is putting together. The pages of the window show it and change it here, so that
// each follows what the others do.
class EditedScreen : public QObject
{
    Q_OBJECT

public:
    explicit EditedScreen(TFIBXConnection& database);

    const ScreenerCatalogue catalogue;
    const ScreenerDefinition& screen() const { return m_screen; }

    void open(ScreenerDefinition screen); // in place of the one before, in its own currency or the user's
    bool mayReplace() const;              // asks where something would be lost
    bool mayReplaceDomain() const;        // the same for the companies alone

    void setColumns(const QList<ScreenerColumn>& columns);    // their criteria hold again, not an edited text
    void setColumnLook(const QList<ScreenerColumn>& columns); // display and order alone: the text stays
    void setCriteriaText(const QString& text, const QList<ScreenerColumn>& columns);
    void forgetCriteriaText();
    void setDomain(const QList<DomainEntry>& domain);
    void setAggregate(bool aggregate); // companies and columns of one portfolio mean nothing in the other
    void setCompanyOrder(CompanyOrder order);
    void setMoney(const MoneyView& before, const MoneyView& now);

    void setKept(const ScreenerDefinition& screen);       // it was run or saved
    void setDomainKept() { m_peerset = m_screen.domain; } // as a peer set
    bool isKept() const; // else closing or replacing it would lose columns or companies

signals:
    void opened();
    void columnsChanged(); // also their criteria
    void portfolioChanged();
    void figuresChanged(); // of the same columns: other companies, or another currency

private:
    bool isDomainKept() const { return m_screen.domain == m_kept.domain || m_screen.domain == m_peerset; }

    ScreenerDefinition m_screen;
    ScreenerDefinition m_kept;
    std::optional<QList<DomainEntry>> m_peerset;
};
