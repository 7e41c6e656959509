/*
 * Implements the selections of what an underlaid drawing shows: entities, points, curves,
 * segments, blocks and loops. Each holds the node, the items it covers and the item that was hit;
 * the common base draws, measures and compares the covered items, while the name comes from the
 * hit one. Selections of entities and their pieces cover one item and can give its geometry, from
 * which the selection of a line's point takes its position. Loops cover several curves. Items lie
 * in the frame of the drawing's node, and NetXform() carries them from there into the scene.
 */
#include "QvSrv/Underlay/PelmEntitySelection.h"

#include "QvSrv/Underlay/KdrUnderlayUtil.h"
#include "QvSrv/Underlay/Resources.h"
#include "VOData/GraphicsContext.h"

// With constinit the compiler rejects a record that would need code to run at start-up, so other
// static objects can read these in any order of initialisation.
constinit const VOxSelectionRecord QVxPelmEntityNodeSelectionBase::kRecord{.type = 508};
constinit const VOxSelectionRecord QVxPelmEntityNodeSelection::kRecord{
    .type = 516, .name = MSG_QV_UNDERLAY_ENTITY, .word = L"drawing entity", .rank = Curve};
constinit const VOxSelectionRecord QVxPelmPointSelection::kRecord{
    .type = 522, .name = MSG_QV_UNDERLAY_POINT, .word = L"drawing point", .rank = Point};
constinit const VOxSelectionRecord QVxPelmCurveSelection::kRecord{
    .type = 512, .name = MSG_QV_UNDERLAY_CURVE, .word = L"drawing curve", .rank = Curve};
constinit const VOxSelectionRecord QVxPelmLinePointSelection::kRecord{
    .type = 520, .name = MSG_QV_UNDERLAY_LINE_POINT, .word = L"point of a drawing's line", .rank = Point};
constinit const VOxSelectionRecord QVxPelmLoopSelection::kRecord{
    .type = 521, .name = MSG_QV_UNDERLAY_LOOP, .word = L"drawing loop", .rank = Curve};
constinit const VOxSelectionRecord QVxPelmComplexEntitySegmentSelection::kRecord{
    .type = 510, .name = MSG_QV_UNDERLAY_SEGMENT, .word = L"drawing segment", .rank = Curve};
constinit const VOxSelectionRecord QVxPelmBlockRefSelection::kRecord{
    .type = 509, .name = MSG_QV_UNDERLAY_BLOCK, .word = L"drawing block", .rank = Curve};

// --- What all of them know -------------------------------------------------------------------------------------------

QVxPelmSelection::QVxPelmSelection(const TQuRef<QVxPelmEntityNode>& node, std::vector<TQuRef<VOxDisplayListItem>> items,
                                   const TQuRef<VOxDisplayListItem>& hitItem, const VOxScenePath& path,
                                   const PkGePoint3d& point)
    : QIxPartSelectionBase(path, point), m_node(node), m_items(std::move(items)), m_hitItem(hitItem)
{
}

bool QVxPelmSelection::IsHealthy() const
{
    // A selection without items passes here as long as it has its node, since all_of holds for an
    // empty list.
    return m_node && std::ranges::all_of(m_items, [](const auto& item) { return bool(item); });
}

bool QVxPelmSelection::IsEqual(const SmartPtr<VOxSelection>& other) const
{
    // The comparison of types comes first, because the cast after it depends on it; it also keeps
    // a curve and a segment apart that cover the same item. The hit item isn't compared: a loop
    // whose curves come in drawing order has the same items whichever curve was hit.
    return other && typeid(*this) == typeid(*other) &&
           m_items == static_cast<const QVxPelmSelection&>(*other).m_items && QIxPartSelectionBase::IsEqual(other);
}

std::wstring QVxPelmSelection::GetNameInModel() const
{
    const TQuRef<KYxKdrUnderlayGenerator> generator = GetGenerator();
    // A generator named "Plan" and the entity 17 give "Plan:17". An item outside any entity has
    // the number 0, and without a generator the name is empty.
    const uint32_t number = QVxKdrUnderlayUtil::GetKdrGeomDispItemIndexId(m_hitItem);
    return generator ? generator->GetName() + L":" + std::to_wstring(number) : std::wstring();
}

namespace {
void DrawItems(VOxGraphicsContext& context, const PkGeMatrix3d& place,
               const std::vector<TQuRef<VOxDisplayListItem>>& items)
{
    JOxDrawTarget* target = context.GetDrawTarget();
    for (const TQuRef<VOxDisplayListItem>& item : items)
        if (item) {
            // Push and Pop enclose each item, so that its matrix doesn't carry over to the next
            // one.
            target->Push(0, 0);
            target->SetModelingMatrix(item->GetXformInView(context, place));
            item->DrawInContext(&context, context.GetPrimAttrCtx());
            target->Pop(0);
        }
}

void CollectWholeItems(const TQuRef<VOxDisplayListItem>& item, std::vector<TQuRef<VOxDisplayListItem>>& whole)
{
    // Lists are opened and not tested themselves, so one cut piece of an entity drops out while
    // its whole neighbours stay.
    if (const auto list = TQuRefCast<VOxDisplayList>(item)) {
        for (const TQuRef<VOxDisplayListItem>& each : *list)
            CollectWholeItems(each, whole);
    } else if (item && !QVxKdrUnderlayUtil::IsItemCut(item))
        whole.push_back(item);
}
} // namespace

void QVxPelmSelection::Draw(VOxGraphicsContext* context, bool)
{
    DrawItems(*context, NetXform(), m_items);
}

BBox QVxPelmSelection::BoundingBox() const
{
    BBox box;
    for (const TQuRef<VOxDisplayListItem>& item : m_items)
        if (item)
            box.Extend(item->BoundingBoxInWorld(nullptr));
    // The boxes are joined in the frame of the drawing, and the path's transform is applied once
    // to the result.
    return box.TransformedBy(NetXform());
}

// --- Entities and their pieces ---------------------------------------------------------------------------------------

QVxPelmEntityNodeSelectionBase::QVxPelmEntityNodeSelectionBase(const TQuRef<QVxPelmEntityNode>& node,
                                                               const TQuRef<VOxDisplayListItem>& item,
                                                               const TQuRef<VOxDisplayListItem>& hitItem,
                                                               const VOxScenePath& path, const PkGePoint3d& point)
    : QVxPelmSelection(node, {item}, hitItem, path, point)
{
}

TQuRef<VOxDisplayListItem> QVxPelmEntityNodeSelectionBase::GetLeafDisplayListItem(TQuRef<VOxDisplayListItem> item)
{
    // Takes the first item at each level and ignores the others, unlike AllocPkGeRep, which gives
    // up when a list has several.
    while (const auto list = TQuRefCast<VOxDisplayList>(item))
        item = list->GetItemAt(0);
    return item;
}

std::unique_ptr<PkGeEntity3d> QVxPelmEntityNodeSelectionBase::AllocPkGeRep() const
{
    // What has several pieces is no single curve.
    TQuRef<VOxDisplayListItem> item = GetItem();
    // Null ends the loop and then yields no geometry. An entity whose list holds one line gives
    // that line; one with three segments gives nothing.
    while (const auto list = TQuRefCast<VOxDisplayList>(item))
        item = list->GetCount() == 1 ? list->GetItemAt(0) : nullptr;
    std::unique_ptr<PkGeEntity3d> geometry = QVxKdrUnderlayUtil::MakePkGeEntityFromDisplayListItem(item);
    PkGeMatrix3d toNode;
    if (!geometry)
        return nullptr;
    // The item can't be null here, because geometry was made from it.
    item->GetNetXform(toNode);
    // Read from the right: from the item to the node, from there to the scene, and back into the
    // frame of GetOccNetXForm(). The geometry is a copy, so the drawing stays as it is.
    geometry->transformBy(GetOccNetXForm().inverse() * NetXform() * toNode);
    return geometry;
}

void QVxPelmEntityNodeSelectionBase::Draw(VOxGraphicsContext* context, bool isPreview)
{
    if (!m_hidesCutItems) {
        QVxPelmSelection::Draw(context, isPreview);
        return;
    }
    std::vector<TQuRef<VOxDisplayListItem>> whole;
    // With the flag set, items that a crop has shortened are left out of the highlight. They are
    // gathered anew at each draw, and m_items keeps them.
    CollectWholeItems(GetItem(), whole);
    DrawItems(*context, NetXform(), whole);
}

QVxPelmLinePointSelection::QVxPelmLinePointSelection(const TQuRef<QVxPelmEntityNode>& node,
                                                     const TQuRef<VOxDisplayListItem>& line,
                                                     const TQuRef<VOxDisplayListItem>& hitItem,
                                                     const VOxScenePath& path, EType type, const PkGePoint3d& point)
    : QVxPelmCurveSelection(node, line, hitItem, path, point), m_type(type)
{
}

bool QVxPelmLinePointSelection::IsEqual(const SmartPtr<VOxSelection>& other) const
{
    // The base has to be asked first: it makes sure that the other has the same type, on which the
    // cast depends. The start and the end of one line cover the same item, so only m_type tells
    // them apart.
    return QVxPelmCurveSelection::IsEqual(other) &&
           static_cast<const QVxPelmLinePointSelection&>(*other).m_type == m_type;
}

std::unique_ptr<PkGeEntity3d> QVxPelmLinePointSelection::AllocPkGeRep() const
{
    const std::unique_ptr<PkGeEntity3d> geometry = QVxPelmCurveSelection::AllocPkGeRep();
    // Arcs and missing geometry both end as null here. The line has already been transformed by
    // the base, so the point needs no transform of its own.
    const auto* line = dynamic_cast<const PkGeLineSeg3d*>(geometry.get());
    if (!line)
        return nullptr;
    return std::make_unique<PkGePosition3d>(m_type == Start    ? line->startPoint()
                                            : m_type == Middle ? line->midPoint()
                                                               : line->endPoint());
}

// --- Loops -----------------------------------------------------------------------------------------------------------

QVxPelmLoopSelection::QVxPelmLoopSelection(const TQuRef<QVxPelmEntityNode>& node,
                                           std::vector<TQuRef<VOxDisplayListItem>> curves,
                                           const TQuRef<VOxDisplayListItem>& hitItem, const VOxScenePath& path,
                                           const PkGePoint3d& point)
    : QVxPelmSelection(node, std::move(curves), hitItem, path, point)
{
}
