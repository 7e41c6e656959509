// Selections of whole parts.
#pragma once

#include "QvSrv/Selection/PartSelectionBase.h"

class QIxPartSelection : public QIxPartSelectionBase
{
    // Answers to 381 and to whatever number the base accepts, so a filter for a base kind can let
    // whole parts through as well.
    QVX_SELECTION_TYPE(QVxSelectionType::Part, QIxPartSelectionBase)

public:
    // The path ends with the node of the part.
    QIxPartSelection(const VOxScenePath& path, const PkGePoint3d& point);

    TQuRef<TQuIDed> GetSelectionObject() const override;
    std::wstring GetTypeName() const override;
    std::vector<std::wstring> Dump_Name() const override;
    // A part ranks with bodies, the same rank that the record of a freeform body holds.
    int Classify() const override { return VOxSelection::Body; }
    using QIxPartSelectionBase::IsEqual;
    bool IsEqual(const SmartPtr<VOxSelection>& other) const override;
    void Draw(VOxGraphicsContext* context, bool isPreview) override;
    BBox BoundingBox() const override;
};
