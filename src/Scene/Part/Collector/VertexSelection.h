// Selections of the vertices of bodies that a collector holds.
#pragma once

#include "QvSrv/Collector/SelectionBase.h"

// Adds a vertex to the edge held by the base class, along with the way it was reached. That way is
// part of its identity: one vertex picked as the end of an edge and as itself gives two different
// selections.
class YOxVertexSelection : public YOxBodyNodeSelection
{
    DECLARE_SELECTION(YOxBodyNodeSelection)

public:
    enum EWhichVertex : uint32_t
    {
        Itself = 1,
        EdgeStart = 2,
        EdgeEnd = 4,
    };

    YOxVertexSelection(const TQuRef<YOxMultiBodyNode>& node, const VYxVERTEX& vertex, const VOxScenePath& path);
    YOxVertexSelection(const TQuRef<YOxMultiBodyNode>& node, const VYxEDGE& edge, EWhichVertex which,
                       const VOxScenePath& path, const PkGePoint3d& point = {}, const BBox& box = {});

    EWhichVertex GetWhichVertex() const { return m_which; }
    // Gives the vertex and not the edge that was passed to the base class, so code that asks for
    // the entity gets what was picked.
    VYxENTITY GetEntity() const override { return m_vertex; }

    // Where two edges meet, the end of one isn't the start of the other.
    using YOxBodyNodeSelection::IsEqual;
    bool IsEqual(const SmartPtr<VOxSelection>& other) const override;
    bool CanDelete() const override;
    void Draw(VOxGraphicsContext* context, bool isPreview) override;
    std::unique_ptr<PkGeEntity3d> AllocPkGeRep() const override;

    void SetTypes() override;
    PkGePoint3d MakePoint(bool inNode = false) const override;
    VYxBODY MakeBody() const override;

    // --- For other modules
    const VYxVERTEX& Vertex() const { return m_vertex; }
    void SetMarkerStyle(VOxMarkerStyle::EMarkerStyle style) { m_style = style; }

private:
    // Set at construction and compared by IsEqual.
    EWhichVertex m_which;
    // Worked out once from the edge, or given directly; it has no setter, so it always fits
    // m_which.
    VYxVERTEX m_vertex;
    // Affects only how Draw marks the point, not equality.
    VOxMarkerStyle::EMarkerStyle m_style = VOxMarkerStyle::Vertex;
};
