// Selections of the loops and chains of edges that the browser lists below a face.
#pragma once

#include "QvSrv/Selection/Part/PartSelectionBase.h"
#include "QvVoObjects/Part/BodyNode.h"
#include "ky/Part/MatchedGeometry.h"

class QIxFaceLoopEntrySelection : public QIxPartSelectionBase
{
    DECLARE_SELECTION(QIxPartSelectionBase)

public:
    QIxFaceLoopEntrySelection(const QExAbsPath& path, std::vector<TQuRef<KYxMatchedEdge>> edges);
    QIxFaceLoopEntrySelection(const QExAbsPath& path, const TQuRef<KYxMatchedLoop>& loop);

    const TQuRef<QIxBodyNode>& GetBodyNode() const { return m_node; } // empty when there is nothing to show

    const JAxHierPath* GetHierPath(const std::type_info& type, bool allowDerived = true) override;
    TQuRef<TQuIDed> GetSelectionObject() const override; // the loop, or the first edge
    using QIxPartSelectionBase::IsEqual;
    bool IsEqual(const SmartPtr<VOxSelection>& other) const override;
    void Draw(VOxGraphicsContext* context, bool isPreview) override;
    BBox BoundingBox() const override;

    // --- For other modules
    const TQuRef<KYxMatchedLoop>& GetMatchedLoop() const { return m_loop; }
    const std::vector<TQuRef<KYxMatchedEdge>>& GetMatchedEdges() const { return m_edges; }
    bool IsLoop() const { return m_isLoop; }

private:
    QIxFaceLoopEntrySelection(const QExAbsPath& path, const TQuRef<KYxMatchedLoop>& loop,
                              std::vector<TQuRef<KYxMatchedEdge>> edges, const TQuRef<KYxBody>& body);

    std::vector<VYxEDGE> GetEdges() const;

    QExAbsPath m_entry;
    TQuRef<KYxMatchedLoop> m_loop;
    std::vector<TQuRef<KYxMatchedEdge>> m_edges;
    TQuRef<QIxBodyNode> m_node;
    bool m_isLoop;
};
