#pragma once

#include "company/factsheets/score_board.h"

#include <unordered_map>

// Some companies that belong together, and the groups that they fall into.
struct CompanyGroup
{
    QString key; // as GetCoCodeList() takes it: "3-15-5"
    QString name;
    const CompanyGroup* above = nullptr;
    int place = 0;
    std::vector<const CompanyGroup*> parts = {}; // by their places; none: its companies stand alone
    Members companies = {};
};

// The groups of one kind, level by level. A company may be in several.
class Classification
{
public:
    // Records name a company and the place of its lowest group among all, then key and name of its group on
    // every level from the top; a level without a key ends the way. A group without companies has Null in
    // place of one.
    Classification(const TRecordSet& records, const ScoreBoard& board);
    Classification(const Classification&) = delete;
    Classification& operator=(const Classification&) = delete;

    const CompanyGroup* find(const QString& key) const; // null: none; GroupList::AllOfKind: all of them

private:
    std::unordered_map<QString, CompanyGroup> m_groups; // by their keys in capitals
};
