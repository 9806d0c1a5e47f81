#include "news/items/frm_news.h"

#include "platform/controls/date_picker.h"
#include "platform/controls/option_bar.h"
#include "platform/page/markup.h"
#include "platform/text/date_format.h"
#include "platform/windows/guard.h"
#include "reports/windows/list_with_page.h"

#include <QCheckBox>
#include <QLayout>
#include <QLineEdit>
#include <QPushButton>

TNews::TNews(Desk& desk)
    : TfrmReports(desk), Panel1(new OptionBar),
      chkAll(Panel1->add("chkAll", new QCheckBox(" All Companies"))),
      txtSearch(Panel1->add("txtSearch", new QLineEdit)),
      DateTimePicker1(Panel1->add("DateTimePicker1", new DatePicker)),
      DateTimePicker2(Panel1->add("DateTimePicker2", new DatePicker))
{
    Panel1->setObjectName("Panel1");
    txtSearch->setPlaceholderText("Words to mark: profit+loss");
    txtSearch->setMinimumWidth(200);
    Panel1->addLabel("LblFrom", "From");
    Panel1->addLabel("LblTo", "To");
    auto* const go = Panel1->add("BtnGo1", new QPushButton("Go"));
    layout()->addWidget(Panel1);

    const auto search = [this] {
        act([this] {
            return openAgain({{"from", DateTimePicker1->date()},
                              {"to", DateTimePicker2->date()},
                              {"ofAll", chkAll->isChecked()},
                              {"words", txtSearch->text()},
                              {"item", texts->key()}});
        });
    };
    connectGuarded(go, &QPushButton::clicked, this, search);
    connectGuarded(Panel1, &OptionBar::entered, this, search);
}

void TNews::setIdentity(const ScreenRequest& request)
{
    TfrmReports::setIdentity(request);
    txtSearch->setText(request.options.value("words").toString());
}

void TNews::showRange(const NewsRange& range, bool canBeOfAll)
{
    chkAll->setChecked(range.ofAll);
    DateTimePicker1->setDate(range.from);
    DateTimePicker2->setDate(range.to);
    Panel1->showControls(
        (canBeOfAll ? QStringList("chkAll") : QStringList()) +
        QStringList{"txtSearch", "LblFrom", "DateTimePicker1", "LblTo", "DateTimePicker2", "BtnGo1"});
}

QString TNews::pageOf(const QDate& day, const QString& caption, const QString& text) const
{
    return "<link rel=\"stylesheet\" type=\"text/css\" href=\"style.css\">"
           "<table align=center width=95%><tr><td><p>" +
           formatDate(day, u"dd/MM/yyyy") + "<br><B>" + asMarkup(caption) + "</B><br><br>" +
           markWords(FormatStr(text), txtSearch->text().split('+')) + "</p></td></tr></table>";
}
