#pragma once

#include "reports/windows/custom_tabsheet.h"
#include "screener/model/saved/saved_kinds.h"
#include "screener/model/saved/screener_sheet.h"
#include "screener/statistics/statistics_choice.h"

// A page with what a screen has found.
class OutputSheet : public TCustomTabsheet
{
    Q_OBJECT

public:
    OutputSheet(TabPages& pages, TProfGrid* grid, const QString& title, const ScreenerDefinition& screen);

    // As the user sees it now: moved, sorted, typed over.
    ScreenerSheet sheet() const;
    const ScreenerSheet& facts() const { return m_sheet; } // all but the grid
    void show(ScreenerSheet sheet);

    // The caption names currency and unit too.
    void setTitle(const QString& title, const QString& in = " In ");
    const QString& title() const { return m_title; } // without them
    void keepStatistics(const StatisticsChoice& choice) { m_statistics = choice; }
    const StatisticsChoice& statistics() const { return m_statistics; } // that were chosen last
    bool isStatistics() const { return m_sheet.isStatistics; }
    bool allowsStatistics() const; // of what it shows

    void transpose();
    bool hasResult() const { return m_sheet.records > 0; }

    // Where it is kept, for the user and in common; nowhere: others have taken the place of its rows.
    void setSaved(StoreKind kind = {}, const QList<SavedItem>& places = {});
    // The screen is kept there now. Other results of it still go by that name.
    void forget(const QList<SavedItem>& replaced, const ScreenerDefinition& screen);
    bool isSaved() const { return m_isSaved; } // and not changed since
    QList<SavedItem> savedAs(StoreKind kind) const;
    void followMove(StoreKind kind, const SavedItem& item, const QString& folder);
    // Where its screen is saved, also while nobody has kept what it shows.
    void setOrigin(const std::optional<SavedItem>& screen) { m_origin = screen; }
    const std::optional<SavedItem>& origin() const { return m_origin; }
    // A run has filled it. Run again while no other screen was opened or saved, it keeps the name of its
    // result.
    void setRunFrom(const std::optional<SavedItem>& screen);
    void forgetRun() { m_isRun = false; }

private:
    ScreenerSheet m_sheet;
    StatisticsChoice m_statistics;
    QString m_title;
    QString m_in;
    StoreKind m_savedKind = {};
    QList<SavedItem> m_savedAs;
    std::optional<SavedItem> m_origin;
    bool m_isSaved = false;
    bool m_isRun = false; // from the screen that is open
};
