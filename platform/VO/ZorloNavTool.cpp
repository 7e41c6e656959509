#include "VO/ZorloNavTool.h"

#include "VO/SceneView.h"

namespace {
std::vector<VOxZorloNavTool*>& AllTools()
{
    static std::vector<VOxZorloNavTool*> tools;
    return tools;
}
} // namespace

VOxZorloNavTool::VOxZorloNavTool(VOxSceneView& view) : m_view(view)
{
    AllTools().push_back(this);
}

VOxZorloNavTool::~VOxZorloNavTool()
{
    std::erase(AllTools(), this);
}

std::vector<VOxZorloNavTool*> VOxZorloNavTool::GetAllNavToolsForDoc(const ZOxSceneDoc* document)
{
    std::vector<VOxZorloNavTool*> tools = AllTools();
    if (document)
        std::erase_if(tools, [&](const auto* tool) { return tool->GetView().GetDocument() != document; });
    return tools;
}

void VOxZorloNavTool::SetSteeringWheelShown(bool show)
{
    if (std::exchange(m_showsSteeringWheel, show) != show)
        m_view.InvalidateView(ZOX_UPDATE_TRANSIENTS, false);
}

void VOxZorloNavTool::SetSteeringWheelShownAllViews(bool show)
{
    for (VOxZorloNavTool* tool : GetAllNavToolsForDoc())
        tool->SetSteeringWheelShown(show);
}
