// Selections of the edges of parts, and of points on them.
#pragma once

#include "QvSrv/Selection/BodyNodeSelection.h"

class QIxEdgeSelectionBase : public QIxBodyNodeSelection
{
    QVX_SELECTION_TYPE(QVxSelectionType::EdgeEntity, QIxBodyNodeSelection)

protected:
    using QIxBodyNodeSelection::QIxBodyNodeSelection;
};

class QIxEdgeSelection : public QIxEdgeSelectionBase
{
    QVX_SELECTION_TYPE(QVxSelectionType::Edge, QIxEdgeSelectionBase)

public:
    QIxEdgeSelection(const TQuRef<QIxBodyNode>& node, const VYxEDGE& edge, const VOxScenePath& path,
                     const PkGePoint3d& point);

    std::wstring GetTypeName() const override;
    std::vector<std::wstring> Dump_Name() const override { return {L"edge", GetIdText()}; }
    int Classify() const override { return VOxSelection::Curve; }
    void Draw(VOxGraphicsContext* context, bool isPreview) override;
    std::unique_ptr<PkGeEntity3d> AllocPkGeRep() const override;
};

class QIxEdgeMidpointSelection : public QIxEdgeSelectionBase
{
    QVX_SELECTION_TYPE(QVxSelectionType::EdgeMidpoint, QIxEdgeSelectionBase)

public:
    QIxEdgeMidpointSelection(const TQuRef<QIxBodyNode>& node, const VYxEDGE& edge, const VOxScenePath& path,
                             const PkGePoint3d& point);

    std::wstring GetTypeName() const override;
    std::vector<std::wstring> Dump_Name() const override { return {L"midpoint", GetIdText()}; }
    int Classify() const override { return VOxSelection::Point; }
    void Draw(VOxGraphicsContext* context, bool isPreview) override;
    std::unique_ptr<PkGeEntity3d> AllocPkGeRep() const override;
};

// A point of an edge: one that the edge has, or any other at which it was picked.
class QIxEdgePointSelection : public QIxEdgeSelectionBase
{
    QVX_SELECTION_TYPE(QVxSelectionType::EdgePoint, QIxEdgeSelectionBase)

public:
    QIxEdgePointSelection(const TQuRef<QIxBodyNode>& node, const VYxEDGE& edge, const VOxScenePath& path,
                          VOxMarkerStyle::EMarkerStyle style, const PkGePoint3d& point);

    VOxMarkerStyle::EMarkerStyle GetMarkerStyle() const { return m_style; }

    std::wstring GetTypeName() const override;
    std::vector<std::wstring> Dump_Name() const override { return {L"edge point", GetIdText()}; }
    int Classify() const override { return VOxSelection::Point; }
    using QIxEdgeSelectionBase::IsEqual;
    bool IsEqual(const SmartPtr<VOxSelection>& other) const override;
    void Draw(VOxGraphicsContext* context, bool isPreview) override;
    std::unique_ptr<PkGeEntity3d> AllocPkGeRep() const override;

private:
    VOxMarkerStyle::EMarkerStyle m_style;
};
