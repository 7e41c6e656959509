// Cached graphics of an assembly: a second tree of nodes, in which each component stands for its own scene. The bodies
// are the same ones, so nothing is in memory twice.
#pragma once

#include "QvVoObjects/Assembly/ComponentInstanceNode.h"
#include "QvVoObjects/Mesh/MeshNode.h"
#include "QvVoObjects/Sketch/RigidSetInstanceNode.h"
#include "VOData/CachedGraphicsSceneNode.h"
#include "tqu/Owned.h"

class ZOxSceneDoc;

// Knows of what is shown which face, edge, point or curve of the model it is.
class QVxCachedGraphicsIndex : public VOxSpatialDB
{
public:
    std::unique_ptr<PkGeCurve3d> GetCurve(const VOxCachedRenderItem& item) const override;

protected:
    VOxCachedRenderItem::EPrimitive GetPrimitive(VOxDisplayListItem& item) const override;
    VOxCachedRenderItem::EGeometry GetGeometry(VOxDisplayListItem& item) const override;
};

// The cached nodes of those kinds for which there is more to know.
class QVxCachedGraphicsGeometrySceneNode : public VOxCachedGraphicsSceneNode
{
    TQU_META(QVxCachedGraphicsGeometrySceneNode)

public:
    using VOxCachedGraphicsSceneNode::VOxCachedGraphicsSceneNode;
};

class J4xCachedGraphicsSketch3dNode : public QVxCachedGraphicsGeometrySceneNode
{
    TQU_META(J4xCachedGraphicsSketch3dNode)

public:
    using QVxCachedGraphicsGeometrySceneNode::QVxCachedGraphicsGeometrySceneNode;
};

// The triangles of a mesh. In the model's scene there is a node around them, which stands for the feature.
class QVxCachedGraphicsMeshBodyNode : public QVxCachedGraphicsGeometrySceneNode
{
    TQU_META(QVxCachedGraphicsMeshBodyNode)

public:
    explicit QVxCachedGraphicsMeshBodyNode(const TQuRef<VOxMeshFeatureNode>& feature);

    const TQuRef<VOxMeshFeatureNode>& GetFeatureNode() const { return m_feature; }

private:
    TQuRef<VOxMeshFeatureNode> m_feature;
};

// Has children that stand for those of a node of the model.
class QVxCachedGraphicsGroupNode : public VOxGroupNode
{
    TQU_META(QVxCachedGraphicsGroupNode)

private:
    friend class QVxCachedGraphicsSceneBuilder;

    std::vector<TQuRef<VOxSceneNode>> m_shown; // of the model's node, in their order
    std::unordered_map<TQuRef<VOxSceneNode>, TQuOwned<VOxSceneNode>> m_standIns;
};

// A sketch in the plane, or that of a block. It draws the blocks that it shows, but they are picked below it.
class WUxCachedGraphicsSketchNode : public QVxCachedGraphicsGeometrySceneNode
{
    TQU_META(WUxCachedGraphicsSketchNode)

public:
    using QVxCachedGraphicsGeometrySceneNode::QVxCachedGraphicsGeometrySceneNode;

    void Select(VOxSelectionContextBase* context) override;

private:
    friend class QVxCachedGraphicsSceneBuilder;

    TQuOwned<QVxCachedGraphicsGroupNode> m_blocks{new QVxCachedGraphicsGroupNode}; // on no path
};

// One place of a block.
class WUxCachedGraphicsSketchRigidInstanceNode : public VOxInstanceNode
{
    TQU_META(WUxCachedGraphicsSketchRigidInstanceNode)

public:
    explicit WUxCachedGraphicsSketchRigidInstanceNode(const TQuRef<WUxRigidSetInstanceNode>& source) : m_source(source)
    {
    }

    const TQuRef<WUxRigidSetInstanceNode>& GetSource() const { return m_source; }

private:
    TQuRef<WUxRigidSetInstanceNode> m_source;
};

class QVxCachedGraphicsComponentNode;

// One place of a component.
class QVxCachedGraphicsInstanceNode : public VOxInstanceNode
{
    TQU_META(QVxCachedGraphicsInstanceNode)

public:
    explicit QVxCachedGraphicsInstanceNode(const TQuRef<WOxComponentInstanceNode>& source) : m_source(source) {}

    const TQuRef<WOxComponentInstanceNode>& GetSource() const { return m_source; }

private:
    TQuRef<WOxComponentInstanceNode> m_source;
};

// A component, however often it is seen.
class QVxCachedGraphicsComponentNode : public QVxCachedGraphicsGroupNode
{
    TQU_META(QVxCachedGraphicsComponentNode)

public:
    explicit QVxCachedGraphicsComponentNode(const TQuRef<QVxComponentNode>& source) : m_source(source) {}

    const TQuRef<QVxComponentNode>& GetSource() const { return m_source; }

private:
    TQuRef<QVxComponentNode> m_source;
};

// Brings cached graphics up to date. What has changed waits until the scene is drawn the next time.
class QVxCachedGraphicsSceneBuilder : private TQuTxnObserver
{
public:
    explicit QVxCachedGraphicsSceneBuilder(VOxOccurrenceTree& tree) : m_tree(&tree) {}

    bool HasPending() const { return m_hasPending; }
    bool Build(QVxCachedGraphicsComponentNode& top); // false: there is nothing to show any more

private:
    void OnPostCommit(const TQuTxn&) override { m_hasPending = true; }
    void OnPostAbort(uint32_t) override { m_hasPending = true; }
    void OnPostUndo(const TQuTxn&) override { m_hasPending = true; }
    void OnPostRedo(const TQuTxn&) override { m_hasPending = true; }

    using Node = TQuRef<VOxSceneNode>;

    void Update(QVxCachedGraphicsComponentNode& component);
    void Update(WUxCachedGraphicsSketchNode& sketch);
    void UpdateChildren(QVxCachedGraphicsGroupNode& group, const std::vector<Node>& present,
                        const std::function<bool(const Node&)>& isCached);
    void Refresh(const Node& standIn);
    void Place(VOxInstanceNode& instance, const Node& source, const Node& shown);

    Node MakeStandIn(const Node& node);
    Node GetComponent(const TQuRef<QVxComponentNode>& source); // up to date, and empty without a source
    Node GetBlock(const TQuRef<WUxSketchNode>& source);        // the same
    template <class Leaf, class... Arguments> Node MakeLeaf(const Arguments&... arguments);

    SmartPtr<VOxOccurrenceTree> m_tree;
    TQuSegment* m_segment = nullptr; // of all that it makes
    std::unordered_map<TQuRef<QVxComponentNode>, TQuOwned<QVxCachedGraphicsComponentNode>> m_components;
    std::unordered_map<TQuRef<WUxSketchNode>, TQuOwned<VOxSceneNode>> m_blocks;
    std::set<const VOxSceneNode*> m_upToDate; // while it builds
    bool m_hasPending = true;
};

// The assembly itself.
class WOxCachedGraphicsRootComponentNode : public QVxCachedGraphicsComponentNode
{
    TQU_META(WOxCachedGraphicsRootComponentNode)

public:
    WOxCachedGraphicsRootComponentNode(const TQuRef<QVxComponentNode>& source, VOxOccurrenceTree& tree)
        : QVxCachedGraphicsComponentNode(source), m_builder(tree)
    {
        ++s_count;
    }
    ~WOxCachedGraphicsRootComponentNode() override { --s_count; }
    static bool IsAnyThere() { return s_count > 0; } // most scenes are drawn without asking further

    const QVxCachedGraphicsSceneBuilder& GetSceneBuilder() const { return m_builder; }
    // It doesn't show the model as it is. Unless the builder is going to mend that, picks can't trust it.
    bool IsCacheDirty() const { return m_isDirty; }
    void Build();

    void Render(VOxRenderContext* context) override;

private:
    static inline size_t s_count = 0;

    QVxCachedGraphicsSceneBuilder m_builder;
    bool m_isDirty = true;
};

class QVxCachedGraphicsUtil
{
public:
    // Shows the document from cached graphics, or as usual.
    static void ShowCachedGraphics(ZOxSceneDoc& document, bool isCached);
    // Above everything that is shown so; empty when nothing is.
    static TQuRef<VOxInstanceNode> GetCachedGraphicsSceneRoot(const VOxGroupNode& sceneRoot);
    static bool HasCachedGraphics(const VOxScenePath& path); // the scene with whose root it begins
    // Whether they show what that node of the component shows. Places of components are no such nodes.
    static bool IsCached(const QVxComponentNode& component, const TQuRef<VOxSceneNode>& child);

    // Whether the path ends with something of the document that the user edits.
    static bool LeafInActiveDatabase(const VOxScenePath& path);

    // The nodes for which those of a cached path stand; another path stays as it is. Empty when one of them is gone.
    static VOxScenePath CachePathToRealPath(const VOxScenePath& path);
};
