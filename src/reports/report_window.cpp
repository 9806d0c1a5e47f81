#include "reports/report_window.h"

#include "platform/grid/prof_grid.h"

#include <QCloseEvent>

ReportWindow::ReportWindow(Desk& desk) : m_desk(desk)
{
    m_identity.accessType.clear(); // a window without identity is never taken for the window of a request
    setAttribute(Qt::WA_DeleteOnClose);
}

void ReportWindow::setIdentity(const ScreenRequest& request, const QString& currencyCaption)
{
    ScreenRequest identity = request;
    for (QString* text :
         {&identity.module, &identity.hParent, &identity.hChild, &identity.dParent, &identity.dChild})
        *text = text->toUpper();
    storeIdentity(identity);

    QString title = request.dParent + " - " + request.dChild + " - " + request.coName;
    if (!currencyCaption.isEmpty())
        title += "  (Curr: " + currencyCaption + ")";
    setWindowTitle(title);
    setCaption(" " + identity.hParent + "  >>  " + QString(identity.hChild).replace("&", "and") + " >> " +
               request.coName + " ");
}

void ReportWindow::setCaption(const QString& text)
{
    m_caption = text;
    showCaption(text);
    emit identityChanged();
}

QString ReportWindow::formVariable(const QString& key) const
{
    const QString name = key.toUpper();
    const std::pair<const char*, QString> values[] = {
        {"", m_identity.title()},
        {"MAIN", m_identity.key()},
        {"MODULE", m_identity.module},
        {"HPARENT", m_identity.hParent},
        {"HCHILD", m_identity.hChild},
        {"DPARENT", m_identity.dParent},
        {"DCHILD", m_identity.dChild},
        {"CODE", m_identity.code},
        {"CO_NAME", m_identity.coName},
        {"CAPTION", m_caption},
        {"ACCESS_TYPE", m_identity.accessType},
        {"STATSROW", QString::number(stats.row)},
        {"FXROW", mainGrid() ? QString::number(mainGrid()->document().fixedRows()) : QString()},
        {"FCCODE", fcCode},
        {"FCVALUE", fcValue},
    };
    for (const auto& [known, value] : values) {
        if (name == QLatin1String(known))
            return value;
    }
    return {};
}

QString ReportWindow::GetPrintHeader() const
{
    return windowTitle() + "\r\nIndustry : " + industryName + "\r\nHouse : " + houseName;
}

PrintObjects ReportWindow::GetPrintObject(bool) const
{
    PrintObjects objects;
    if (const TProfGrid* grid = mainGrid())
        objects.items = {{&grid->document(), {}, grid->selection().bounds(), {}}};
    return objects;
}

void ReportWindow::closeEvent(QCloseEvent* event)
{
    event->setAccepted(canClose());
}

QString GetFormVariables(const ReportWindow* window, const QString& key)
{
    return window ? window->formVariable(key) : QString();
}
