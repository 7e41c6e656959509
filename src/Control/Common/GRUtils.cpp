#include "Control/Common/GRUtils.h"

#include "VOData/PrimAttr.h"

void QVxGRUtils::AddAttributesForPreviewBodyNode(const TQuRef<QIxBodyNode>& node)
{
    if (!node)
        return;
    constexpr VOxAttributePriority kOverAll = 256; // whatever the nodes above it say
    const auto selectability = MakeCounted<VOxSceneSelectabilityAttr>(false);
    selectability->SetPriority(kOverAll);
    node->PushAttribute(selectability);

    constexpr int kOverModel = 10;
    node->GetBodyDisplayList().PushAttribute(MakeCounted<VOxDepthPriorityPrimAttr>(kOverModel));
}
