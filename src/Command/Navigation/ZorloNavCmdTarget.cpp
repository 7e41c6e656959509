/*
 * Equips a view's navigation tool on first use with an observer that draws it and a selector that
 * finds points. A tool that already has an observer is left as it is, so repeated calls are
 * harmless.
 */
#include "Command/Navigation/ZorloNavCmdTarget.h"

#include "Command/Navigation/ZorloNavCmdSelector.h"
#include "Command/Navigation/ZorloNavDisplayObserver.h"
#include "VO/SceneView.h"
#include "VO/ZorloNavTool.h"

namespace {
QVxZorloNavCmdSelector& GetSelector()
{
    // One selector serves all tools; its filters are built once, on the first call.
    static QVxZorloNavCmdSelector selector = [] {
        QVxZorloNavCmdSelector made;
        made.InitFilters();
        return made;
    }();
    return selector;
}
} // namespace

void QVxZorloNavCmdTarget::OnActivate(VOxSceneView* view)
{
    VOxZorloNavTool* tool = view ? view->GetZorloNavTool() : nullptr;
    if (!tool || tool->ZorloNavDisplayObserver())
        return;
    auto observer = std::make_unique<QVxZorloNavDisplayObserver>(view);
    // The view gets the raw pointer before ownership moves to the tool.
    view->AddTransientObserver(observer.get());
    tool->SetZorloNavDisplayObserver(std::move(observer));
    tool->SetSelector(&GetSelector());
}
