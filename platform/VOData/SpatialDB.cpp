/*
 * Answers a pick with the pieces of a display list that it hits. FindHits runs a display-list
 * selection with a collector in the selector's place; each hit reported to it becomes a
 * VOxCachedRenderItem, classified by GetPrimitive and GetGeometry, which derived classes can
 * override. The base class keeps no data of its own, so each call goes through the source's
 * display list again.
 */
#include "VOData/SpatialDB.h"

#include "VOData/BodyDisplayList.h"
#include "VOData/DLSelectionContext.h"
#include "VOData/DisplayListSelector.h"

VOxCachedRenderItem::VOxCachedRenderItem(const TQuRef<VOxDisplayListNode>& source,
                                         const TQuRef<VOxDisplayListItem>& item, EPrimitive primitive,
                                         EGeometry geometry, const PkGeMatrix3d& netXform, const PkGePoint3d& hit)
    : m_source(source), m_item(item), m_primitive(primitive), m_geometry(geometry), m_netXform(netXform), m_hit(hit)
{
}

uint32_t VOxCachedRenderItem::GetEntityNumber() const
{
    // Entities of a body give their index, other items their id, and 0 stands for an item that is
    // gone.
    const VOxBodyDLEntity* entity = VOxBodyDLEntity::GetEntityItem(m_item.get());
    return entity ? entity->GetIndex() : m_item ? m_item->GetId() : 0;
}

BBox VOxCachedRenderItem::BoundingBox(VOxDLContext* context) const
{
    return m_item ? m_item->BoundingBox(context).TransformedBy(m_netXform) : BBox();
}

bool VOxSpatialDB::FindHits(const VOxSpatialDBBridgeNode& bridge, VOxSelectionContextBase& context,
                            std::vector<VOxCachedRenderItem>& items) const
{
    // Takes note of the hits, and makes nothing of them.
    class Collector : public VOxDisplayListSelector
    {
    public:
        Collector(const VOxSpatialDB& index, const VOxSpatialDBBridgeNode& bridge,
                  std::vector<VOxCachedRenderItem>& items)
            : m_index(index), m_bridge(bridge), m_items(items)
        {
        }

        using VOxDisplayListSelector::OnSelection;
        bool OnSelection(SmartPtr<VOxSelection>*, VOxDisplayListItem* item, VOxDLSelectionContext*,
                         PkGePoint3d& point) override
        {
            PkGeMatrix3d net;
            item->GetNetXform(net);
            // Leads from the item to the source first, then by the bridge to the node that stands
            // for it. The hit point comes in the item's coordinates and takes the same way.
            net.preMultBy(m_bridge.GetTransform());
            m_items.emplace_back(m_bridge.GetSource(), TQuRef<VOxDisplayListItem>(item), m_index.GetPrimitive(*item),
                                 m_index.GetGeometry(*item), net, net * point);
            return false;
        }

    private:
        const VOxSpatialDB& m_index;
        const VOxSpatialDBBridgeNode& m_bridge;
        std::vector<VOxCachedRenderItem>& m_items;
    };

    if (!bridge.GetSource())
        return false;
    // The caller may pass a list that already holds hits, so only its growth counts as success.
    const size_t before = items.size();
    Collector collector(*this, bridge, items);
    VOxDLSelectionContext inside(&context, &collector);
    // Named, so that it lasts until SelectItem is done; a temporary would end at once.
    const VOxDLSelectionContext::Scope placed(inside, bridge.GetTransform());
    inside.SelectItem(*bridge.GetSource()->GetDisplayList(), context.IsWholeInside());
    return items.size() > before;
}

VOxCachedRenderItem::EPrimitive VOxSpatialDB::GetPrimitive(VOxDisplayListItem& item) const
{
    switch (item.GetShape()) {
    case VOxDisplayListItem::EShape::Surface:
        return VOxCachedRenderItem::Face;
    case VOxDisplayListItem::EShape::BodyEdge:
        return VOxCachedRenderItem::Edge;
    case VOxDisplayListItem::EShape::Any:
        break;
    }
    // Shapes that are neither surface nor body edge end up here.
    return VOxCachedRenderItem::NoPrimitive;
}
