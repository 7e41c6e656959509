// Selections of silhouettes: the outlines of curved faces of parts.
#pragma once

#include "QvSrv/Selection/Part/BodyNodeSelection.h"
#include "ky/Part/SilhoutteEdge.h"

class QIxSilhoutteEdgeSelection : public QIxBodyNodeSelection
{
    DECLARE_SELECTION(QIxBodyNodeSelection)

public:
    QIxSilhoutteEdgeSelection(const TQuRef<QIxBodyNode>& node, const VYxFACE& face, const VOxScenePath& path,
                              const PkGePoint3d& point, const SmartPtr<KYxSilhoutteEdgeHelper>& helper);

    using QIxBodyNodeSelection::IsEqual;
    bool IsEqual(const SmartPtr<VOxSelection>& other) const override;
    void Draw(VOxGraphicsContext* context, bool isPreview) override;
    BBox BoundingBox() const override;
    // The caller owns the copy. No transform is applied to it, unlike the box from BoundingBox.
    std::unique_ptr<PkGeEntity3d> AllocPkGeRep() const override { return m_helper->GetCurve().copy(); }

private:
    // It must not be null, as comparing, drawing, measuring the box and copying the curve all use
    // it without a check.
    SmartPtr<KYxSilhoutteEdgeHelper> m_helper;
};
