#pragma once

#include "reports/screen_request.h"

#include <QMetaType>

// Where a click leads: an opening routine and what that is asked. Cells and headings of the transfer pricer
// keep theirs as their value.
struct ScreenLink
{
    QString routine = {};
    ScreenRequest request = {};
};
Q_DECLARE_METATYPE(ScreenLink)

// The search that a user came from, so that the way up ends there, as options. Empty: none.
using SearchTaken = QVariantMap;

// Which companies of a product are shown.
enum class ProductSide { Both, Sellers, Buyers, LargeSellers };

// The products with a first letter; "1-9 " stands for all digits.
ScreenLink productsOf(const QString& letter);
ScreenLink companiesOf(const QString& product, ProductSide side = ProductSide::Both,
                       const SearchTaken& search = {});

// "NIC" or "HS": all categories or sections, or what begins with a text.
ScreenLink classification(const QString& kind, const QString& text = {});
// Descriptions and products with a word: "NIC", "HS" or "ALL".
ScreenLink wordSearch(const QString& kind, const QString& word);
SearchTaken takenFrom(const ScreenRequest& search);
ScreenLink backTo(const SearchTaken& search, const QString& kind); // without a search, all of the kind
bool isWordSearch(const SearchTaken& search);

// Down the activities: divisions of a category, codes of a division (or one code alone), companies of a code.
ScreenLink divisionsOf(const QString& category, const SearchTaken& search = {});
ScreenLink activitiesOf(const QString& category, const QString& code, const SearchTaken& search = {});
ScreenLink companiesInActivity(const QString& category, const QString& code, const SearchTaken& search = {});
// Down the trade classification: chapters of a section, products of a chapter (or one product alone).
ScreenLink chaptersOf(const QString& section, const SearchTaken& search = {});
ScreenLink tradedProducts(const QString& code, const SearchTaken& search = {});

ScreenLink drugsOf(const QString& letter);
ScreenLink makersOf(const QString& drug, const QString& name);
ScreenLink finishedProductsOf(const QString& company, const QString& name);
ScreenLink outsourcersOf(const QString& activity, const QString& name);
ScreenLink outsourcingOf(const QString& company, const QString& name);

ScreenLink benchmarkOf(const QString& company, const QString& name);

QString chapterOf(const QString& product); // "72142090": "72000000"
