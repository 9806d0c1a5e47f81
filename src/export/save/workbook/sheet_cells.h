#pragma once

#include <QList>
#include <QRect>
#include <QString>

#include <pugixml.hpp>

// The cells of one worksheet, in its XML.
class SheetCells
{
public:
    explicit SheetCells(pugi::xml_node worksheet);

    QString text(const QPoint& cell, const QList<pugi::xml_node>& sharedStrings) const;
    struct Used
    {
        QPoint place;
        QString text;
        bool isFormula;
    };
    QList<Used> used(const QList<pugi::xml_node>& sharedStrings) const; // row by row, as far as one sees them
    // Whether anybody wrote something into these cells, apart from those in `except`.
    bool isUsed(const QRect& cells, const QRect& except) const;
    // Formulas may be stored once for many cells. True when one of these begins here and goes on elsewhere.
    bool hasFormulaBeyond(const QRect& cells) const;

    void clear(const QRect& cells);  // contents, formats, merges
    void take(pugi::xml_node other); // all cells of another worksheet, whose places are free
    void forgetResults();            // of formulas: whoever opens the workbook works them out anew
    bool hasFormulas() const;

private:
    void takeRow(pugi::xml_node row, pugi::xml_node other);
    void takeWidths(pugi::xml_node columns);
    void takeMerges(pugi::xml_node merges);

    pugi::xml_node m_sheet;
    pugi::xml_node m_rows;
};
