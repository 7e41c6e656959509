// A point of a cloud, the plane on which its points lie there, or the cloud as a whole by a point of its own.
#pragma once

#include "QvSrv/Selection/Part/PartSelectionBase.h"
#include "QvVoObjects/Mesh/PointCloudNode.h"

class QVxPointCloudSelection : public QIxPartSelectionBase
{
    DECLARE_SELECTION(QIxPartSelectionBase)

public:
    using EType = QVxPointCloudBaseNode::EPointCloudFilterType;

    // The path ends with the node, and all geometry is in its coordinates.
    QVxPointCloudSelection(const TQuRef<KYxPointCloudHolder>& holder, const VOxScenePath& path, EType type,
                           const PkGePoint3d& point);
    QVxPointCloudSelection(const TQuRef<KYxPointCloudHolder>& holder, const VOxScenePath& path, const PkGePlane& plane,
                           const BBox& box, const PkGePoint3d& point);

    const TQuRef<KYxPointCloudHolder>& GetHolder() const { return m_holder; }
    EType GetFilterType() const { return m_type; }

    TQuRef<TQuIDed> GetSelectionObject() const override { return m_holder; }
    using QIxPartSelectionBase::IsEqual;
    bool IsEqual(const SmartPtr<VOxSelection>& other) const override;
    void Draw(VOxGraphicsContext* context, bool isPreview) override;
    BBox BoundingBox() const override;
    std::unique_ptr<PkGeEntity3d> AllocPkGeRep() const override;

protected:
    PkGeMatrix3d GetGeometryXform() const override { return NetXform(); }
    bool IsWholeStep() const override { return m_type == QVxPointCloudBaseNode::NodePoint; }
    std::wstring GetNameInModel() const override;

private:
    TQuRef<KYxPointCloudHolder> m_holder;
    EType m_type;
    PkGePlane m_plane; // of that type
    BBox m_box;        // of the points on it
};
