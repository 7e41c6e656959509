// Selections of the features of parts. One is shown by the faces that it made.
#pragma once

#include "QvSrv/Selection/PartSelectionBase.h"

class KYxFeature;
class QIxBodyNode;

class QIxFeatureSelection : public QIxPartSelectionBase
{
    DECLARE_SELECTION(QIxPartSelectionBase)

public:
    // The path ends with the node of the part.
    QIxFeatureSelection(const TQuRef<KYxFeature>& feature, const VOxScenePath& path, const PkGePoint3d& point);

    const TQuRef<KYxFeature>& Feature() const { return m_feature; }
    TQuRef<QIxBodyNode> GetOutlinedBody() const; // the first that shows something of the feature; empty without one

    TQuRef<TQuIDed> GetSelectionObject() const override;
    bool AllowSorterToDistinguishEqualSelections() const override { return true; } // the nearest of its hits counts
    using QIxPartSelectionBase::IsEqual;
    bool IsEqual(const SmartPtr<VOxSelection>& other) const override;
    uint32_t HashKey() const override;
    void Draw(VOxGraphicsContext* context, bool isPreview) override;
    BBox BoundingBox() const override;

protected:
    std::wstring GetNameInModel() const override;

private:
    TQuRef<KYxFeature> m_feature;
};
