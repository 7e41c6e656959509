// Selections of the planes and the point that mark a centre of gravity.
#pragma once

#include "QvSrv/Selection/PartSelectionBase.h"

// The base. They lead to no object of the model.
class QVxCOGWorkFeatureSelection : public QIxPartSelectionBase
{
public:
    using QIxPartSelectionBase::IsEqual;
    bool ExcludeManipulatorFromIsEqual() const override { return true; }
    void Draw(VOxGraphicsContext* context, bool isPreview) override;
    BBox BoundingBox() const override // of the centre alone, because the rest has its size on the screen only
    {
        const PkGePoint3d center = NetXform() * PkGePoint3d::kOrigin;
        return {center, center};
    }

protected:
    using QIxPartSelectionBase::QIxPartSelectionBase;

    PkGeMatrix3d GetMatrixInComponent() const { return GetOccNetXForm().inverse() * NetXform(); }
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
