// Selections of the planes and the point that mark a centre of gravity.
#pragma once

#include "QvSrv/Selection/NodeSelection.h"

class QVxCOGWorkFeatureSelection : public QVxNodeSelection
{
public:
    BBox BoundingBox() const override // of the centre alone, because the rest has its size on the screen only
    {
        const PkGePoint3d center = NetXform() * PkGePoint3d::kOrigin;
        return {center, center};
    }

protected:
    using QVxNodeSelection::QVxNodeSelection;
};

class QVxCOGWorkplaneSelection : public QVxCOGWorkFeatureSelection
{
    DECLARE_SELECTION(QVxCOGWorkFeatureSelection)

public:
    using QVxCOGWorkFeatureSelection::QVxCOGWorkFeatureSelection;

    TQuRef<VOxSceneNode> GetSceneNode() const { return GetPath().Top(); }

    void Draw(VOxGraphicsContext* context, bool isPreview) override;
    std::unique_ptr<PkGeEntity3d> AllocPkGeRep() const override;
};

class QVxCOGWorkpointSelection : public QVxCOGWorkFeatureSelection
{
    DECLARE_SELECTION(QVxCOGWorkFeatureSelection)

public:
    using QVxCOGWorkFeatureSelection::QVxCOGWorkFeatureSelection;

    std::unique_ptr<PkGeEntity3d> AllocPkGeRep() const override;
};
