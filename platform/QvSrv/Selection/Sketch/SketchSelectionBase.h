// The base of the selections of what sketches hold, in the plane and in space.
#pragma once

#include "QvSrv/Selection/Part/PartSelectionBase.h"
#include "QvVoObjects/Sketch/SketchNodeBase.h"

class QVxSketchSelectionBase : public QIxPartSelectionBase
{
public:
    TQuRef<TQuIDed> GetSelectionObject() const override { return GetNode(); }
    virtual TQuRef<KYxNode> GetNode() const = 0; // that is selected

    bool IsHealthy() const override { return GetNode() && QIxPartSelectionBase::IsHealthy(); }
    using QIxPartSelectionBase::IsEqual;
    // The same thing is selected wherever it was hit.
    bool IsEqual(const SmartPtr<VOxSelection>& other) const override;
    bool ExcludeManipulatorFromIsEqual() const override { return true; }
    uint32_t HashKey() const override;
    void Draw(VOxGraphicsContext* context, bool isPreview) override;
    BBox BoundingBox() const override;

protected:
    // The path ends with the node of the sketch, and the point is in its coordinates.
    using QIxPartSelectionBase::QIxPartSelectionBase;

    virtual std::vector<TQuRef<KYxNode>> GetShownNodes() const { return {GetNode()}; } // that are seen of it
    std::wstring GetNameInModel() const override;
    KUxPathedObject OnTarget() const override;

private:
    std::vector<TQuRef<VOxDisplayListItem>> GetItems() const; // that show it
};
