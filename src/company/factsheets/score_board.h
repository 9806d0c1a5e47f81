#pragma once

#include "core/database/record_set.h"
#include "core/database/result_table.h"

#include <QHash>

#include <map>
#include <memory>
#include <vector>

// Some companies of the score board: their places on it, each once, in their order there.
using Members = std::vector<int>;

// Every company's latest figures, read once and held field by field.
class ScoreBoard
{
public:
    explicit ScoreBoard(const TRecordSet& records); // with a company (SNO), its name (CN) and figures
    void add(const TRecordSet& records);            // further numbers of its companies (SNO)
    static std::shared_ptr<const ScoreBoard> ofDatabase();

    int count() const { return m_records.RecordCount(); }
    QString code(int place) const { return text(place, "SNO"); }
    QString name(int place) const { return text(place, "CN"); }
    int placeOf(int company) const { return m_places.value(company, -1); }
    Members all() const;

    // Of all companies; what one lacks is no number (NaN). A field may be a quotient: "CMPR/BV". It counts in
    // today's shares, of which SHAREFACTOR have become one of those that the accounts tell of.
    using Figures = std::vector<double>;
    const Figures& figures(const QString& field) const;
    void set(const QString& field, Figures figures) { m_figures.insert_or_assign(field, std::move(figures)); }
    bool isText(const QString& field) const; // or a date
    QString text(int place, const QString& field) const;

    Figures nothing() const; // no number for any of them

private:
    Figures inTodaysShares(const QString& field) const;

    TRecordSet m_records;
    QHash<int, int> m_places;
    mutable std::map<QString, Figures> m_figures;
};

// What none of the companies has is missing.
std::optional<double> sumOf(const ScoreBoard::Figures& figures, const Members& companies);

Members eachOnce(Members companies); // and in their order
Members byName(const ScoreBoard& board, Members companies);
// Those that have a figure other than 0.
Members withFigure(const ScoreBoard& board, const Members& companies, const QString& field);
