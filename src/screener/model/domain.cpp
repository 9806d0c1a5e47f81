#include "screener/model/domain.h"

#include "core/database/connection.h"

QList<DomainEntry> DomainSelection::ticked() const
{
    QList<DomainEntry> items;
    for (const Entry& entry : m_entries) {
        if (entry.isTicked)
            items << entry.item;
    }
    return items;
}

bool DomainSelection::isTicked(const QString& code) const
{
    const int place = m_places.value(code, -1);
    return place >= 0 && m_entries[place].isTicked;
}

bool DomainSelection::isWhole() const
{
    return m_entries.size() == 1 && isWholeDomain(m_entries[0].item.code);
}

void DomainSelection::add(const DomainEntry& item)
{
    if (isWhole() || isWholeDomain(item.code))
        clear();
    if (const auto place = m_places.constFind(item.code); place != m_places.cend()) {
        m_entries[*place].isTicked = true;
        return;
    }
    m_places.insert(item.code, int(m_entries.size()));
    m_entries << Entry{item};
}

void DomainSelection::remove(const QStringList& codes)
{
    const QSet<QString> gone(codes.begin(), codes.end());
    m_entries.removeIf([&](const Entry& entry) { return gone.contains(entry.item.code); });
    m_places.clear();
    for (int i = 0; i < m_entries.size(); ++i)
        m_places.insert(m_entries[i].item.code, i);
}

void DomainSelection::setTicked(int index, bool on)
{
    m_entries[index].isTicked = on;
}

void DomainSelection::setAllTicked(bool on)
{
    for (Entry& entry : m_entries)
        entry.isTicked = on;
}

void DomainSelection::clear()
{
    m_entries.clear();
    m_places.clear();
}

void DomainSelection::set(const QList<DomainEntry>& items)
{
    clear();
    for (const DomainEntry& item : items)
        add(item);
}

bool isWholeDomain(const QString& code)
{
    return code == AllCompanies.code || code == ListedCompanies.code;
}

QString codeAmongGroups(const QString& code)
{
    return isWholeDomain(code) || code.indexOf('-') == 3 ? code : "COM-" + code;
}

CompanyCounts countCompanies(TFIBXConnection& database)
{
    const TRecordSet counts = database.select(
        "SELECT COUNT(*), COUNT(CASE WHEN N.LISTING_INFO = 'T' THEN 1 END) FROM MASTER M LEFT JOIN "
        "NEWCOMPDATA N ON N.CO_CODE = M.CO_CODE WHERE M.CO_NAME IS NOT NULL");
    return {counts.FieldAsInteger(0), counts.FieldAsInteger(1)};
}

QList<DomainEntry> withNames(TFIBXConnection& database, QList<DomainEntry> companies)
{
    if (std::ranges::none_of(companies, &QString::isEmpty, &DomainEntry::name))
        return companies;
    QHash<QString, QString> names;
    for (TRecordSet rows = database.select("SELECT CO_CODE, CO_NAME FROM MASTER"); !rows.Eof();
         rows.MoveNext())
        names.insert(rows.FieldAsString(0), rows.FieldAsString(1).trimmed());
    for (DomainEntry& company : companies) {
        if (company.name.isEmpty())
            company.name = names.value(company.code);
    }
    return companies;
}

QList<DomainItem> findCompanies(TFIBXConnection& database, const QString& text, bool anywhere)
{
    QList<DomainItem> companies;
    for (TRecordSet rows =
             database.select("SELECT DISTINCT M.CO_NAME, M.CO_CODE FROM MASTER M JOIN NEWCOMPDATA N "
                             "ON N.CO_CODE = M.CO_CODE WHERE M.ALIASMEMO CONTAINING ? ORDER BY 1",
                             {(anywhere ? "" : "+") + text});
         !rows.Eof(); rows.MoveNext())
        companies << DomainItem{rows.FieldAsString(0).trimmed(), rows.FieldAsString(1)};
    return companies;
}

QList<DomainItem> companiesCalled(TFIBXConnection& database, const QString& text)
{
    const QString name = text.trimmed();
    QList<DomainItem> found, exact;
    for (TRecordSet rows = database.select(
             "SELECT DISTINCT CO_NAME, CO_CODE, LNAME, SC_CODE FROM MASTER WHERE ALIASMEMO CONTAINING ?",
             {"+" + name + "+"});
         !rows.Eof(); rows.MoveNext()) {
        found << DomainItem{rows.FieldAsString(0).trimmed(), rows.FieldAsString(1)};
        bool isExact = false;
        for (int field = 0; field < rows.FieldCount(); ++field)
            isExact = isExact || rows.FieldAsString(field).trimmed().compare(name, Qt::CaseInsensitive) == 0;
        if (isExact)
            exact << found.last();
    }
    return exact.isEmpty() && found.size() == 1 ? found : exact;
}
