#include "screener/window/edited_screen.h"

#include "platform/windows/messages.h"
#include "reports/screen_request.h"
#include "reports/window_money.h"
#include "screener/model/statement/screener_money.h"

MoneyView moneyOf(const ScreenerDefinition& screen)
{
    ScreenRequest request;
    request.currency = screen.currencyCode;
    request.unit = screen.valuesIn;
    return moneyFor(request);
}

EditedScreen::EditedScreen(TFIBXConnection& database) : catalogue(database) {}

void EditedScreen::open(ScreenerDefinition screen)
{
    const MoneyView money = moneyOf(screen);
    screen.currencyCode = money.currency();
    screen.currencyName = money.label();
    screen.valuesIn = money.unit();
    m_screen = m_kept = screen;
    emit opened();
}

bool EditedScreen::mayReplace() const
{
    return isKept() ||
           Messages::confirm(
               "The columns and companies that you chose have neither been run nor saved. Replace them?");
}

bool EditedScreen::mayReplaceDomain() const
{
    return m_screen.domain.isEmpty() || !m_screen.hasChosenCompanies() || isDomainKept() ||
           Messages::confirm("The companies that you chose have neither been run nor saved. Replace them?");
}

void EditedScreen::setColumns(const QList<ScreenerColumn>& columns)
{
    m_screen.columns = columns;
    forgetCriteriaText();
}

void EditedScreen::setColumnLook(const QList<ScreenerColumn>& columns)
{
    m_screen.columns = columns;
    emit columnsChanged();
}

void EditedScreen::setCriteriaText(const QString& text, const QList<ScreenerColumn>& columns)
{
    m_screen.columns = columns;
    m_screen.criteriaText = text;
    m_screen.customCriteria = true;
    emit columnsChanged();
}

void EditedScreen::forgetCriteriaText()
{
    m_screen.criteriaText.clear();
    m_screen.customCriteria = false;
    emit columnsChanged();
}

void EditedScreen::setDomain(const QList<DomainEntry>& domain)
{
    m_screen.domain = domain;
    emit figuresChanged();
}

void EditedScreen::setAggregate(bool aggregate)
{
    m_screen.aggregate = aggregate;
    m_screen.domain.clear();
    setColumns({});
    emit portfolioChanged();
}

void EditedScreen::setCompanyOrder(CompanyOrder order)
{
    m_screen.companyOrder = order;
}

void EditedScreen::setMoney(const MoneyView& before, const MoneyView& now)
{
    changeCurrency(m_screen, before, now);
    changeCurrency(m_kept, before, now);
    emit columnsChanged();
    emit figuresChanged();
}

void EditedScreen::setKept(const ScreenerDefinition& screen)
{
    m_kept = screen;
}

bool EditedScreen::isKept() const
{
    if (m_screen.columns.isEmpty()) // nothing that a click wouldn't bring back
        return m_screen.domain.isEmpty() || !m_screen.hasChosenCompanies() || isDomainKept();
    return m_screen.columns == m_kept.columns && isDomainKept() &&
           m_screen.criteriaText == m_kept.criteriaText;
}
