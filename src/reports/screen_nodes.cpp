#include "reports/screen_nodes.h"

#include "reports/desk.h"

namespace {

bool fits(const char* wanted, const QString& text)
{
    if (!*wanted)
        return true;
    for (const QLatin1StringView one : qTokenize(QLatin1StringView(wanted), u'|')) {
        if (one.endsWith('*') ? text.startsWith(one.chopped(1), Qt::CaseInsensitive)
                              : text.compare(one, Qt::CaseInsensitive) == 0)
            return true;
    }
    return false;
}

} // namespace

const ScreenNode* NodeTable::find(const ScreenRequest& request) const
{
    for (const ScreenNode& node : nodes) {
        if (fits(node.module, request.module) && fits(node.parent, request.hParent) &&
            fits(node.node, request.hChild))
            return &node;
    }
    return nullptr;
}

bool NodeTable::covers(const ScreenRequest& request) const
{
    return request.package == QLatin1StringView(package) && fits(folders, request.hParent);
}

ScreenResult runNode(const ScreenNode& node, ScreenRequest request, Desk& desk)
{
    if (*node.option)
        request.options.insert("kind", node.option);
    return desk.run(node.routine, request);
}

ScreenRequest inCapitals(ScreenRequest request)
{
    for (QString* text : {&request.module, &request.hParent, &request.hChild})
        *text = text->toUpper();
    return request;
}
