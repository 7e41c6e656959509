// Selections of planes that commands show while they run.
#pragma once

#include "QvSrv/Selection/NodeSelection.h"

class QVxTransientWorkplaneSelection : public QVxNodeSelection
{
    DECLARE_SELECTION(QVxNodeSelection)

public:
    using QVxNodeSelection::QVxNodeSelection;

    BBox BoundingBox() const override;
    std::unique_ptr<PkGeEntity3d> AllocPkGeRep() const override;
};
