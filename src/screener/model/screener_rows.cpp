#include "screener/model/screener_rows.h"

namespace {

using Column = ScreenerColumn;

const ColumnElement elements[] = {{PreviewRow::Header, "TableName", &Column::header},
                                  {PreviewRow::Caption, "FieldName", &Column::caption},
                                  {PreviewRow::Alias, "AliasTbName", &Column::alias},
                                  {56, "ROW_FIELD", &Column::field},
                                  {57, "ROW_TABLE", &Column::table},
                                  {PreviewRow::Period, "YRCFROM", &Column::period},
                                  {58, "ROW_PKEYROW", &Column::keys},
                                  {59, "ROW_TDType", &Column::type},
                                  {60, "ROW_EXPARAMROW", &Column::latestColumns},
                                  {61, "ROW_YearcRow", &Column::periodColumns},
                                  {62, "ROW_ACTTABLEFIELD", &Column::actualField},
                                  {63, "ROW_DBNAMEROW", &Column::database},
                                  {64, "ROW_LINKTABLE", &Column::linkTable},
                                  {65, "ROW_LINKFIELD", &Column::linkField},
                                  {66, "ROW_DISPLAYFIELD", &Column::displayField},
                                  {68, "ROW_ALIASTBNAMEROW", &Column::sqlAlias},
                                  {80, "ROW_ActualanddispName", &Column::formulaAliases},
                                  {81, "ROW_aliasLinkTlbRow", &Column::linkAlias},
                                  {67, "ROW_LinkDB", &Column::linkDatabase},
                                  {82, "CurrOpt", &Column::currOpt},
                                  {83, "Priority", &Column::priority},
                                  {PreviewRow::Proximity, "PROXIMITY", &Column::proximity},
                                  {PreviewRow::Order, "SOrder", &Column::order},
                                  {78, "EXTRASELECT", &Column::extraSelect}};

const ColumnElement* elementAt(int row)
{
    const auto found = std::ranges::find(elements, row, &ColumnElement::row);
    return found == std::end(elements) ? nullptr : found;
}

// The list that a row belongs to, and its place there.
template <class Column>
auto listAt(Column& column, int row, int& index) -> decltype(&column.criteria)
{
    if (row >= PreviewRow::FirstCriterion && row <= PreviewRow::LastCriterion) {
        index = row - PreviewRow::FirstCriterion;
        return &column.criteria;
    }
    if (row >= PreviewRow::FirstFormula && row < PreviewRow::LastFormula) {
        index = row - PreviewRow::FirstFormula;
        return &column.formulaCriteria;
    }
    return nullptr;
}

} // namespace

std::span<const ColumnElement> columnElements()
{
    return elements;
}

QString previewText(const ScreenerColumn& column, int row)
{
    if (row == PreviewRow::Display)
        return column.display ? "True" : "False";
    int index = 0;
    if (const QStringList* list = listAt(column, row, index))
        return list->value(index);
    const ColumnElement* element = elementAt(row);
    return element ? column.*element->text : QString();
}

void setPreviewText(ScreenerColumn& column, int row, const QString& text)
{
    if (row == PreviewRow::Display) {
        column.display = text == "True";
        return;
    }
    int index = 0;
    if (QStringList* list = listAt(column, row, index)) {
        while (list->size() <= index)
            *list << QString();
        (*list)[index] = text;
        while (!list->isEmpty() && list->last().isEmpty())
            list->removeLast();
    } else if (const ColumnElement* element = elementAt(row)) {
        column.*element->text = text;
    }
}

QString previewLabel(int row)
{
    static const QStringList labels = {"Header", "Display Name",         "Table Name", "Display",
                                       "Order",  "Year/Base Date/Range", "Proximity",  "Criteria"};
    return labels.value(row);
}

int GetPreviewRowIndex(const QString& element, const QString& child)
{
    if (element.contains("CRITERIA", Qt::CaseInsensitive)) {
        const QString name = child.trimmed();
        if (name.isEmpty() || name == "#text")
            return PreviewRow::FirstCriterion;
        const int row = name.section('-', 1).left(2).toInt();
        const bool isKnown = (row >= PreviewRow::FirstCriterion && row <= PreviewRow::LastCriterion) ||
                             (row >= PreviewRow::FirstFormula && row <= PreviewRow::LastFormula);
        return isKnown ? row : -1;
    }
    if (element.compare("Display", Qt::CaseInsensitive) == 0)
        return PreviewRow::Display;
    for (const ColumnElement& known : elements) {
        if (element.compare(known.name, Qt::CaseInsensitive) == 0)
            return known.row;
    }
    return -1;
}
