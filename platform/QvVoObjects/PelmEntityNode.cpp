/*
 * Turns the entities of an underlay generator into nested display lists, cut to the crop
 * rectangle. Update compares the generator's state with what was shown last and rebuilds
 * everything when either the entities or the crop differ. Add then makes one list per entity, and
 * the helpers fill it with whole or shortened items. The lists carry the entity's number and
 * record what the crop took away.
 */
#include "QvVoObjects/PelmEntityNode.h"

#include "VOData/DisplayListItems.h"
#include "VOData/PickVolume.h"

TQU_TRANSIENT_META_IMPL(QVxKdrDisplayList, VOxDisplayList)
TQU_TRANSIENT_META_IMPL(QVxPelmEntityNode, VOxDisplayListNode)

void QVxKdrDisplayList::AddCut(const TQuRef<VOxDisplayListItem>& item)
{
    Add(item);
    m_cut.push_back(item.get());
    m_isClipped = true;
}

QVxPelmEntityNode::QVxPelmEntityNode(EPelmNodeType type, const TQuRef<KYxKdrUnderlayGenerator>& generator)
    : m_type(type), m_generator(generator)
{
}

namespace {
// An upper bound is written as a lower bound along the opposite axis: x up to 10 becomes -x from
// -10 on. There are no planes for z, so height doesn't matter.
VOxFrustumContext MakeCrop(const PkGePoint3d& minimum, const PkGePoint3d& maximum)
{
    return VOxFrustumContext({{PkGeVector3d::kXAxis, minimum.x},
                              {-PkGeVector3d::kXAxis, -maximum.x},
                              {PkGeVector3d::kYAxis, minimum.y},
                              {-PkGeVector3d::kYAxis, -maximum.y}});
}

// The pieces of the chain that lie inside.
std::vector<std::vector<PkGePoint3d>> Clip(const std::vector<PkGePoint3d>& chain, const VOxFrustumContext& crop)
{
    std::vector<std::vector<PkGePoint3d>> pieces;
    // Segments are clipped one by one and joined while each starts where the last piece ended.
    // With x up to 10, the chain (0,0), (20,0), (20,5), (0,5) gives two pieces: (0,0) to (10,0)
    // and (10,5) to (0,5).
    for (size_t i = 1; i < chain.size(); ++i) {
        PkGePoint3d start = chain[i - 1], end = chain[i];
        // A segment that only touches the border shrinks to a point and is dropped.
        if (!crop.Clip(start, end) || start == end)
            continue;
        if (pieces.empty() || !(pieces.back().back() == start))
            pieces.push_back({start});
        pieces.back().push_back(end);
    }
    return pieces;
}

void AddSegment(QVxKdrDisplayList& list, const PkGePoint3d& start, const PkGePoint3d& end,
                const VOxFrustumContext& crop)
{
    PkGePoint3d first = start, last = end;
    if (!crop.Clip(first, last) || first == last) {
        list.SetClipped();
        return;
    }
    const TQuRef<VOxDisplayListItem> line(new VOxDisplayListLine(first, last));
    // Ends that are still the same show that the crop took nothing away; otherwise the line is
    // recorded as cut.
    first == start&& last == end ? list.Add(line) : list.AddCut(line);
}

void AddCircle(QVxKdrDisplayList& list, const PkGePoint3d& center, double radius, const VOxFrustumContext& crop)
{
    const TQuRef<VOxDisplayListCircle> circle(
        new VOxDisplayListCircle(PkGeCircArc3d(center, PkGeVector3d::kZAxis, radius)));
    const std::vector<PkGePoint3d> points = circle->GetPoints();
    // The circle stays a true circle only if all its points lie inside. Otherwise polylines along
    // those points take its place.
    if (std::ranges::all_of(points, [&](const PkGePoint3d& point) { return crop.Contains(point); })) {
        list.Add(circle);
        return;
    }
    // No list has taken the circle on this path, so it is deleted here.
    TQuRefDeleteTarget(circle);
    list.SetClipped();
    for (std::vector<PkGePoint3d>& piece : Clip(points, crop))
        list.AddCut(TQuRef<VOxDisplayListItem>(new VOxDisplayListPolyLine(std::move(piece))));
}
} // namespace

void QVxPelmEntityNode::Update()
{
    if (!m_generator)
        return;
    // Stays empty without a crop, so turning the crop on or off counts as a change just as moving
    // it does.
    std::optional<std::pair<PkGePoint3d, PkGePoint3d>> crop;
    if (m_generator->IsCropped())
        crop = {m_generator->GetCropMinimum(), m_generator->GetCropMaximum()};
    if (m_generator->GetEntities() == m_shown && crop == m_shownCrop)
        return;
    m_shown = m_generator->GetEntities();
    m_shownCrop = crop;
    ClearDisplayList();
    const VOxFrustumContext inside = crop ? MakeCrop(crop->first, crop->second) : VOxFrustumContext();
    std::map<uint32_t, TQuRef<VOxDisplayList>> blocks;
    uint32_t number = 0;
    for (const KYxKdrEntity& entity : m_shown) {
        // Counts every entity, even one without points, so that the number matches its position in
        // the drawing.
        ++number;
        TQuRef<VOxDisplayList> parent = GetDisplayList();
        if (entity.block) {
            // The first entity of a block makes the reference and lends it its number. If entities
            // 2 and 3 share a block, the reference gets number 2 and holds lists 2 and 3.
            TQuRef<VOxDisplayList>& block = blocks[entity.block];
            if (!block) {
                block = TQuRef<VOxDisplayList>(new QVxKdrDisplayList(QVxKdrDisplayList::kBlockReference, number));
                parent->Add(block, number);
            }
            parent = block;
        }
        Add(entity, *parent, number, inside);
    }
}

void QVxPelmEntityNode::Add(const KYxKdrEntity& entity, VOxDisplayList& parent, uint32_t number,
                            const VOxFrustumContext& crop)
{
    if (entity.points.empty())
        return;
    const TQuRef<QVxKdrDisplayList> list(new QVxKdrDisplayList(entity.kind, number));
    switch (entity.kind) {
    case KYxKdrEntity::Point:
        if (crop.Contains(entity.points.front()))
            list->Add(TQuRef<VOxDisplayListItem>(new VOxDisplayListPoint(entity.points.front())));
        break;
    case KYxKdrEntity::Circle:
        AddCircle(*list, entity.points.front(), entity.radius, crop);
        break;
    case KYxKdrEntity::Line:
    case KYxKdrEntity::Polyline:
        // Each segment becomes an item of its own, so the crop can shorten one and leave its
        // neighbours whole.
        for (size_t i = 1; i < entity.points.size(); ++i)
            AddSegment(*list, entity.points[i - 1], entity.points[i], crop);
        break;
    }
    parent.Add(list, number);
}
