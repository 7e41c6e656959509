// Selections of whole parts.
#pragma once

#include "QvSrv/Selection/Part/PartSelectionBase.h"

// Stands for a part as one object, while its drawing and shape are gathered from its bodies.
class QIxPartSelection : public QIxPartSelectionBase
{
    DECLARE_SELECTION(QIxPartSelectionBase)

public:
    // The path ends with the node of the part.
    QIxPartSelection(const VOxScenePath& path, const PkGePoint3d& point);

    TQuRef<TQuIDed> GetSelectionObject() const override;
    using QIxPartSelectionBase::IsEqual;
    bool IsEqual(const SmartPtr<VOxSelection>& other) const override;
    void Draw(VOxGraphicsContext* context, bool isPreview) override;
    BBox BoundingBox() const override;
    void SetTypes() override { QIxPartSelectionBase::SetTypes(MeasuredPart, 0, OtherGeom); }
    VYxShape MakeShape() const override;

protected:
    std::wstring GetNameInModel() const override;

private:
    // Each is the path of the selection with a body node pushed onto it; the list is empty when
    // the path doesn't end with a part node.
    std::vector<VOxScenePath> GetBodyPaths() const;
};
