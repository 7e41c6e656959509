// The spatial index of a scene: everything of a node that a pick hits, in one answer and without a selector.
#pragma once

#include "VOData/DisplayListNode.h"
#include "pkge232/Curves3d.h"

class VOxSelectionContextBase;

// A piece of what a node shows, with the place at which a pick has hit it.
class VOxCachedRenderItem
{
public:
    enum EPrimitive : uint32_t // of bodies
    {
        NoPrimitive = 0,
        Face = 1,
        Edge = 2,
    };
    enum EGeometry : uint32_t // of sketches
    {
        NoGeometry = 0,
        Curve = 1, // and all numbers that aren't named here
        Point = 13,
        Annotation = 14, // a dimension, or a constraint in space
    };

    VOxCachedRenderItem(const TQuRef<VOxDisplayListNode>& source, const TQuRef<VOxDisplayListItem>& item,
                        EPrimitive primitive, EGeometry geometry, const PkGeMatrix3d& netXform, const PkGePoint3d& hit);
    VOxCachedRenderItem(const VOxCachedRenderItem& other, const PkGePoint3d& hit) : VOxCachedRenderItem(other)
    {
        m_hit = hit;
    }

    const TQuRef<VOxDisplayListNode>& GetSource() const { return m_source; }        // that shows it
    const TQuRef<VOxDisplayListItem>& GetDisplayListItem() const { return m_item; } // empty when it is gone
    template <class Proxy> SmartPtr<Proxy> FindModelProxy() const // null when it leads to something else
    {
        return m_item ? DynamicCast<Proxy>(m_item->GetModelProxy()) : nullptr;
    }
    EPrimitive GetPrimitive() const { return m_primitive; }
    EGeometry GetGeometry() const { return m_geometry; }
    uint32_t GetEntityNumber() const; // among the faces or the edges of its body

    // All of these are in the coordinates to which the pick had come, and the matrix leads there.
    const PkGeMatrix3d& NetXform() const { return m_netXform; }
    const PkGePoint3d& IntersectPt() const { return m_hit; }
    BBox BoundingBox(VOxDLContext* context = nullptr) const;

private:
    TQuRef<VOxDisplayListNode> m_source;
    TQuRef<VOxDisplayListItem> m_item;
    EPrimitive m_primitive;
    EGeometry m_geometry;
    PkGeMatrix3d m_netXform;
    PkGePoint3d m_hit;
};

// By it the index reaches what a node shows.
class VOxSpatialDBBridgeNode
{
public:
    explicit VOxSpatialDBBridgeNode(const TQuRef<VOxDisplayListNode>& source = {}) : m_source(source) {}

    const TQuRef<VOxDisplayListNode>& GetSource() const { return m_source; }

    // From the coordinates of the source to those of whoever stands for it in the scene.
    const PkGeMatrix3d& GetTransform() const { return m_transform; }
    void SetTransform(const PkGeMatrix3d& transform) { m_transform = transform; }

private:
    TQuRef<VOxDisplayListNode> m_source;
    PkGeMatrix3d m_transform;
};

class VOxSpatialDB
{
public:
    virtual ~VOxSpatialDB() = default;

    // Adds what the pick hits, in the order in which it is shown. The context has come to the node that stands for the
    // source. False when it hits nothing.
    bool FindHits(const VOxSpatialDBBridgeNode& bridge, VOxSelectionContextBase& context,
                  std::vector<VOxCachedRenderItem>& items) const;

    // The curve of an edge or of a sketch, in the coordinates of the pick. Null when it isn't known.
    virtual std::unique_ptr<PkGeCurve3d> GetCurve(const VOxCachedRenderItem& /*item*/) const { return nullptr; }

protected:
    // What a display-list item is. Without more knowledge surfaces are faces, and body edges are edges.
    virtual VOxCachedRenderItem::EPrimitive GetPrimitive(VOxDisplayListItem& item) const;
    virtual VOxCachedRenderItem::EGeometry GetGeometry(VOxDisplayListItem& /*item*/) const
    {
        return VOxCachedRenderItem::NoGeometry;
    }
};
