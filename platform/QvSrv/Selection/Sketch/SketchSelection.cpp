/*
 * Answers for the sketch selections who holds the selected object, whether that sketch is being
 * edited and whether the object may be deleted. The derived classes supply GetNode() and may
 * override GetOwningSketch(), and the general checks build on both.
 */
#include "QvSrv/Selection/Sketch/SketchSelection.h"

#include "QvSrv/Selection/Resources.h"
#include "QvSrv/Sketch/SketchUtil.h"

#include <algorithm>

constinit const VOxSelectionRecord WUxSketchSelection::kRecord{.type = 459, .name = MSG_QV_SKETCH};
constinit const VOxSelectionRecord WUxSketchGeomSelection::kRecord{.type = 456, .name = MSG_QV_SKETCH_GEOMETRY};
constinit const VOxSelectionRecord WUxSketchObjectSelection::kRecord{.type = 457, .name = MSG_QV_SKETCH, .rank = Face};
constinit const VOxSelectionRecord WUxSketchFragmentSelection::kRecord{.type = 455, .name = MSG_QV_SKETCH_GEOMETRY};

TQuRef<KYxPlanarSketch> WUxSketchSelection::GetOwningSketch() const
{
    return GetNode() ? GetSketch() : nullptr;
}

KYxSketchOccPath WUxSketchSelection::GetSketchOccPath() const
{
    return QVxSketchUtil::GetSketchOccPath(GetPath());
}

bool WUxSketchSelection::IsOnActiveSketch() const
{
    if (!QVxSketchUtil::SketchIsNotActive(m_sketch) || !QVxSketchUtil::SketchIsNotActive(GetOwningSketch()))
        return true;
    // A sketch can be shown inside another one, so an active sketch higher up the path counts too.
    return std::ranges::any_of(GetPath(), [](const TQuRef<VOxSceneNode>& each) {
        const auto node = TQuRefCast<WUxSketchNode>(each);
        return node && !QVxSketchUtil::SketchIsNotActive(node->GetSketch());
    });
}

bool WUxSketchSelection::CanDelete() const
{
    // The holder decides, not the sketch of the path; the two can differ when the geometry belongs
    // to a block.
    const TQuRef<KYxPlanarSketch> holder = GetOwningSketch();
    return !QVxSketchUtil::SketchIsNotActive(holder) && holder->CanDelete(GetNode());
}

TQuRef<WUxSketchNode> WUxSketchSelection::GetSketchNode() const
{
    return TQuRefCast<WUxSketchNode>(GetPath().Top());
}

TQuRef<KYxPlanarSketch> WUxSketchGeomSelection::GetOwningSketch() const
{
    return GetGeometry() ? GetGeometry()->GetPlanarSketch() : nullptr;
}

std::unique_ptr<PkGeEntity3d> WUxSketchGeomSelection::AllocPkGeRep() const
{
    return m_geometry.GetGeometry3d();
}

bool WUxSketchObjectSelection::CanDelete() const
{
    // The rule is the reverse of that for the sketch's contents. WUxSketchSelection::CanDelete()
    // demands an active sketch, so it is passed over in favour of its base.
    return QVxSketchUtil::SketchIsNotActive(GetSketch()) && QVxSketchSelectionBase::CanDelete();
}
