#pragma once

#include "reports/desk.h"

#include <QObject>

class Commands;
class ListCombo;
class QCheckBox;

// The lists of the navigation bar: kind of entity, company, its subsidiaries and the corporate actions.
class CompanySelector : public QObject
{
    Q_OBJECT

public:
    explicit CompanySelector(Commands& commands, QObject* parent = nullptr);

    ListCombo* const Combo_module;
    QCheckBox* const CBLike;
    ListCombo* const ComboBox1;
    ListCombo* const CmbSubComp;
    ListCombo* const cmbCorpActions;

    Selection selection() const;
    void SelectCompany(const Selection& company);
    void SelectCompanies(const QString& module, const QStringList& names, const QStringList& codes);
    void setDefaultComboMode(const QString& module);
    void fillModuleCombo(const QString& packageId); // the kinds of entities that the package knows
};
