// Selections of the vertices of parts. A vertex is the same one on whichever of its edges it was picked.
#pragma once

#include "QvSrv/Selection/EdgeSelection.h"

class QIxVertexSelection : public QIxEdgeSelectionBase
{
    QVX_SELECTION_TYPE(QVxSelectionType::Vertex, QIxEdgeSelectionBase)

public:
    QIxVertexSelection(const TQuRef<QIxBodyNode>& node, const VYxVERTEX& vertex, const VOxScenePath& path,
                       const PkGePoint3d& point);

    VYxVERTEX Vertex() const { return VYxVERTEX(GetEntity()); }

    std::wstring GetTypeName() const override;
    std::vector<std::wstring> Dump_Name() const override { return {L"vertex", GetIdText()}; }
    int Classify() const override { return VOxSelection::Point; }
    void Draw(VOxGraphicsContext* context, bool isPreview) override;
    std::unique_ptr<PkGeEntity3d> AllocPkGeRep() const override;
};
