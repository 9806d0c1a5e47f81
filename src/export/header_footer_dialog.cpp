#include "export/header_footer_dialog.h"

#include "core/session/session.h"
#include "platform/text/date_format.h"
#include "platform/text/today.h"
#include "platform/windows/popups.h"

#include <QCheckBox>
#include <QDialogButtonBox>
#include <QGroupBox>
#include <QPlainTextEdit>
#include <QVBoxLayout>

THeaderFooterDialog::THeaderFooterDialog(QWidget* parent) : QDialog(parent)
{
    setObjectName("HeaderFooterDialog");
    setWindowTitle("Header Footer Setting . . . . . ");
    auto* lines = new QVBoxLayout(this);
    lines->setSizeConstraint(QLayout::SetFixedSize);
    m_header = addPart("Header", "above the report");
    m_footer = addPart("Footer", "below the report");
    m_footer.text->setPlainText(g_MsgCaption + " - " + formatDate(today(), u"dd/MM/yyyy"));

    auto* buttons = new QDialogButtonBox(this);
    auto* ok = buttons->addButton("&OK", QDialogButtonBox::AcceptRole);
    buttons->addButton("&Cancel", QDialogButtonBox::RejectRole);
    connect(buttons, &QDialogButtonBox::accepted, this, &QDialog::accept);
    connect(buttons, &QDialogButtonBox::rejected, this, &QDialog::reject);
    lines->addWidget(buttons);
    ok->setDefault(true);
    ok->setFocus(); // most prints need nothing here: Enter goes on
}

THeaderFooterDialog::Part THeaderFooterDialog::addPart(const QString& name, const QString& place)
{
    auto* box = new QGroupBox(" " + name + " ", this);
    const Part part{new QCheckBox("Allow " + name + " Setting"), new QCheckBox("Merge with Default " + name),
                    new QPlainTextEdit};
    part.allow->setObjectName("chk" + name);
    part.merge->setObjectName("chkMerge" + name);
    part.merge->setChecked(true);
    part.text->setObjectName("memo" + name);
    part.text->setAccessibleName("Text " + place);
    part.text->setTabChangesFocus(true);
    part.text->setEnabled(false);
    constexpr QSize threeLines(420, 68);
    part.text->setFixedSize(threeLines);
    connect(part.allow, &QCheckBox::toggled, part.text, &QWidget::setEnabled);

    auto* lines = new QVBoxLayout(box);
    lines->addWidget(part.allow);
    lines->addWidget(part.merge);
    lines->addWidget(part.text);
    layout()->addWidget(box);
    return part;
}

TCustomHeaderFooter THeaderFooterDialog::settings() const
{
    TCustomHeaderFooter settings;
    if (m_header.allow->isChecked()) {
        settings.AllowHeader = true;
        settings.MergeHeader = m_header.merge->isChecked();
        settings.HeaderText = m_header.text->toPlainText();
    }
    if (m_footer.allow->isChecked()) {
        settings.AllowFooter = true;
        settings.MergeFooter = m_footer.merge->isChecked();
        settings.FooterText = m_footer.text->toPlainText();
    }
    return settings;
}

TCustomHeaderFooter ShowHeaderFooterDialog()
{
    THeaderFooterDialog dialog(dialogOwner());
    dialog.exec();
    return dialog.settings();
}
