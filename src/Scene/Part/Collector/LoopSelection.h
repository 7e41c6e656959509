// Selections of the loops of edges that bound the faces of bodies that a collector holds.
#pragma once

#include "QvSrv/Collector/SelectionBase.h"

class YOxLoopSelection : public YOxBodyNodeSelection
{
    DECLARE_SELECTION(YOxBodyNodeSelection)

public:
    YOxLoopSelection(const TQuRef<YOxMultiBodyNode>& node, const VYxLOOP& loop, const VOxScenePath& path,
                     const PkGePoint3d& point = {}, const BBox& box = {});

    void Draw(VOxGraphicsContext* context, bool isPreview) override;
    std::unique_ptr<PkGeEntity3d> AllocPkGeRep() const override;

    void SetTypes() override;
    double MakeValue() const override;
};
