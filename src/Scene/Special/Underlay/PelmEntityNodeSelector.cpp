/*
 * Turns a hit on an underlaid drawing into selections. OnSelectFilterTest decides beforehand
 * whether the node is worth searching. For a hit, the overload with a display list context makes a
 * piece, which is a point, a curve or a snap point of a line, and hands it back to the caller. It
 * also calls the other overload for the whole, such as a block, a loop or an entity, and adds that
 * to the scene's selections itself. What either one makes must still pass the filter's Qualify.
 */
#include "Scene/Special/Underlay/PelmEntityNodeSelector.h"

#include "KU/SelectionFilter.h"
#include "QvSrv/Underlay/KdrUnderlayUtil.h"
#include "QvSrv/Underlay/PelmEntitySelection.h"
#include "VOData/DLSelectionContext.h"
#include "VOData/DisplayListItems.h"

bool QVxPelmEntityNodeSelector::OnSelectFilterTest(ZOxSelectionFilter* filter, VOxScenePath& path)
{
    if (!filter->PreQualify(path))
        return false;
    if (filter->PreQualify(typeid(QVxPelmCurveSelection)) || filter->PreQualify(typeid(QVxPelmPointSelection)) ||
        filter->PreQualify(typeid(QVxPelmEntityNodeSelection)) ||
        filter->PreQualify(typeid(QVxPelmBlockRefSelection)) || filter->PreQualify(typeid(QVxPelmLoopSelection)) ||
        filter->PreQualify(typeid(QVxPelmComplexEntitySegmentSelection)))
        return true;
    // No type was accepted outright, so the filter is shown a trial selection made from the node's
    // first item. Its point is a mere placeholder. Without a node or a first item the answer is
    // no.
    const TQuRef<VOxDisplayListItem> first = m_node ? m_node->GetDisplayList()->GetItemAt(0) : nullptr;
    return first && filter->Qualify(MakeCounted<QVxPelmEntityNodeSelection>(m_node, first, first, path, PkGePoint3d()));
}

bool QVxPelmEntityNodeSelector::OnSelection(SmartPtr<VOxSelection>* selection, VOxDisplayListItem* item,
                                            VOxScenePath& path, ZOxSelectionFilter* filter, PkGePoint3d& point)
{
    // The caller's point itself is moved from the item's coordinates to the node's. Whoever still
    // needs the original has to pass a copy.
    if (PkGeMatrix3d toNode; item->GetNetXform(toNode))
        point.transformBy(toNode);
    *selection = MakeWhole(TQuRef<VOxDisplayListItem>(item), path, *filter, point);
    if (*selection && !filter->Qualify(*selection))
        *selection = nullptr;
    return bool(*selection);
}

SmartPtr<VOxSelection> QVxPelmEntityNodeSelector::MakeWhole(const TQuRef<VOxDisplayListItem>& item,
                                                            const VOxScenePath& path, const ZOxSelectionFilter& filter,
                                                            const PkGePoint3d& point) const
{
    TQuRef<VOxDisplayList> list;
    // The order of these cases is a ranking. A filter that accepts block references gets the top
    // block or nothing; it does not fall back to a loop or an entity when the item lies in no
    // block.
    if (filter.PreQualify(typeid(QVxPelmBlockRefSelection))) {
        if (!QVxKdrUnderlayUtil::FindTopBlkRefDisplayList(item, list))
            return nullptr;
        return MakeCounted<QVxPelmBlockRefSelection>(m_node, list, item, path, point);
    }
    const bool isInEntity = QVxKdrUnderlayUtil::FindOwningGeomDisplayList(item, list);
    if (filter.PreQualify(typeid(QVxPelmLoopSelection))) {
        std::vector<TQuRef<VOxDisplayListItem>> curves;
        QVxKdrUnderlayUtil::FindConnectedKdrCurves(list, curves);
        if (curves.empty())
            return nullptr;
        return MakeCounted<QVxPelmLoopSelection>(m_node, std::move(curves), item, path, point);
    }
    if (!isInEntity)
        return nullptr;
    // A segment is the hit item itself, so the item is passed twice. The entity selection at the
    // end passes the owning list instead, with the item as the place that was hit.
    if (filter.PreQualify(typeid(QVxPelmComplexEntitySegmentSelection)))
        return MakeCounted<QVxPelmComplexEntitySegmentSelection>(m_node, item, item, path, point);
    // A filter for curves that does not take entities is served by MakePiece. One that takes
    // neither goes on to an entity selection, which Qualify then judges.
    if (!filter.PreQualify(typeid(QVxPelmEntityNodeSelection)) && filter.PreQualify(typeid(QVxPelmCurveSelection)))
        return nullptr;
    return MakeCounted<QVxPelmEntityNodeSelection>(m_node, list, item, path, point);
}

bool QVxPelmEntityNodeSelector::OnSelection(SmartPtr<VOxSelection>* selection, VOxDisplayListItem* item,
                                            VOxDLSelectionContext* context, PkGePoint3d& point)
{
    VOxSelectionContextBase* scene = context->GetSceneContext();
    ZOxSelectionFilter* filter = scene->GetSelectionFilter();
    VOxScenePath path = scene->Path();
    *selection = MakePiece(TQuRef<VOxDisplayListItem>(item), *context, point);
    if (*selection && !filter->Qualify(*selection))
        *selection = nullptr;

    // A filter that only asks for points would take a point as an entity too.
    SmartPtr<VOxSelection> whole;
    // The other overload transforms the point it is given, so it works on a copy and the caller's
    // point stays in the item's coordinates.
    if (PkGePoint3d there = point; OnSelection(&whole, item, path, filter, there))
        if (const VOxSelection& made = *whole; !*selection || filter->PreQualify(typeid(made)))
            scene->AddSelection(whole);
    // The result speaks of the piece alone; a whole may have been added although this is false.
    return bool(*selection);
}

SmartPtr<VOxSelection> QVxPelmEntityNodeSelector::MakePiece(const TQuRef<VOxDisplayListItem>& item,
                                                            const VOxDLSelectionContext& context,
                                                            const PkGePoint3d& point) const
{
    const VOxScenePath& path = context.GetSceneContext()->Path();
    const ZOxSelectionFilter& filter = *context.GetSceneContext()->GetSelectionFilter();
    // The list is not used further: the lookup merely proves that the item belongs to an entity.
    if (TQuRef<VOxDisplayList> list; !QVxKdrUnderlayUtil::FindOwningGeomDisplayList(item, list))
        return nullptr;
    PkGeMatrix3d toNode;
    QVxKdrUnderlayUtil::GetDisplayListNetTransform(item, toNode);
    // Two positions are needed from here on: the selections store the place in the node's
    // coordinates, while the snapping below measures with the untransformed point.
    const PkGePoint3d place = toNode * point;
    if (TQuRefCast<VOxDisplayListPoint>(item)) {
        if (!filter.PreQualify(typeid(QVxPelmPointSelection)))
            return nullptr;
        return MakeCounted<QVxPelmPointSelection>(m_node, item, item, path, place);
    }
    if (!filter.PreQualify(typeid(QVxPelmCurveSelection)))
        return nullptr;
    if (const auto line = TQuRefCast<VOxDisplayListLine>(item)) {
        using LinePoint = QVxPelmLinePointSelection;
        const PkGePoint3d start = line->GetStart(), end = line->GetEnd(), middle = start + (end - start) * 0.5;
        const double tolerance = context.GetTolerance(point); // like the line's ends in the item's coordinates
        // The first snap point within the tolerance is taken, in the order start, middle, end. On
        // a line from (0,0,0) to (10,0,0) with a tolerance of 0.5, a hit at (4.8,0,0) is 4.8 from
        // the start and 0.2 from the middle, so it gives Middle. A hit at (3,0,0) is near none of
        // them and becomes an ordinary curve selection.
        for (const auto& [type, snap] :
             {std::pair(LinePoint::Start, start), {LinePoint::Middle, middle}, {LinePoint::End, end}})
            if (point.distanceTo(snap) <= tolerance)
                return MakeCounted<LinePoint>(m_node, item, item, path, type, place);
    }
    return MakeCounted<QVxPelmCurveSelection>(m_node, item, item, path, place);
}
