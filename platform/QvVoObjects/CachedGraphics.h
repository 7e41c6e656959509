// Cached graphics of an assembly: a second tree of nodes, in which each component stands for its own scene. The bodies
// are the same ones, so nothing is in memory twice.
#pragma once

#include "QvVoObjects/ComponentInstanceNode.h"
#include "QvVoObjects/MeshNode.h"
#include "VOData/CachedGraphicsSceneNode.h"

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

class QVxCachedGraphicsComponentNode;

// One place of a component.
class QVxCachedGraphicsInstanceNode : public VOxInstanceNode
{
    TQU_META(QVxCachedGraphicsInstanceNode)

public:
    explicit QVxCachedGraphicsInstanceNode(const TQuRef<WOxComponentInstanceNode>& source) : m_source(source) {}

    const TQuRef<WOxComponentInstanceNode>& GetSource() const { return m_source; }

    void Refresh(const TQuRef<QVxCachedGraphicsComponentNode>& component);

private:
    TQuRef<WOxComponentInstanceNode> m_source;
};

// A component, however often it is seen.
class QVxCachedGraphicsComponentNode : public VOxGroupNode
{
    TQU_META(QVxCachedGraphicsComponentNode)

public:
    explicit QVxCachedGraphicsComponentNode(const TQuRef<QVxComponentNode>& source) : m_source(source) {}

    const TQuRef<QVxComponentNode>& GetSource() const { return m_source; }

private:
    friend class QVxCachedGraphicsSceneBuilder;

    TQuRef<QVxComponentNode> m_source;
    std::vector<TQuRef<VOxSceneNode>> m_shown; // of the source's children, in their order
    std::unordered_map<TQuRef<VOxSceneNode>, TQuRef<VOxSceneNode>> m_standIns; // by the source's children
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

    void Update(QVxCachedGraphicsComponentNode& component);
    void UpdateChildren(QVxCachedGraphicsComponentNode& component);
    TQuRef<VOxSceneNode> MakeStandIn(TQuSegment& segment, const TQuRef<VOxSceneNode>& node);
    TQuRef<QVxCachedGraphicsComponentNode> GetComponent(TQuSegment& segment, const TQuRef<QVxComponentNode>& source);

    SmartPtr<VOxOccurrenceTree> m_tree;
    std::unordered_map<TQuRef<QVxComponentNode>, TQuRef<QVxCachedGraphicsComponentNode>> m_components;
    std::set<const QVxCachedGraphicsComponentNode*> m_upToDate; // while it builds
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
