#include "Command/Measure/MeasureDisplayListNode.h"

#include "Command/Measure/MeasureDlgState.h"
#include "VO/GraphicsContext.h"
#include "VOData/DisplayListItems.h"
#include "VOData/DisplayListSolids.h"
#include "VOData/DisplayListText.h"
#include "VOData/PrimAttr.h"
#include "VOData/RenderContext.h"
#include "ZOSrv/Preferences.h"
#include "ZOSrv/Util.h"
#include "ZOUI/Command.h"

TQU_TRANSIENT_META_IMPL(QVxMeasureDisplayListNode, VOxDisplayListNode)

// --- The shapes ------------------------------------------------------------------------------------------------------

namespace {
void AddMeasureArrow(VOxDisplayList& list, const PkGePoint3d& tip, const PkGeVector3d& direction)
{
    constexpr double kLength = 10, kRadius = 4; // pixels
    const TQuRef<VOxDisplayListCone> arrow(new VOxDisplayListCone(tip, -direction, 0, kLength, kRadius));
    arrow->PushAttribute(MakeCounted<VOxNonScalablePrimAttr>(1.0, tip, 1.0));
    list.Add(arrow);
}
} // namespace

QVxMeasureDisplayListNode::QVxMeasureDisplayListNode()
{
    constexpr int kPriority = 100; // in front of the model
    const ZOxColorScheme& scheme = *KAxUtil::GetPreferences()->GetColorSchemePreferences()->GetCurrentScheme();
    const TQuRef<VOxDisplayList> list = GetDisplayList();
    list->PushAttribute(MakeCounted<VOxColorMaterialPrimAttr>(scheme.GetMeasureColor()));
    list->PushAttribute(MakeCounted<VOxDepthRangePrimAttr>(0.0, 0.1, kPriority));
    list->PushAttribute(MakeCounted<VOxLineStylePrimAttr>(JOxLineStyle{JOxLineStyle::kSolid, 2}));
}

void QVxMeasureDisplayListNode::AddDimension(const PkGePoint3d& first, const PkGePoint3d& second,
                                             const std::wstring& label)
{
    const TQuRef<VOxDisplayList> list = GetDisplayList();
    const PkGeVector3d direction = (second - first).normal();
    list->Add(TQuRef<VOxDisplayListItem>(new VOxDisplayListLine(first, second)));
    AddMeasureArrow(*list, first, -direction);
    AddMeasureArrow(*list, second, direction);
    list->Add(TQuRef<VOxDisplayListItem>(new VOxDisplayListText(label, first + (second - first) / 2)));
}

// --- Drawing them ----------------------------------------------------------------------------------------------------

void QVxMeasureRenderObserver::OnRenderScene(VOxGraphicsContext& context)
{
    if (m_root)
        VOxRenderContext(&context).RenderNode(*m_root);
}

void QVxMeasureRenderObserver::OnViewDestroy()
{
    m_owner.OnViewDestroyed();
    // Nobody can see what is measured any more. When the document closes too, the command is gone by then.
    JAxAsyncProvider::StartAsyncWorker(
        [owner = &m_owner] {
            if (owner->IsActive())
                owner->GetCommand()->GetEventContext()->Finish(yux::kCancel);
        },
        {&m_owner});
}
