#include "platform/chart/chart_ink.h"

namespace {

QColor mixed(const QColor& a, const QColor& b, double share)
{
    const auto part = [&](int x, int y) { return int(x + (y - x) * share); };
    return {part(a.red(), b.red()), part(a.green(), b.green()), part(a.blue(), b.blue())};
}

} // namespace

ChartInk::ChartInk(const QColor& background, const QSize& chartSize) : ground(background)
{
    const bool dark = qGray(background.rgb()) < 128;
    text = dark ? QColor("#eef2f5") : QColor("#26313b");
    quiet = mixed(background, text, 0.68);
    axisTitle = dark ? QColor("#9cc3e6") : QColor("#2a5783");
    axis = mixed(background, text, 0.4);
    grid = mixed(background, text, 0.1);

    const bool small = chartSize.height() < 150 || chartSize.width() < 260;
    font.setPixelSize(small ? 9 : 11);
    axisTitleFont = font;
    axisTitleFont.setBold(true);
    titleFont = font;
    titleFont.setPixelSize(small ? 11 : 15);
    titleFont.setWeight(QFont::DemiBold);
}
