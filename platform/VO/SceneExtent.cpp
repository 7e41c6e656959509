/*
 * Walks down a scene and grows one box by what is drawn in it. Nodes lead to their display lists,
 * lists to their items, and items to their points where a turned box would be too large. Both Add
 * methods skip what has its box inside m_box already, since it can't add anything.
 */
#include "VO/SceneExtent.h"

#include "VOData/BodyDisplayList.h"
#include "VOData/DisplayListItems.h"

#include <algorithm>

namespace {
// Then boxes stay as tight as they are.
bool KeepsAxes(const PkGeMatrix3d& matrix)
{
    // Each row may have one entry other than 0, as after a quarter turn. A zero missed by rounding
    // only costs time, since the points are then used.
    return std::ranges::all_of(std::span(matrix.entry).first(3),
                               [](const auto& row) { return std::count(row, row + 3, 0.0) >= 2; });
}

// Of what is drawn through them. Empty: the item is known by its box only.
std::span<const PkGePoint3d> GetPoints(const VOxDisplayListItem& item)
{
    if (const auto* const entity = dynamic_cast<const VOxBodyDLEntity*>(&item))
        return entity->GetPolyline();
    if (const auto* const mesh = dynamic_cast<const VOxDisplayListMesh*>(&item))
        return mesh->GetPoints();
    if (const auto* const curve = dynamic_cast<const VOxDisplayListCurve*>(&item))
        return curve->GetPoints();
    return {};
}
} // namespace

bool VOxSceneExtent::IsInside(const BBox& box) const
{
    return box.IsEmpty() || (m_box.Contains(box.Min()) && m_box.Contains(box.Max()));
}

void VOxSceneExtent::Add(VOxSceneNode& node)
{
    if (!m_scene.Shows(node, m_content == Model))
        return;
    // Enter and Leave must stay paired, with no return between them, as NetXform depends on the
    // nodes entered.
    m_scene.Enter(node);
    const BBox box = node.BoundingBox(&m_scene).TransformedBy(m_scene.NetXform());
    if (!IsInside(box)) {
        static const std::vector<TQuRef<VOxSceneNode>> kNone;
        const auto* const group = dynamic_cast<const VOxGroupNode*>(&node);
        const std::vector<TQuRef<VOxSceneNode>>& children = group ? group->GetChildren() : kNone;
        auto* const withList = dynamic_cast<VOxDisplayListNode*>(&node);
        const bool hasItems = withList && withList->GetDisplayList()->GetCount() > 0;
        // A node that doesn't count adds nothing itself, but its children are still asked.
        const bool counts = m_content == Everything || node.IsOfModel();
        if (counts && hasItems)
            Add(*withList->GetDisplayList(), m_scene.NetXform());
        else if (counts && children.empty())
            m_box.Extend(box);
        for (const TQuRef<VOxSceneNode>& child : children)
            if (child) // it may have gone already
                Add(*child);
    }
    m_scene.Leave();
}

void VOxSceneExtent::Add(VOxDisplayListItem& item, const PkGeMatrix3d& toScene)
{
    const auto* const list = dynamic_cast<const VOxDisplayList*>(&item);
    // Then it holds other things beside those that depend on the view, as a sketch with dimensions does.
    const bool isMixed = list && item.IsViewDependent() && !item.VOxDisplayListItem::IsViewDependent();
    // A view-dependent item gets an empty box, which IsInside accepts, so it is left out unless it
    // is a mixed list.
    const BBox box = item.IsViewDependent() ? BBox() : item.BoundingBox(nullptr).TransformedBy(toScene);
    if (!isMixed && IsInside(box))
        return;
    if (list) {
        for (const TQuRef<VOxDisplayListItem>& each : *list)
            if (each)
                Add(*each, toScene * list->GetTransform());
        return;
    }
    // A diagonal from (0, 0) to (1, 1), turned by 45 degrees, has no width, but its turned box is
    // 1.41 wide.
    const std::span<const PkGePoint3d> points = GetPoints(item);
    if (points.empty() || KeepsAxes(toScene))
        m_box.Extend(box);
    else
        for (const PkGePoint3d& point : points)
            m_box.Extend(toScene * point);
}
