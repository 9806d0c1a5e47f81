#include "shell/frm_new_features.h"

#include "core/session/installation.h"
#include "core/session/session.h"
#include "platform/page/page_view.h"
#include "platform/system/data_paths.h"
#include "platform/system/desktop.h"
#include "platform/windows/guard.h"
#include "platform/windows/messages.h"

#include <QCheckBox>
#include <QDialogButtonBox>
#include <QHBoxLayout>

namespace {

QString pageFile()
{
    return DataPaths(g_DataPath).existing("NewFeat.html");
}

} // namespace

TfrmNewFeatures::TfrmNewFeatures(QWidget* parent) : QDialog(parent)
{
    setObjectName("TfrmNewFeatures");
    setWindowTitle("New Features");
    resize(760, 560);

    auto* page = new PageView(this);
    page->setObjectName("wbFeat");
    page->showFile(pageFile());
    connectGuarded(page, &PageView::linkActivated, this, [](const QUrl& link) {
        if (const QString problem = openAddress(link.toString()); !problem.isEmpty())
            Messages::error(problem);
    });
    m_notAgain = new QCheckBox("&Don't show next time", this);
    m_notAgain->setChecked(!isWanted());
    auto* buttons = new QDialogButtonBox(QDialogButtonBox::Close, this);
    connect(buttons, &QDialogButtonBox::rejected, this, &QDialog::reject);

    auto* bottom = new QHBoxLayout;
    bottom->setContentsMargins(12, 0, 12, 0);
    bottom->addWidget(m_notAgain, 1);
    bottom->addWidget(buttons);
    auto* layout = new QVBoxLayout(this);
    layout->setContentsMargins(0, 0, 0, 12);
    layout->addWidget(page, 1);
    layout->addLayout(bottom);
}

bool TfrmNewFeatures::isAvailable()
{
    return !pageFile().isEmpty();
}

bool TfrmNewFeatures::isWanted()
{
    const QString shown = GetRegistryValue("NewFeatures").trimmed();
    return shown.isEmpty() || shown == "T";
}

void TfrmNewFeatures::done(int result)
{
    if (m_notAgain->isChecked() == isWanted()) {
        const QString problem = SetRegistryValue("NewFeatures", m_notAgain->isChecked() ? "F" : "T");
        if (!problem.isEmpty())
            Messages::error(problem);
    }
    QDialog::done(result);
}
