#include "Scene/Special/EmblemSelector.h"

#include "VOData/NodeExtension.h"

bool ZExEmblemSelector::OnSelection(SmartPtr<VOxSelection>* selection, VOxDisplayListItem* item, VOxScenePath& path,
                                    ZOxSelectionFilter* filter, PkGePoint3d& point)
{
    *selection = nullptr;
    if (auto* hotPoint = dynamic_cast<ZExDisplayListHotPoint*>(item))
        *selection = OnHotPointSelection(*hotPoint, path, filter, point);
    else if (auto* line = dynamic_cast<VOxDisplayListLine*>(item))
        *selection = OnLineSelection(*line, path, filter, point);
    else if (auto* circle = dynamic_cast<VOxDisplayListCircle*>(item)) // which is an arc too
        *selection = OnCurveSelection(*circle, path, filter, point);
    else if (auto* arc = dynamic_cast<VOxDisplayListArc*>(item))
        *selection = OnCurveSelection(*arc, path, filter, point);
    else if (auto* text = dynamic_cast<VOxDisplayListText*>(item))
        *selection = OnTextSelection(*text, path, filter, point);
    else if (auto* polyLine = dynamic_cast<VOxDisplayListPolyLine*>(item))
        *selection = OnCurveSelection(*polyLine, path, filter, point);
    else if (auto* mesh = dynamic_cast<VOxDisplayListMesh*>(item))
        *selection = OnMeshSelection(*mesh, path, filter, point);
    return *selection != nullptr;
}

namespace {
class ZExEmblemNodeUIEx : public VOxNodeExtension
{
public:
    ZExEmblemNodeUIEx() : VOxNodeExtension(ZExEmblemNode::_GetMeta()) {}

    void SetSelector(VOxDisplayListNode& node) override
    {
        auto& emblem = static_cast<ZExEmblemNode&>(node);
        if (!node.GetSelector())
            node.SetSelector(std::make_unique<ZExEmblemSelector>(&emblem, emblem.GetEmblem()));
    }
};

// Tables can't be picked, whatever is done for other nodes.
class ZExTableNodeUIEx : public VOxNodeExtension
{
public:
    ZExTableNodeUIEx() : VOxNodeExtension(ZExTableNode::_GetMeta()) {}
};

const ZExEmblemNodeUIEx s_emblems;
const ZExTableNodeUIEx s_tables;
} // namespace
