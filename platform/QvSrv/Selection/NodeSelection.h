// The base of selections of what a scene shows and no model has: the last node of the path stands for itself.
#pragma once

#include "QvSrv/Selection/Part/PartSelectionBase.h"

class QVxNodeSelection : public QIxPartSelectionBase
{
public:
    using QIxPartSelectionBase::IsEqual;
    bool ExcludeManipulatorFromIsEqual() const override { return true; }
    void Draw(VOxGraphicsContext* context, bool isPreview) override;

protected:
    using QIxPartSelectionBase::QIxPartSelectionBase;

    PkGeMatrix3d GetMatrixInComponent() const { return GetOccNetXForm().inverse() * NetXform(); }
};
