#include "platform/windows/screen_fit.h"

#include <QDialog>
#include <QEvent>
#include <QMessageBox>
#include <QScreen>
#include <QScrollArea>
#include <QTabWidget>
#include <QVBoxLayout>

namespace {

// Without the frame that the desktop puts around it, which nobody knows before.
QSize roomFor(const QDialog& dialog)
{
    const QWidget* owner = dialog.parentWidget() ? dialog.parentWidget()->window() : nullptr;
    const QScreen* screen = owner ? owner->screen() : dialog.screen();
    constexpr QSize frame(16, 48);
    return screen->availableGeometry().size() - frame;
}

bool fits(const QSize& size, const QSize& room)
{
    return size.boundedTo(room) == size;
}

void addScrollBars(QWidget& window)
{
    QLayout* all = window.layout();
    auto* pages = all->count() == 1 ? qobject_cast<QTabWidget*>(all->itemAt(0)->widget()) : nullptr;
    for (int i = 0; pages && i < pages->count(); ++i) {
        if (pages->widget(i)->layout())
            addScrollBars(*pages->widget(i)); // each has buttons of its own
    }
    if (pages)
        return pages->updateGeometry();

    auto* lines = qobject_cast<QVBoxLayout*>(all);
    QLayoutItem* last = lines && lines->count() > 1 ? lines->takeAt(lines->count() - 1) : nullptr;
    auto* contents = new QWidget(&window); // so that the Tab key goes on as before
    const QMargins margins = all->contentsMargins();
    const int spacing = all->spacing();
    contents->setLayout(all);
    all->setContentsMargins(0, 0, 0, 0);
    auto* area = new QScrollArea(&window);
    area->setFrameShape(QFrame::NoFrame);
    area->setWidgetResizable(true);
    area->setWidget(contents);

    auto* parts = new QVBoxLayout(&window);
    parts->setContentsMargins(margins);
    parts->setSpacing(spacing);
    parts->addWidget(area, 1);
    if (last && last->layout()) {
        last->layout()->setParent(nullptr);
        parts->addLayout(last->layout());
    } else if (last) {
        parts->addItem(last);
    }
}

} // namespace

bool ScreenFit::eventFilter(QObject* watched, QEvent* event)
{
    auto* dialog = qobject_cast<QDialog*>(watched);
    const bool shows = event->type() == QEvent::Show && !event->spontaneous();
    const bool grows = event->type() == QEvent::LayoutRequest && dialog && dialog->isVisible();
    // Qt breaks the lines of its messages by itself.
    if ((!shows && !grows) || !dialog || !dialog->layout() || qobject_cast<QMessageBox*>(dialog))
        return false;
    const QSize room = roomFor(*dialog);
    const bool isTooLarge = !fits(dialog->layout()->totalMinimumSize(), room);
    if (isTooLarge) {
        addScrollBars(*dialog);
        dialog->layout()->invalidate();
        dialog->layout()->activate(); // which lets it become smaller
    }
    if ((isTooLarge || shows) && !fits(dialog->size(), room) && !dialog->isMaximized())
        dialog->resize(dialog->size().boundedTo(room));
    return false;
}
