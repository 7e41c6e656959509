// Selections of the edges of parts, and of points on them.
#pragma once

#include "QvSrv/Selection/Part/BodyNodeSelection.h"

// Shared by the edge and its points. Only the points read the marker style in their Draw; the edge
// itself ignores it.
class QIxEdgeSelectionBase : public QIxBodyNodeSelection
{
    DECLARE_SELECTION(QIxBodyNodeSelection)

public:
    // Of those that are points.
    VOxMarkerStyle::EMarkerStyle GetMarkerStyle() const { return m_style; }
    // Seen at the next Draw. The comparisons in these classes don't look at the style.
    void SetMarkerStyle(VOxMarkerStyle::EMarkerStyle style) { m_style = style; }

protected:
    using QIxBodyNodeSelection::QIxBodyNodeSelection;

private:
    // Stays so for midpoints unless somebody sets another; an edge point gets its own in the
    // constructor.
    VOxMarkerStyle::EMarkerStyle m_style = VOxMarkerStyle::Snapped;
};

class QIxEdgeSelection : public QIxEdgeSelectionBase
{
    DECLARE_SELECTION(QIxEdgeSelectionBase)

public:
    QIxEdgeSelection(const TQuRef<QIxBodyNode>& node, const VYxEDGE& edge, const VOxScenePath& path,
                     const PkGePoint3d& point);

    void Draw(VOxGraphicsContext* context, bool isPreview) override;
    std::unique_ptr<PkGeEntity3d> AllocPkGeRep() const override;
};

// The point handed in is where the pick was; Draw and AllocPkGeRep use the middle of the edge
// instead.
class QIxEdgeMidpointSelection : public QIxEdgeSelectionBase
{
    DECLARE_SELECTION(QIxEdgeSelectionBase)

public:
    QIxEdgeMidpointSelection(const TQuRef<QIxBodyNode>& node, const VYxEDGE& edge, const VOxScenePath& path,
                             const PkGePoint3d& point);

    void Draw(VOxGraphicsContext* context, bool isPreview) override;
    std::unique_ptr<PkGeEntity3d> AllocPkGeRep() const override;
};

// A point of an edge: one that the edge has, or any other at which it was picked.
class QIxEdgePointSelection : public QIxEdgeSelectionBase
{
    DECLARE_SELECTION(QIxEdgeSelectionBase)

public:
    QIxEdgePointSelection(const TQuRef<QIxBodyNode>& node, const VYxEDGE& edge, const VOxScenePath& path,
                          VOxMarkerStyle::EMarkerStyle style, const PkGePoint3d& point);

    using QIxEdgeSelectionBase::IsEqual;
    // Also compares the points, which the edge and the midpoint leave out.
    bool IsEqual(const SmartPtr<VOxSelection>& other) const override;
    void Draw(VOxGraphicsContext* context, bool isPreview) override;
    // A position at the picked point, not the curve of the edge.
    std::unique_ptr<PkGeEntity3d> AllocPkGeRep() const override;
};
