// Stands for a node of the model in cached graphics, which show a large assembly without its components' own scenes. It
// looks like that node, and is picked through the spatial index.
#pragma once

#include "VOData/OccurrenceTree.h"
#include "VOData/Selection.h"

class VOxSelectionContextBase;
class ZOxSelectionFilter;

// Turns what a pick hits of a cached node into selections. It lives for one pick.
class VOxCacheGraphicsSelectorBase
{
public:
    virtual ~VOxCacheGraphicsSelectorBase() = default;

    virtual bool OnSelectFilterTest(ZOxSelectionFilter* filter, const VOxScenePath& path) = 0;
    // Gives a selection and answers true, or adds its own to the set of the pick.
    virtual bool OnSelection(SmartPtr<VOxSelection>& selection, VOxSelectionContextBase& context) = 0;
};

class VOxCacheGraphicsSelector
{
public:
    void Select(VOxSelectionContextBase* context, VOxCacheGraphicsSelectorBase& selector) const;
};

class VOxCachedGraphicsSceneNode : public VOxSceneNode
{
    TQU_META(VOxCachedGraphicsSceneNode)

public:
    // What it stands for. Everything that isn't named here is picked as a part of its component.
    enum ENodeType : uint32_t
    {
        Other = 0,
        PartBody = 3,
        Part = 5,
        Assembly = 6,
        Instance = 7,
        MeshBody = 10,
        WorkPoint = 14,
        WorkAxis = 15,
        WorkPlane = 16,
        Sketch = 18,
        Sketch3d = 19,
        SketchBlock = 24,
    };

    VOxCachedGraphicsSceneNode(ENodeType type, const TQuRef<VOxDisplayListNode>& source);

    ENodeType GetNodeType() const { return m_type; }
    const TQuRef<VOxDisplayListNode>& GetSource() const { return m_bridge.GetSource(); } // empty when it is gone
    VOxSpatialDBBridgeNode& GetSpatialDBBridgeNode() { return m_bridge; }
    const VOxCacheGraphicsSelector& GetCacheGraphicsSelector() const { return m_selector; }

    void Refresh(); // takes the place, size and attributes that the source has now

    const PkGeMatrix3d& Matrix(VOxSceneContext* context = nullptr) const override;
    BBox BoundingBox(VOxSceneContext* context) override;
    BBox BoundingBoxViewDependent(VOxSceneContext* context) override;
    bool IsViewDependent() override;
    void Select(VOxSelectionContextBase* context) override; // as its extension says
    void Render(VOxRenderContext* context) override;
    bool IsSlicingIgnored() const override { return GetSource() && GetSource()->IsSlicingIgnored(); }
    bool IsOfModel() const override { return m_type == PartBody || m_type == MeshBody; }

private:
    ENodeType m_type;
    VOxSpatialDBBridgeNode m_bridge;
    VOxCacheGraphicsSelector m_selector;
    BBox m_box; // in which it was found last
};

// A whole cached node.
class VOxCachedGraphicsSceneNodeSelection : public VOxSelection
{
    DECLARE_SELECTION(VOxSelection)

public:
    using VOxSelection::VOxSelection; // the path ends with the node

    using VOxSelection::IsEqual;
    bool IsEqual(const SmartPtr<VOxSelection>& other) const override;
    void Draw(VOxGraphicsContext* context, bool isPreview) override;
};
