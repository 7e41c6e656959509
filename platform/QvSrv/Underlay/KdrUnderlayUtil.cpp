/*
 * Answers questions about an item hit in an underlaid drawing by following the owners of display
 * lists upwards and their items downwards. FindList does the upward walk for the entity, the block
 * reference and the entity's number. FindConnectedKdrCurves climbs to the root of the drawing,
 * collects its curves and spreads from the entity's own curves over ends that meet. The remaining
 * functions ask a single list or item, or turn an item into geometry that the caller owns. No
 * state is kept between calls.
 */
#include "QvSrv/Underlay/KdrUnderlayUtil.h"

#include "VOData/DisplayListItems.h"

#include <cmath>

namespace {
// The first of the lists from the item itself up that is an entity, or the last that is a block reference.
TQuRef<VOxDisplayList> FindList(const TQuRef<VOxDisplayListItem>& item, bool isBlock)
{
    TQuRef<VOxDisplayList> found;
    for (TQuRef<VOxDisplayListItem> each = item; each; each = each->GetOwner())
        if (const auto list = TQuRefCast<QVxKdrDisplayList>(each); list && list->IsBlockReference() == isBlock) {
            // An entity is settled by the first match. For blocks the walk goes on to the root and
            // each match replaces the one before: for an item in block B, which stands in block A,
            // the result is A.
            if (!isBlock)
                return list;
            found = list;
        }
    return found;
}

// Goes depth first, so the curves come out in the order of the drawing. FindConnectedKdrCurves
// relies on that. Items that are neither lists nor curves are passed over.
void CollectCurves(const VOxDisplayList& list, std::vector<TQuRef<VOxDisplayListCurve>>& curves)
{
    for (const TQuRef<VOxDisplayListItem>& item : list)
        if (const auto inner = TQuRefCast<VOxDisplayList>(item))
            CollectCurves(*inner, curves);
        else if (const auto curve = TQuRefCast<VOxDisplayListCurve>(item))
            curves.push_back(curve);
}

using Place = std::tuple<int64_t, int64_t, int64_t>;

// Ends that meet may differ in their last digits.
std::vector<Place> GetPlaces(const PkGePoint3d& point)
{
    // Plain rounding would part two near points on either side of a boundary: 0.4 and 0.6 steps
    // give 0 and 1. With the offsets both give 0 and 1, so they share a place. Points up to half a
    // step apart in each coordinate share at least one of the eight places, and those more than
    // one and a half steps apart in any share none. The same place may occur several times in the
    // result.
    constexpr double kStep = 1e-6;
    std::vector<Place> places;
    for (const double dx : {-0.25, 0.25})
        for (const double dy : {-0.25, 0.25})
            for (const double dz : {-0.25, 0.25})
                places.emplace_back(std::llround(point.x / kStep + dx), std::llround(point.y / kStep + dy),
                                    std::llround(point.z / kStep + dz));
    return places;
}

bool IsClosed(const VOxDisplayListCurve& curve)
{
    // The curve must have at least one point.
    return curve.GetPoints().front().isEqualTo(curve.GetPoints().back());
}
} // namespace

bool QVxKdrUnderlayUtil::FindOwningGeomDisplayList(const TQuRef<VOxDisplayListItem>& item, TQuRef<VOxDisplayList>& list)
{
    list = FindList(item, false);
    return bool(list);
}

bool QVxKdrUnderlayUtil::FindTopBlkRefDisplayList(const TQuRef<VOxDisplayListItem>& item, TQuRef<VOxDisplayList>& list)
{
    list = FindList(item, true);
    return bool(list);
}

void QVxKdrUnderlayUtil::FindConnectedKdrCurves(const TQuRef<VOxDisplayList>& entity,
                                                std::vector<TQuRef<VOxDisplayListItem>>& curves)
{
    if (!entity)
        return;
    // The search covers the whole drawing, because connected curves may belong to other entities.
    TQuRef<VOxDisplayList> drawing = entity;
    while (drawing->GetOwner())
        drawing = drawing->GetOwner();
    std::vector<TQuRef<VOxDisplayListCurve>> all, reached;
    CollectCurves(*drawing, all);
    CollectCurves(*entity, reached);

    std::multimap<Place, TQuRef<VOxDisplayListCurve>> byEnd;
    // Closed curves aren't entered here, so the search can't step from another curve onto one.
    for (const TQuRef<VOxDisplayListCurve>& curve : all)
        if (!IsClosed(*curve))
            for (const PkGePoint3d& end : {curve->GetPoints().front(), curve->GetPoints().back()})
                for (const Place& place : GetPlaces(end))
                    byEnd.emplace(place, curve);
    // Holds what `reached` holds. It keeps a curve from being added again when several of its
    // places match, and so ends the search on a ring of curves.
    std::set<TQuRef<VOxDisplayListCurve>> known(reached.begin(), reached.end());
    // `reached` grows while it is walked, hence the index: push_back may invalidate iterators. If
    // A touches B and B touches C, a start at A visits A, B and C.
    for (size_t i = 0; i < reached.size(); ++i) {
        const std::vector<PkGePoint3d> points = reached[i]->GetPoints();
        for (const PkGePoint3d& end : {points.front(), points.back()})
            for (const Place& place : GetPlaces(end))
                for (auto [next, last] = byEnd.equal_range(place); next != last; ++next)
                    if (known.insert(next->second).second)
                        reached.push_back(next->second);
    }
    // A single open curve that met nothing gives no result. An entity with several curves of its
    // own passes, even if it touches no other.
    if (known.size() == 1 && !IsClosed(*reached.front()))
        return;
    // Going through `all` rather than `reached` makes the order independent of the entity from
    // which the search began. QVxPelmSelection::IsEqual compares items in their order, so this
    // matters there.
    for (const TQuRef<VOxDisplayListCurve>& curve : all)
        if (known.contains(curve))
            curves.push_back(curve);
}

bool QVxKdrUnderlayUtil::IsDisplayListClipped(const TQuRef<VOxDisplayList>& entity)
{
    const auto list = TQuRefCast<QVxKdrDisplayList>(entity);
    return list && list->IsClipped();
}

bool QVxKdrUnderlayUtil::IsItemCut(const TQuRef<VOxDisplayListItem>& item)
{
    const auto list = TQuRefCast<QVxKdrDisplayList>(item ? item->GetOwner() : nullptr);
    // Only the list that directly holds the item is asked, not those further out.
    return list && list->IsCut(*item);
}

uint32_t QVxKdrUnderlayUtil::GetKdrGeomDispItemIndexId(const TQuRef<VOxDisplayListItem>& item)
{
    const auto list = TQuRefCast<QVxKdrDisplayList>(FindList(item, false));
    return list ? list->GetNumber() : 0;
}

bool QVxKdrUnderlayUtil::GetDisplayListNetTransform(const TQuRef<VOxDisplayListItem>& item, PkGeMatrix3d& matrix)
{
    return item && item->GetNetXform(matrix);
}

std::unique_ptr<PkGeEntity3d>
QVxKdrUnderlayUtil::MakePkGeEntityFromDisplayListItem(const TQuRef<VOxDisplayListItem>& item)
{
    // Curves of other kinds end at null. The arcs are copied, so that a caller such as
    // AllocPkGeRep can transform the result without changing the drawing.
    if (const auto point = TQuRefCast<VOxDisplayListPoint>(item))
        return std::make_unique<PkGePosition3d>(point->GetPoint());
    if (const auto line = TQuRefCast<VOxDisplayListLine>(item))
        return std::make_unique<PkGeLineSeg3d>(line->GetStart(), line->GetEnd());
    if (const auto arc = TQuRefCast<VOxDisplayListArc>(item))
        return arc->GetArc().copy();
    if (const auto arc = TQuRefCast<VOxDisplayListEllipArc>(item))
        return arc->GetArc().copy();
    return nullptr;
}
