// Selections of component interfaces, and of what came of those that were joined.
#pragma once

#include "QvVoObjects/CompInterfaceNode.h"
#include "VOData/Selection.h"

// The path ends with the glyph.
class QVxCompInterfaceSelection : public VOxSelection
{
    DECLARE_SELECTION(VOxSelection)

public:
    using VOxSelection::VOxSelection;

    TQuRef<QVxCompInterfaceNode> GetInterfaceNode() const { return TQuRefCast<QVxCompInterfaceNode>(GetPath().Top()); }

    void Draw(VOxGraphicsContext* context, bool isPreview) override;
    BBox BoundingBox() const override;
};

class QVxCompositeCompInterfaceSelection : public QVxCompInterfaceSelection
{
    DECLARE_SELECTION(QVxCompInterfaceSelection)

public:
    using QVxCompInterfaceSelection::QVxCompInterfaceSelection;
};

struct QVxInterfaceResultSelectUtil
{
    // The constraint, as it is selected at one of its glyphs.
    static SmartPtr<VOxSelection> CreateSelection(const TQuRef<KYxAssyConstraint>& constraint, const VOxScenePath& path,
                                                  const PkGePoint3d& point);
    static bool IsInterfaceResultSel(const SmartPtr<VOxSelection>& selection);
    static TQuRef<KYxAssyConstraint> GetInterfaceResult(const SmartPtr<VOxSelection>& selection); // empty: is none
};
