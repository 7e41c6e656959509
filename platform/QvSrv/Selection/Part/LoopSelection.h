// Selections of the loops of edges that bound the faces of parts.
#pragma once

#include "QvSrv/Selection/Part/BodyNodeSelection.h"

class QIxLoopSelection : public QIxBodyNodeSelection
{
    DECLARE_SELECTION(QIxBodyNodeSelection)

public:
    QIxLoopSelection(const TQuRef<QIxBodyNode>& node, const VYxLOOP& loop, const VOxScenePath& path,
                     const PkGePoint3d& point);

    VYxLOOP GetLoop() const { return VYxLOOP(GetEntity()); }
    VYxFACE GetFace() const; // that it bounds

    void Draw(VOxGraphicsContext* context, bool isPreview) override;
    std::unique_ptr<PkGeEntity3d> AllocPkGeRep() const override;
};
