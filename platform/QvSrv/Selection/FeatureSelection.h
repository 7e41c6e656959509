// Selections of the features of parts. One is shown by the faces that it made.
#pragma once

#include "QvSrv/Selection/PartSelectionBase.h"

class KYxFeature;

class QIxFeatureSelection : public QIxPartSelectionBase
{
    QVX_SELECTION_TYPE(QVxSelectionType::Feature, QIxPartSelectionBase)

public:
    // The path ends with the node of the part.
    QIxFeatureSelection(const TQuRef<KYxFeature>& feature, const VOxScenePath& path, const PkGePoint3d& point);

    const TQuRef<KYxFeature>& Feature() const { return m_feature; }

    TQuRef<TQuIDed> GetSelectionObject() const override;
    std::wstring GetTypeName() const override;
    std::vector<std::wstring> Dump_Name() const override;
    int Classify() const override { return VOxSelection::Body; }
    bool AllowSorterToDistinguishEqualSelections() const override { return true; } // the nearest of its hits counts
    using QIxPartSelectionBase::IsEqual;
    bool IsEqual(const SmartPtr<VOxSelection>& other) const override;
    uint32_t HashKey() const override;
    void Draw(VOxGraphicsContext* context, bool isPreview) override;
    BBox BoundingBox() const override;

private:
    TQuRef<KYxFeature> m_feature;
};
