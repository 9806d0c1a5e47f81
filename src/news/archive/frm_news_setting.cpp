#include "news/archive/frm_news_setting.h"

#include "core/database/connection.h"
#include "core/session/installation.h"
#include "core/session/session.h"
#include "news/archive/saved_news.h"
#include "platform/controls/list_combo.h"
#include "platform/controls/named.h"
#include "platform/windows/messages.h"
#include "reports/screen_registry.h"

#include <QDialogButtonBox>
#include <QFormLayout>

namespace {

const char* const PublicationsSql = "SELECT TRIM(ACT_PUBNAME) FROM PUBMASTER "
                                    "WHERE CHAR_LENGTH(TRIM(PUBCODE)) > 1 AND PUBNAME IS NOT NULL";

}

TSettingForm::TSettingForm(QWidget* parent)
    : QDialog(parent), cbDefaultPage(named("cbDefaultPage", new ListCombo))
{
    setWindowTitle("Setting");
    QStringList pages = {"All Publications", "None"};
    for (TRecordSet rows = g_Connection->select(PublicationsSql); !rows.Eof(); rows.MoveNext())
        pages << rows.FieldAsString(0);
    cbDefaultPage->setEntries(pages + savedNewsNames());
    if (!cbDefaultPage->selectText(GetRegistryValue("Defaultpage").trimmed()))
        cbDefaultPage->setCurrentIndex(0);

    auto* lines = new QFormLayout(this);
    lines->addRow("Set as default screen", cbDefaultPage);
    auto* buttons = new QDialogButtonBox(QDialogButtonBox::Ok | QDialogButtonBox::Cancel);
    lines->addRow(buttons);
    connect(buttons, &QDialogButtonBox::accepted, this, &TSettingForm::accept);
    connect(buttons, &QDialogButtonBox::rejected, this, &QDialog::reject);
}

void TSettingForm::accept()
{
    QString problem;
    if (cbDefaultPage->currentIndex() > 0 || !GetRegistryValue("Defaultpage").isEmpty())
        problem = SetRegistryValue("Defaultpage", cbDefaultPage->currentText()); // the first stands for none
    if (!problem.isEmpty())
        Messages::error(problem);
    QDialog::accept();
}

namespace {

const ScreenFile screens([](ScreenRegistry& registry) {
    registry.add("ShowNewsSettings", [](const ScreenRequest&, Desk&) {
        TSettingForm().exec();
        return ScreenResult::nothing();
    });
});

}
