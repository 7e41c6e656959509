// Selections of the vertices of parts. A vertex is the same one on whichever of its edges it was picked.
#pragma once

#include "QvSrv/Selection/Part/EdgeSelection.h"

class QIxVertexSelection : public QIxEdgeSelectionBase
{
    DECLARE_SELECTION(QIxEdgeSelectionBase)

public:
    QIxVertexSelection(const TQuRef<QIxBodyNode>& node, const VYxVERTEX& vertex, const VOxScenePath& path,
                       const PkGePoint3d& point);

    VYxVERTEX Vertex() const { return VYxVERTEX(GetEntity()); }

    void Draw(VOxGraphicsContext* context, bool isPreview) override;
    std::unique_ptr<PkGeEntity3d> AllocPkGeRep() const override;
    void SetTypes() override;
};
