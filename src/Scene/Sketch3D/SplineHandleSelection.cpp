/*
 * Makes the handle of a spline selectable and lets the user drag one of its tips along the
 * handle's line. The selector creates a selection with a manipulator attached. The manipulator
 * reads the handle from the selection's path in MakePreview, and MovePreview then works out the
 * new segment and shows it with the resulting curve. The spline itself isn't changed on the way:
 * MakeRequest packs the last segment from m_moved into a request.
 */
#include "Scene/Sketch3D/SplineHandleSelection.h"

#include "KU/SelectionFilter.h"
#include "QvSrv/Drag/Dragger.h"
#include "QvSrv/Sketch/EditHandle3DRequest.h"
#include "Scene/Dimension/Resources.h"
#include "Scene/Edit/Resources.h"
#include "Scene/Selector/SelectorNodeUIEx.h"
#include "Scene/Sketch3D/Resources.h"
#include "VOData/DisplayListItems.h"
#include "VOData/DisplayListSelector.h"
#include "VOData/GraphicsContext.h"
#include "VOData/PrimAttr.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/Preferences/ColorScheme.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/Util.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/Util.h"

// Being constinit, the record is ready before any code runs at startup, so other static objects
// can read it. Members not named here take their defaults.
constinit const VOxSelectionRecord SplineHandleSelection::kRecord{
    .type = 471, .name = MSG_SPLINE_HANDLE, .word = L"spline handle"};

bool SplineHandleSelection::IsEqual(const SmartPtr<VOxSelection>& other) const
{
    return dynamic_cast<const SplineHandleSelection*>(other.get()) && VOxSelection::IsEqual(other);
}

void SplineHandleSelection::Draw(VOxGraphicsContext* context, bool)
{
    if (!m_list)
        return;
    constexpr int kPriority = 3; // over what the list says itself
    VOxPrimAttrCtx& attributes = *context->GetPrimAttrCtx();
    JOxDrawTarget* target = context->GetDrawTarget();
    target->Push(0, 0);
    target->SetModelingMatrix(NetXform());
    // The handle may be hidden by an attribute of its own, and this one outranks it so that the
    // highlight still shows. It has to be popped again, or whatever is drawn next would be forced
    // visible too.
    attributes.Push(MakeCounted<VOxVisibilityPrimAttr>(true, kPriority));
    m_list->Draw(context, &attributes);
    attributes.Pop();
    target->Pop(0);
}

BBox SplineHandleSelection::BoundingBox() const
{
    return m_list ? m_list->BoundingBox(nullptr).TransformedBy(NetXform()) : BBox();
}

static constexpr QVxNamedFilterItem::Texts kHandleTexts{MSG_SPLINE_HANDLES, {MSG_SPLINE_HANDLES}};

J4xSplineHandleFilter::J4xSplineHandleFilter() : QVxFilterItemFor(kHandleTexts, 0) {}

// --- Dragging --------------------------------------------------------------------------------------------------------

SplineHandleManipulator::SplineHandleManipulator(VOxSelection* selection) : QVxPreviewManipulator(selection) {}

// Defined here because the header only declares QVxAxialMoveDragger, and deleting it through the
// unique_ptr needs the full type.
SplineHandleManipulator::~SplineHandleManipulator() = default;

bool SplineHandleManipulator::MakePreview(VOxDisplayList&, const VOxGraphicsContext*)
{
    const auto node = TQuRefCast<SplineHandleNode>(GetSelection()->GetPath().Top());
    m_handle = node ? node->GetHandle() : nullptr;
    m_isStartTip = node && node->IsStartTip();
    // What an earlier drag left must go, or a click without a movement would send its old segment
    // as a request.
    m_dragger.reset();
    m_moved.reset();
    return m_handle && m_handle->GetOwnerSpline();
}

void SplineHandleManipulator::MovePreview(VOxDisplayList& preview, const PkGeLine3d& from, const PkGeLine3d& to)
{
    if (!m_handle || !m_handle->GetOwnerSpline())
        return;
    // The handle keeps its old place during the drag, so this is the same line at each step and
    // the dragger's transform applies to the original tip.
    const PkGeLineSeg3d line = m_handle->GetLine();
    if (!m_dragger) {
        constexpr double kIncrement = 0.001;
        m_dragger = std::make_unique<QVxAxialMoveDragger>(
            kIncrement, line.direction(), m_isStartTip ? line.startPoint() : line.endPoint(), PkGeMatrix3d::kIdentity);
    }
    if (!m_dragger->SnapDrag(from, to))
        return;
    const PkGePoint3d middle = m_handle->GetTangentPoint()->GetPoint();
    const PkGePoint3d tip = m_dragger->GetTransform() * (m_isStartTip ? line.startPoint() : line.endPoint());
    // The last good segment stays in m_moved and in the preview, so letting go here still yields a
    // handle with a length.
    if (tip.isEqualTo(middle)) // a handle without a length has no direction
        return;
    const PkGePoint3d opposite = middle + (middle - tip);
    // The segment runs from start tip to end tip, whichever is dragged. With the fit point at (0,
    // 0, 0) and the end tip pulled to (3, 0, 0), it goes from (-3, 0, 0) to (3, 0, 0), however
    // long the other side was before.
    m_moved = m_isStartTip ? PkGeLineSeg3d(tip, opposite) : PkGeLineSeg3d(opposite, tip);

    const PkGeSpline3d curve = m_handle->GetOwnerSpline()->GetSpline3(m_handle.get(), *m_moved);
    const ZOxColorScheme& colors = *KAxUtil::GetPreferences()->GetColorSchemePreferences()->GetCurrentScheme();
    constexpr int kPriority = 4; // over the colour of other previews
    constexpr double kDeviation = 0.001;
    preview.RemoveAll();
    for (VOxDisplayListItem* item :
         std::initializer_list<VOxDisplayListItem*>{new VOxDisplayListLine(m_moved->startPoint(), m_moved->endPoint()),
                                                    new VOxDisplayListPolyLine(curve.getSamplePoints(kDeviation))}) {
        // The list holds the item from here on, so the pointer stays good for the attributes
        // below.
        preview.Add(TQuRef<VOxDisplayListItem>(item));
        item->PushAttribute(MakeCounted<VOxColorMaterialPrimAttr>(colors.GetAddPreviewColor(), kPriority));
        item->PushAttribute(
            MakeCounted<VOxLineStylePrimAttr>(JOxLineStyle{.width = float(colors.GetThinLineWidth())}, kPriority));
    }
}

SmartPtr<ZOxChangeRequest> SplineHandleManipulator::MakeRequest() const
{
    // Without a step that moved the tip there is nothing to change, and the result is null.
    return m_moved && m_handle ? MakeCounted<QVxEditHandle3DRequest>(m_handle, *m_moved) : nullptr;
}

bool SplineHandleManipulator::StartDialog(VOxGraphicsContext*, PkGePoint3d*)
{
    const ZOxSceneDoc* document = KAxDocUtil::GetActiveServerDocument();
    if (!document || !document->UI()->PermittedCommand(1))
        return false;
    ZOxUtil::InvokeCommand(ID_EDIT_DIMENSION, nullptr, true);
    return true;
}

uint32_t SplineHandleManipulator::GetPromptCursor()
{
    return IDC_DRAG_SPLINE_HANDLE;
}

JAxStringResource SplineHandleManipulator::GetPromptText()
{
    return MSG_DRAG;
}

// --- Picking ---------------------------------------------------------------------------------------------------------

namespace {
class SplineHandleSelector : public VOxDisplayListSelector
{
public:
    bool OnSelectFilterTest(ZOxSelectionFilter* filter, VOxScenePath& path) override
    {
        // The filter gets a trial selection with the path but no list and a default point, so a
        // filter item must not count on either at this stage.
        return filter->Qualify(MakeCounted<SplineHandleSelection>(path, PkGePoint3d(), TQuRef<VOxDisplayList>()));
    }

    using VOxDisplayListSelector::OnSelection;
    bool OnSelection(SmartPtr<VOxSelection>* selection, VOxDisplayListItem* item, VOxScenePath& path,
                     ZOxSelectionFilter* filter, PkGePoint3d& point) override
    {
        const auto handle = MakeCounted<SplineHandleSelection>(path, point, item->GetOwner());
        // The manipulator gets a plain pointer to the selection that owns it; a counted one would
        // keep both alive for ever. It is attached before the filter is asked, so the filter sees
        // the finished selection.
        handle->SetManipulator(std::make_unique<SplineHandleManipulator>(handle.get()));
        *selection = nullptr;
        if (filter->Qualify(handle))
            *selection = handle;
        return bool(*selection);
    }
};

// Nothing refers to this object by name. It does its work by being constructed, so it has to stay.
const QVxSelectorNodeUIEx<SplineHandleNode, SplineHandleSelector> s_splineHandles;
} // namespace
