// The base of the selections of work planes, axes and points.
#pragma once

#include "QvSrv/Selection/Part/PartSelectionBase.h"
#include "QvVoObjects/WorkFeature/WorkFeatureNode.h"

class QVxWorkFeatureSelection : public QIxPartSelectionBase
{
public:
    // As a pick in that occurrence of the component would give it, even for a hidden one; null when it isn't shown.
    static SmartPtr<QVxWorkFeatureSelection> Make(const TQuRef<KYxGeometry3>& feature, VOxScenePath component);

    TQuRef<TQuIDed> GetSelectionObject() const override { return GetFeature(); }
    virtual TQuRef<KYxGeometry3> GetFeature() const = 0;
    TQuRef<QVxWorkFeatureNode> GetSceneNode() const; // that ends the path; empty when it is gone

    bool IsHealthy() const override;
    bool CanDelete() const override; // while its component is edited; the origin stays
    using QIxPartSelectionBase::IsEqual;
    // The same feature is selected whether it was picked at a grip or elsewhere.
    bool IsEqual(const SmartPtr<VOxSelection>& other) const override;
    bool ExcludeManipulatorFromIsEqual() const override { return true; }
    uint32_t HashKey() const override;
    void Draw(VOxGraphicsContext* context, bool isPreview) override;
    BBox BoundingBox() const override;
    std::unique_ptr<PkGeEntity3d> AllocPkGeRep() const override;

protected:
    // The path ends with the node of the feature, and the point is in its coordinates.
    using QIxPartSelectionBase::QIxPartSelectionBase;

    bool IsWholeStep() const override { return true; }
    std::unique_ptr<PkGeEntity3d> AllocMeasuredForm() const override; // axes have no end
    std::wstring GetNameInModel() const override;
    KUxPathedObject OnTarget() const override;
    virtual std::vector<PkGePoint3d> GetGrips() const { return {}; } // in the node's coordinates
};
