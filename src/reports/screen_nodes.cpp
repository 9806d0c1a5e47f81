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

const ScreenNode* findNode(std::span<const ScreenNode> nodes, const ScreenRequest& request)
{
    for (const ScreenNode& node : nodes) {
        if (fits(node.module, request.module) && fits(node.parent, request.hParent) &&
            fits(node.node, request.hChild))
            return &node;
    }
    return nullptr;
}

ScreenResult runNode(const ScreenNode* node, ScreenRequest request, Desk& desk)
{
    if (!node)
        return ScreenResult::nothing();
    for (QString* text : {&request.module, &request.hParent, &request.hChild})
        *text = text->toUpper();
    if (*node->option)
        request.options.insert("kind", node->option);
    return desk.run(node->routine, request);
}

void addNodes(ScreenRegistry& registry, const QString& dispatcher, std::span<const ScreenNode> nodes)
{
    addNodes(registry, dispatcher, nodes, [nodes](const ScreenRequest& request, Desk& desk) {
        return runNode(findNode(nodes, request), request, desk);
    });
}

void addNodes(ScreenRegistry& registry, const QString& dispatcher, std::span<const ScreenNode> nodes,
              ScreenRegistry::Opener opener)
{
    registry.add(dispatcher, std::move(opener), [nodes](const ScreenRequest& request) {
        const ScreenNode* node = findNode(nodes, request);
        return QString(node ? node->routine : "");
    });
}
