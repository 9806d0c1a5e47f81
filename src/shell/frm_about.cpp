#include "shell/frm_about.h"

#include "platform/system/desktop.h"
#include "platform/windows/application.h"
#include "platform/windows/guard.h"
#include "platform/windows/messages.h"

#include <QApplication>
#include <QDialogButtonBox>
#include <QHBoxLayout>
#include <QLabel>
#include <QPushButton>

Tfrmabout::Tfrmabout(QWidget* parent) : QDialog(parent)
{
    const QString product = Application::productName();
    setObjectName("Tfrmabout");
    setAttribute(Qt::WA_DeleteOnClose);
    setWindowTitle("About " + product);

    auto* logo = new QLabel(this);
    logo->setPixmap(windowIcon().pixmap(64));
    logo->setAlignment(Qt::AlignTop);
    auto* name = new QLabel(product, this);
    QFont large = font();
    large.setPointSizeF(large.pointSizeF() * 1.7);
    name->setFont(large);
    auto* version = new QLabel("Version No: " + QApplication::applicationVersion(), this);
    version->setTextInteractionFlags(Qt::TextSelectableByMouse);
    auto* notice =
        new QLabel("This program is free software under the GNU General Public License, version 3 or later. "
                   "You may use, share and change it. It comes without any warranty.",
                   this);
    notice->setWordWrap(true);

    auto* buttons = new QDialogButtonBox(this);
    QPushButton* more = buttons->addButton("&More Info", QDialogButtonBox::HelpRole);
    QPushButton* close = buttons->addButton("&Close", QDialogButtonBox::RejectRole);
    close->setDefault(true);
    close->setFocus();
    connect(buttons, &QDialogButtonBox::rejected, this, &QDialog::close);
    connectGuarded(more, &QPushButton::clicked, this, [] {
        const QString problem = openAddress("https://www.gnu.org/licenses/gpl-3.0.html");
        if (!problem.isEmpty())
            Messages::error(problem);
    });

    auto* texts = new QVBoxLayout;
    texts->addWidget(name);
    texts->addWidget(version);
    texts->addSpacing(8);
    texts->addWidget(notice);
    texts->addStretch();
    auto* top = new QHBoxLayout;
    top->setSpacing(22);
    top->addWidget(logo);
    top->addLayout(texts, 1);
    auto* layout = new QVBoxLayout(this);
    layout->setContentsMargins(24, 22, 24, 16);
    layout->setSpacing(18);
    layout->addLayout(top);
    layout->addWidget(buttons);
    setFixedWidth(460);
}
