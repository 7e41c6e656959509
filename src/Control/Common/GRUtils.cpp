#include "Control/Common/GRUtils.h"

#include "VO/SceneView.h"
#include "VOData/GroupNode.h"
#include "VOData/PrimAttr.h"
#include "ZOSrv/SceneDoc.h"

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

bool QVxGRUtils::CaptureViewFrame(VOxSceneView* view, Image& frame, int width, int height)
{
    const VOxGraphicsContext* context = view ? view->GetGraphicsContext() : nullptr;
    const TQuRef<VOxGroupNode> root = view ? view->GetDocument()->GetSceneRoot() : nullptr;
    if (!context || !root)
        return false;
    constexpr int kBlock = 16; // that encoders work in
    const auto cut = [](int size) { return size - size % kBlock; };
    const CSize size(cut(width == kSizeOfView ? context->GetWidth() : width),
                     cut(height == kSizeOfView ? context->GetHeight() : height));
    if (size.cx <= 0 || size.cy <= 0)
        return false;
    frame = view->SrvrItemDraw(size, context->GetCamera(), *root);
    return !frame.IsEmpty();
}
