// Shows the bodies of collectors beside the model of a part.
#pragma once

#include "QvVoObjects/Part/BodyNode.h"
#include "VOData/GroupNode.h"
#include "ky/Part/Collector.h"
#include "tqu/Notifier.h"

// All bodies of one collector, in one display list. Its entities are made when the bodies are first drawn or picked.
class VOxFaceColoring;

class YOxMultiBodyNode : public QIxGeometryNode, private TQuObjectObserver
{
    TQU_META(YOxMultiBodyNode)

public:
    explicit YOxMultiBodyNode(const TQuRef<QUxCollector>& collector);

    TQuRef<QUxCollector> GetCollector() const { return m_collector; }

    bool IsPopulated() const { return m_isPopulated; }
    void PopulateBodyDL();

    // Between the display entities and the faces and edges that they show.
    VYxENTITY GetEntity(const VOxBodyDLEntity& item) const;
    TQuRef<VOxBodyDLEntity> GetItem(const VYxENTITY& entity) override;

    BBox BoundingBox(VOxSceneContext* context) override;
    void Render(VOxRenderContext* context) override;
    std::shared_ptr<const VOxFaceColoring> GetAnalysisColoring(); // null: no analysis shows anything on it
    bool IsOfModel() const override { return true; }

private:
    struct Shown
    {
        VYxBODY body;
        uint32_t firstFace, firstEdge; // in the display list
    };

    bool OnEvent(TQuEvent& event) override;

    TQuRef<QUxCollector> m_collector;
    std::vector<Shown> m_shown;
    bool m_isPopulated = false;
    uint64_t m_analyzedSince = UINT64_MAX; // see QIxPartNode::GetAnalysisState
};

// What a part shows beside its model: below its root a node for each collector.
class YOxInstanceNode : public VOxGroupNode
{
    TQU_META(YOxInstanceNode)

public:
    YOxInstanceNode() = default;

    TQuRef<VOxGroupNode> GetEERootNode(); // made when first asked for
    TQuRef<YOxMultiBodyNode> Show(const TQuRef<QUxCollector>& collector);

    std::vector<TQuRef<QUxCollector>> GetCollectors();
    std::vector<TQuRef<YOxMultiBodyNode>> GetMultiBodyNodes();

    // --- For other modules
    void Hide(const TQuRef<QUxCollector>& collector);

private:
    TQuRef<VOxGroupNode> m_root;
};
