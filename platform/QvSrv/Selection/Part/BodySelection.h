// Selections of whole bodies of parts.
#pragma once

#include "QvSrv/Selection/Part/PartSelectionBase.h"

class QIxBodyNode;

// Remembers the node and not the body, so what the node shows is asked anew at each call. No face
// or edge under the pick is kept.
class QIxBodySelection : public QIxPartSelectionBase
{
    DECLARE_SELECTION(QIxPartSelectionBase)

public:
    QIxBodySelection(const TQuRef<QIxBodyNode>& node, const VOxScenePath& path, const PkGePoint3d& point);

    const TQuRef<QIxBodyNode>& BodyNode() const { return m_node; }

    TQuRef<TQuIDed> GetSelectionObject() const override;                           // the body
    bool AllowSorterToDistinguishEqualSelections() const override { return true; } // the nearest of its hits counts
    using QIxPartSelectionBase::IsEqual;
    bool IsEqual(const SmartPtr<VOxSelection>& other) const override;
    void Draw(VOxGraphicsContext* context, bool isPreview) override;
    BBox BoundingBox() const override;
    // The same for each body, so the node needn't be asked.
    void SetTypes() override { QIxPartSelectionBase::SetTypes(MeasuredPart, 0, OtherGeom); }
    VYxShape MakeShape() const override;

protected:
    std::wstring GetNameInModel() const override;

private:
    // May be null; Draw then does nothing, and the box and the shape are empty.
    TQuRef<QIxBodyNode> m_node;
};
