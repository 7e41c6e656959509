// Selections of what a round edge has besides itself, on a body that a collector holds: its centre and its radius.
#pragma once

#include "QvSrv/Collector/SelectionBase.h"

class YOxEdgeCenterPointSelection : public YOxBodyNodeSelection
{
    DECLARE_SELECTION(YOxBodyNodeSelection)

public:
    YOxEdgeCenterPointSelection(const TQuRef<YOxMultiBodyNode>& node, const VYxEDGE& edge, const VOxScenePath& path,
                                const PkGePoint3d& point = {}, const BBox& box = {});

    void Draw(VOxGraphicsContext* context, bool isPreview) override;

    void SetTypes() override;
    PkGePoint3d MakePoint(bool inNode = false) const override; // the origin for an edge without a centre
    VYxBODY MakeBody() const override;
};

class YOxEdgeArcRadiusSelection : public YOxBodyNodeSelection
{
    DECLARE_SELECTION(YOxBodyNodeSelection)

public:
    YOxEdgeArcRadiusSelection(const TQuRef<YOxMultiBodyNode>& node, const VYxEDGE& edge, const VOxScenePath& path,
                              const PkGePoint3d& point = {}, const BBox& box = {});

    void Draw(VOxGraphicsContext* context, bool isPreview) override;

    void SetTypes() override;
    // From the centre to where the edge was picked; the diameter there when the edge is closed.
    std::unique_ptr<PkGeCurve3d> MakeCurve(int mainType, bool inNode = false) const override;
};
