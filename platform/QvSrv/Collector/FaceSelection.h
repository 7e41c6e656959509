// Selections of the faces and edges of bodies that a collector holds.
#pragma once

#include "QvSrv/Collector/SelectionBase.h"

// Adds to the base how a face is drawn and turned into a surface; the entity itself stays in the
// base.
class YOxFaceSelection : public YOxBodyNodeSelection
{
    DECLARE_SELECTION(YOxBodyNodeSelection)

public:
    YOxFaceSelection(const TQuRef<YOxMultiBodyNode>& node, const VYxFACE& face, const VOxScenePath& path,
                     const PkGePoint3d& point = {}, const BBox& box = {})
        : YOxBodyNodeSelection(node, face, path, point, box)
    {
        // Runs after the base has stored node and entity, which GetEntityBox needs. A box that the
        // caller gave is kept, and only an empty one is replaced.
        TakeBoxWhenEmpty(GetEntityBox());
    }

    void Draw(VOxGraphicsContext* context, bool isPreview) override;
    std::unique_ptr<PkGeEntity3d> AllocPkGeRep() const override;
};

// The counterpart for edges, with the same rule for the box.
class YOxEdgeSelection : public YOxBodyNodeSelection
{
    DECLARE_SELECTION(YOxBodyNodeSelection)

public:
    YOxEdgeSelection(const TQuRef<YOxMultiBodyNode>& node, const VYxEDGE& edge, const VOxScenePath& path,
                     const PkGePoint3d& point = {}, const BBox& box = {})
        : YOxBodyNodeSelection(node, edge, path, point, box)
    {
        TakeBoxWhenEmpty(GetEntityBox());
    }

    void Draw(VOxGraphicsContext* context, bool isPreview) override;
    std::unique_ptr<PkGeEntity3d> AllocPkGeRep() const override;
};
