// Selections of the edges of parts, and of points on them.
#pragma once

#include "QvSrv/Selection/BodyNodeSelection.h"

// The common kind of selections that rest on an edge. The constructors are protected, so it is
// made only as the base of another class.
class QIxEdgeSelectionBase : public QIxBodyNodeSelection
{
    DECLARE_SELECTION(QIxBodyNodeSelection)

protected:
    using QIxBodyNodeSelection::QIxBodyNodeSelection;
};

// The edge as a whole. Midpoints and other points are its siblings and don't derive from it, so a
// cast to this class fails for them.
class QIxEdgeSelection : public QIxEdgeSelectionBase
{
    DECLARE_SELECTION(QIxEdgeSelectionBase)

public:
    QIxEdgeSelection(const TQuRef<QIxBodyNode>& node, const VYxEDGE& edge, const VOxScenePath& path,
                     const PkGePoint3d& point);

    void Draw(VOxGraphicsContext* context, bool isPreview) override;
    // The caller owns the geometry that is returned, here and in the classes below.
    std::unique_ptr<PkGeEntity3d> AllocPkGeRep() const override;
};

class QIxEdgeMidpointSelection : public QIxEdgeSelectionBase
{
    DECLARE_SELECTION(QIxEdgeSelectionBase)

public:
    // The point is given by the caller and isn't worked out from the edge by the signature:
    // QVxGeomUtil passes the position that it gets from vyx::edge_mid_len_position.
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

    VOxMarkerStyle::EMarkerStyle GetMarkerStyle() const { return m_style; }

    using QIxEdgeSelectionBase::IsEqual;
    // One edge can give many of these, so edge and path alone don't tell two of them apart.
    bool IsEqual(const SmartPtr<VOxSelection>& other) const override;
    void Draw(VOxGraphicsContext* context, bool isPreview) override;
    std::unique_ptr<PkGeEntity3d> AllocPkGeRep() const override;

private:
    VOxMarkerStyle::EMarkerStyle m_style;
};
