// Shows a freeform body: one display entity for each face, edge and vertex of its control mesh.
#pragma once

#include "VOData/BodyDisplayList.h"
#include "Vy-Qoj/TSpline.h"

class VOxTSBodyDLNode : public VOxBodyDLNode
{
    TQU_META(VOxTSBodyDLNode)

public:
    explicit VOxTSBodyDLNode(const KOxBODY& body);

    const KOxBODY& GetBody() const { return m_body; }
    // Of an item of its display list. A vertex is seen only when something highlights it.
    KOxENTITY GetEntity(const VOxDisplayListItem& item) const;
    TQuRef<VOxBodyDLEntity> GetItem(const KOxENTITY& entity); // empty for a vertex, and for what isn't of this body

    void Render(VOxRenderContext* context) override;

private:
    void FollowAnalysis(const VOxScenePath& path); // of the part in which it stands

    KOxBODY m_body;
    uint64_t m_analyzedSince = 0; // QIxPartNode::GetAnalysisState
};
