// The selection of a work feature that a request will make: an input of another one, made in the same change.
#pragma once

#include "QvSrv/Selection/Part/PartSelectionBase.h"
#include "QvSrv/WorkFeature/CGRequest.h"

class QVxWorkfeatReqSelection : public QIxPartSelectionBase
{
    DECLARE_SELECTION(QIxPartSelectionBase)

public:
    QVxWorkfeatReqSelection(SmartPtr<QVxCGRequest> request, std::unique_ptr<PkGeEntity3d> geometry,
                            const VOxScenePath& path);

    const SmartPtr<QVxCGRequest>& GetRequest() const { return m_request; }

    // Around what the feature is made from, and a plane's own point.
    BBox BoundingBoxForPlaneInSelectedTargetsSpace() const;

    using QIxPartSelectionBase::IsEqual;
    bool IsEqual(const SmartPtr<VOxSelection>& other) const override;
    std::wstring GetTypeName() const override;
    int Classify() const override;
    void Draw(VOxGraphicsContext* context, bool isPreview) override;
    BBox BoundingBox() const override;
    std::unique_ptr<PkGeEntity3d> AllocPkGeRep() const override { return m_geometry->copy(); }

protected:
    std::wstring GetNameInModel() const override;

private:
    std::vector<PkGePoint3d> GetOutline() const; // in the part; of a point the point

    SmartPtr<QVxCGRequest> m_request;
    std::unique_ptr<PkGeEntity3d> m_geometry;
};
