#pragma once

#include "reports/screen_request.h"

#include <QMetaType>

// Where a click leads: an opening routine and what that is asked. Cells and headings of the transfer pricer
// keep theirs as their value.
struct Step
{
    QString routine = {};
    ScreenRequest request = {};
};
Q_DECLARE_METATYPE(Step)

// The search that a user came from, so that the way up ends there: its Step as options. Empty: none.
using SearchTaken = QVariantMap;

// Which companies of a product are shown.
enum class ProductSide { Both, Sellers, Buyers, LargeSellers };

// The products with a first letter; "1-9 " stands for all digits.
Step productsOf(const QString& letter);
Step companiesOf(const QString& product, ProductSide side = ProductSide::Both,
                 const SearchTaken& search = {});

// "NIC" or "HS": all categories or sections, or what begins with a text.
Step classification(const QString& kind, const QString& text = {});
// Descriptions and products with a word: "NIC", "HS" or "ALL".
Step wordSearch(const QString& kind, const QString& word);
SearchTaken takenFrom(const ScreenRequest& search);
Step backTo(const SearchTaken& search, const QString& kind); // without a search, all of the kind
bool isWordSearch(const SearchTaken& search);

// Down the activities: divisions of a category, codes of a division (or one code alone), companies of a code.
Step divisionsOf(const QString& category, const SearchTaken& search = {});
Step activitiesOf(const QString& category, const QString& code, const SearchTaken& search = {});
Step companiesInActivity(const QString& category, const QString& code, const SearchTaken& search = {});
// Down the trade classification: chapters of a section, products of a chapter (or one product alone).
Step chaptersOf(const QString& section, const SearchTaken& search = {});
Step tradedProducts(const QString& code, const SearchTaken& search = {});

Step drugsOf(const QString& letter);
Step makersOf(const QString& drug, const QString& name);
Step finishedProductsOf(const QString& company, const QString& name);
Step outsourcersOf(const QString& activity, const QString& name);
Step outsourcingOf(const QString& company, const QString& name);

Step benchmarkOf(const QString& company, const QString& name);

QString chapterOf(const QString& product); // "72142090": "72000000"
