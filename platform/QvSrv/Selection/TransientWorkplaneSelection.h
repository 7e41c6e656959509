// Selections of the planes that commands show while they run. They lead to no object of the model.
#pragma once

#include "QvSrv/Selection/PartSelectionBase.h"
#include "QvVoObjects/TransientWorkplaneNode.h"

class QVxTransientWorkplaneSelection : public QIxPartSelectionBase
{
    DECLARE_SELECTION(QIxPartSelectionBase)

public:
    using QIxPartSelectionBase::QIxPartSelectionBase;

    using QIxPartSelectionBase::IsEqual;
    void Draw(VOxGraphicsContext* context, bool isPreview) override;
    BBox BoundingBox() const override;
    std::unique_ptr<PkGeEntity3d> AllocPkGeRep() const override;

private:
    TQuRef<QVxTransientWorkplaneNode> GetNode() const { return TQuRefCast<QVxTransientWorkplaneNode>(GetPath().Top()); }
};
