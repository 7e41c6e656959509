/*
 * Shows a draggable handle in a spline's sketch when one of its tips is selected. OnAdd goes from
 * the selected point to the handle and its sketch, checks that the handle may be moved, and hangs
 * m_handle under the sketch's node. The same handle node is used again for later tips, and
 * m_sketch remembers its present parent so that Hide can take it out. Whenever m_sketch is set,
 * m_handle exists as well.
 */
#include "Scene/Sketch3D/Spline3Observer.h"

#include "KU/SelectionSet.h"
#include "QvSrv/Selection/Sketch/Sketch3dSelection.h"
#include "VOData/DataUtil.h"
#include "VOData/PrimAttr.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "tqu/Database.h"

#include <algorithm>

namespace {
TQuRef<KYxHandle3> FindHandle(const SmartPtr<ZOxSelection>& selection)
{
    const auto* tip = dynamic_cast<const J4xPointSelection*>(selection.get());
    TQuRef<KYxHandle3> handle;
    if (tip && tip->GetPoint())
        tip->GetPoint()->IsSplineHandleTip(&handle);
    return handle;
}

// A dimension that drives the length, from tip to tip, holds the handle.
bool IsFree(const KYxHandle3& handle, const KYxSketch3d& sketch)
{
    const auto isHeldBy = [&](const TQuRef<KYxConstraint3>& each) {
        return !TQuRefCast<KYxDistanceDimension3>(each)->IsReference() &&
               std::ranges::count(each->GetGeometries(), TQuRef<KYxGeometry3>(handle.GetEndPoint()));
    };
    // Only a dimension that touches both tips counts. One from the start tip to some other point
    // leaves the handle free, and so does a reference dimension, which merely measures.
    return std::ranges::none_of(sketch.GetConstraints(KYxDistanceDimension3::_GetMeta(), *handle.GetStartPoint()),
                                isHeldBy);
}
} // namespace

J4xSpline3Observer::~J4xSpline3Observer()
{
    Hide();
}

void J4xSpline3Observer::OnAdd(SmartPtr<ZOxSelectionSet> selections)
{
    if (!selections->IsEmpty())
        OnAdd(selections->GetFirst());
}

void J4xSpline3Observer::OnAdd(SmartPtr<ZOxSelection> selection)
{
    const ZOxSceneDoc* document = KAxDocUtil::GetActiveDocument();
    // The handle appears only while the static command is the active one, so it doesn't get in the
    // way of another command.
    if (!document || !document->UI()->GetStaticCommand() ||
        document->UI()->GetActiveCommand() != document->UI()->GetStaticCommand())
        return;
    const TQuRef<KYxHandle3> handle = FindHandle(selection);
    const TQuRef<KYxSketch3d> sketch = handle ? handle->GetSketch3d() : nullptr;
    const auto node = VOxDataUtil::GetSceneTagMap().GetScene<J4xSketch3dNode>(sketch);
    if (!node || !IsFree(*handle, *sketch))
        return;
    if (const TQuRef<VOxDisplayListItem> item = node->LookUp(handle))
        if (const auto visibility = item->FindAttribute(VOxPrimitiveAttr::Visibility);
            visibility && !static_cast<const VOxVisibilityPrimAttr&>(*visibility).IsVisible())
            return;
    // The node may still hang under another sketch, so it is taken out there before m_sketch
    // changes.
    Hide();
    if (!m_handle)
        m_handle = TQuOwned<SplineHandleNode>(TQuNew<SplineHandleNode>(*node->GetSegment()));
    m_handle->SetHandle(handle,
                        dynamic_cast<const J4xPointSelection&>(*selection).GetPoint() == handle->GetStartPoint());
    m_sketch = node;
    m_sketch->AddChild(m_handle);
    KAxDocUtil::UpdateViews();
}

void J4xSpline3Observer::OnRemove(SmartPtr<ZOxSelectionSet> selections)
{
    if (selections->IsEmpty() || !m_sketch)
        return;
    // Deselecting the handle itself gives no tip here, so that does hide it.
    if (const TQuRef<KYxHandle3> handle = FindHandle(selections->GetFirst()); handle && handle == m_handle->GetHandle())
        return; // the user may just have taken hold of the handle itself
    Hide();
}

void J4xSpline3Observer::Hide()
{
    if (m_sketch && m_handle)
        m_sketch->RemoveChild(m_handle);
    m_sketch = nullptr;
}
