// Turns what a pick hits of cached graphics into the selections that the filter accepts.
#pragma once

#include "VOData/CachedGraphicsSceneNode.h"
#include "VOData/SelectionContext.h"

// It lives for one pick on one cached node. Its selections go straight into the set of the pick.
class QVxCacheHitContext
{
public:
    QVxCacheHitContext(VOxSelectionContextBase* context, const VOxSpatialDB& index,
                       const TQuRef<VOxCachedGraphicsSceneNode>& node);

    void ProcessItems(const std::vector<VOxCachedRenderItem>& items); // in their order

private:
    enum class ESketch
    {
        InPlane,
        InSpace,
    };

    void ProcessItem();
    void AddBodyItem();
    void AddOccurrence();
    SmartPtr<VOxSelection> MakeOccurrence() const; // null when it stands in no component
    void AddOfMesh();
    void AddEdge();
    void AddPointOfEdge(const PkGeCurve3d& edge);
    void AddVertexOfEntity(const SmartPtr<VOxSelection>& edge);
    template <class Feature, class Selection> void AddWorkFeature();
    void AddOfSketch(ESketch kind);
    SmartPtr<VOxSelection> MakeOfSketch(ESketch kind);
    void AddPointOfSketchCurve(ESketch kind);

    bool PreQualifies(const std::type_info& type) const;
    bool Qualifies(const SmartPtr<VOxSelection>& selection) const;
    void QualifyAndAdd(const SmartPtr<VOxSelection>& selection);
    bool IsAtPick(const PkGePoint3d& point) const;
    bool IsCutAway() const; // by a section of the scene

    VOxSelectionContextBase* m_context;
    ZOxSelectionFilter* m_filter; // may be null
    const VOxSpatialDB& m_index;
    TQuRef<VOxCachedGraphicsSceneNode> m_node;
    VOxScenePath m_path;                         // through the cached graphics
    const VOxCachedRenderItem* m_item = nullptr; // at hand
    PkGePoint3d m_pickPoint;
};
