/*
 * Gives selections in plane sketches their identity, drawing, extent and way back to the model.
 * Drawing and measuring start from the sketch node on top of the scene path and ask it for the
 * items of GetNode, or use all it shows when GetNode is the sketch itself. What the node shows is
 * in its own coordinates, and NetXform places it. Selections of geometry differ in that they ask
 * the geometry for its owner and its shape in space.
 */
#include "QvSrv/Selection/SketchSelection.h"

#include "QvSrv/Selection/Resources.h"
#include "QvSrv/Sketch/SketchUtil.h"
#include "VO/GraphicsContext.h"
#include "tqu/Database.h"

#include <algorithm>

constinit const VOxSelectionRecord WUxSketchSelection::kRecord{.type = 459, .name = MSG_QV_SKETCH};
constinit const VOxSelectionRecord WUxSketchGeomSelection::kRecord{.type = 456, .name = MSG_QV_SKETCH_GEOMETRY};
constinit const VOxSelectionRecord WUxSketchObjectSelection::kRecord{.type = 457, .name = MSG_QV_SKETCH, .rank = Face};
constinit const VOxSelectionRecord WUxSketchFragmentSelection::kRecord{.type = 455, .name = MSG_QV_SKETCH_GEOMETRY};

TQuRef<KYxPlanarSketch> WUxSketchSelection::GetOwningSketch() const
{
    // Without a selected node there is no owner, even though the selection still holds a sketch.
    return GetNode() ? GetSketch() : nullptr;
}

KYxSketchOccPath WUxSketchSelection::GetSketchOccPath() const
{
    return QVxSketchUtil::GetSketchOccPath(GetPath());
}

bool WUxSketchSelection::IsOnActiveSketch() const
{
    // The sketch that was given and the one that owns the selected thing are both asked, since
    // overrides of GetOwningSketch can find another one.
    if (!QVxSketchUtil::SketchIsNotActive(m_sketch) || !QVxSketchUtil::SketchIsNotActive(GetOwningSketch()))
        return true;
    // A sketch node anywhere on the path counts, not just the one on top.
    return std::ranges::any_of(GetPath(), [](const TQuRef<VOxSceneNode>& each) {
        const auto node = TQuRefCast<WUxSketchNode>(each);
        return node && !QVxSketchUtil::SketchIsNotActive(node->GetSketch());
    });
}

TQuRef<WUxSketchNode> WUxSketchSelection::GetSketchNode() const
{
    // Null when the path ends in another kind of node; Draw then shows nothing and BoundingBox
    // returns a default box.
    return TQuRefCast<WUxSketchNode>(GetPath().Top());
}

std::wstring WUxSketchSelection::GetNameInModel() const
{
    const TQuRef<KYxNode> node = GetNode();
    return node ? node->GetName() : std::wstring();
}

bool WUxSketchSelection::IsEqual(const SmartPtr<VOxSelection>& other) const
{
    const auto* selection = dynamic_cast<const WUxSketchSelection*>(other.get());
    // The node alone wouldn't do, because selections of different kinds can hold the same one.
    return selection && selection->GetSelectionType() == GetSelectionType() && selection->GetNode() == GetNode() &&
           QIxPartSelectionBase::IsEqual(other);
}

uint32_t WUxSketchSelection::HashKey() const
{
    // Setting the lowest bit merges neighbours: with serial 5, base hashes of 6 and 7 both give
    // 17. IsEqual has to tell such selections apart.
    return (QIxPartSelectionBase::HashKey() + static_cast<uint32_t>(GetNode().GetSerial() * 2)) | 1;
}

void WUxSketchSelection::Draw(VOxGraphicsContext* context, bool)
{
    const TQuRef<WUxSketchNode> node = GetSketchNode();
    if (!node)
        return;
    JOxDrawTarget* target = context->GetDrawTarget();
    // Matched by the Pop at the end, so a return added in between would leave the target pushed.
    target->Push(0, 0);
    target->SetModelingMatrix(NetXform());
    // A selected sketch is drawn from the whole display list, and a thing in it from its own
    // items.
    if (GetNode() == node->GetSketch())
        node->GetDisplayList()->Draw(context, context->GetPrimAttrCtx());
    else
        for (const TQuRef<VOxDisplayListItem>& item : node->GetItems(GetNode()))
            item->DrawInContext(context, context->GetPrimAttrCtx());
    target->Pop(0);
}

BBox WUxSketchSelection::BoundingBox() const
{
    const TQuRef<WUxSketchNode> node = GetSketchNode();
    if (!node)
        return {};
    // The same choice as in Draw, so that the box fits what is drawn. A change to one needs the
    // other.
    if (GetNode() == node->GetSketch())
        return node->BoundingBox(nullptr).TransformedBy(NetXform());
    BBox box;
    for (const TQuRef<VOxDisplayListItem>& item : node->GetItems(GetNode()))
        box.Extend(item->BoundingBox(nullptr));
    return box.TransformedBy(NetXform());
}

KUxPathedObject WUxSketchSelection::OnTarget() const
{
    const TQuRef<KYxNode> node = GetNode();
    // The path below takes its database from the node, so a selection without one has no target.
    if (!node)
        return {};
    KUxPath path(TQu::DatabaseOf(node));
    GetPath().ConvertTo(path);
    return {path, MakeCounted<KUxIDedObject>(node, 0)};
}

TQuRef<KYxPlanarSketch> WUxSketchGeomSelection::GetOwningSketch() const
{
    // Empty geometry, as selections of stored curves have it, leads to no sketch.
    return GetGeometry() ? GetGeometry()->GetPlanarSketch() : nullptr;
}

std::unique_ptr<PkGeEntity3d> WUxSketchGeomSelection::AllocPkGeRep() const
{
    // The caller owns the entity that is returned.
    return m_geometry.GetGeometry3d();
}
