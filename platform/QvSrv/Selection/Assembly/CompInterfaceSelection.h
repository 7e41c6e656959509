// Selections of component interfaces, and of what came of those that were joined.
#pragma once

#include "QvVoObjects/Assembly/CompInterfaceNode.h"
#include "VOData/Selection.h"
#include "ky/Assembly/CompInterfaceQuery.h"

// The path ends with the glyph.
class QVxCompInterfaceSelection : public VOxSelection
{
    DECLARE_SELECTION(VOxSelection)

public:
    using VOxSelection::VOxSelection;
    explicit QVxCompInterfaceSelection(const TQuRef<KYxCompInterfaceConstraint>& interface); // in its own document

    TQuRef<QVxCompInterfaceNode> GetInterfaceNode() const { return TQuRefCast<QVxCompInterfaceNode>(GetPath().Top()); }
    // False when the interface is gone, and without the flag for a member of a composite. The query is that of its
    // document, or null.
    bool GetInterfaceId(KYxInterfaceId& id, QOxQueryCompInterface*& query, bool isMemberToo) const;

    // Only what belongs to the component that the user edits can be changed.
    bool CanEdit() const; // composites can't
    bool CanToggleSuppression() const;
    bool CanDelete() const override;
    JAxResult Delete(SmartPtr<ZOxChangeRequest>& request) override;

    bool IsHealthy() const override;
    TQuRef<TQuIDed> GetPatient() const override;

    const JAxHierPath* GetHierPath(const std::type_info& type, bool allowDerived = true) override;
    void Draw(VOxGraphicsContext* context, bool isPreview) override;
    BBox BoundingBox() const override;

protected:
    std::wstring GetNameInModel() const override;
};

class QVxCompositeCompInterfaceSelection : public QVxCompInterfaceSelection
{
    DECLARE_SELECTION(QVxCompInterfaceSelection)

public:
    using QVxCompInterfaceSelection::QVxCompInterfaceSelection;
};

struct QVxInterfaceResultSelectUtil
{
    static const std::type_info& GetSelectionClass(); // for filters
    // The constraint, as it is selected at one of its glyphs.
    static SmartPtr<VOxSelection> CreateSelection(const TQuRef<KYxAssyConstraint>& constraint, const VOxScenePath& path,
                                                  const PkGePoint3d& point);
    static bool IsInterfaceResultSel(const SmartPtr<VOxSelection>& selection);
    static TQuRef<KYxAssyConstraint> GetInterfaceResult(const SmartPtr<VOxSelection>& selection); // empty: is none

    // Only those of the assembly that the user edits.
    static bool CanEditInterfaceResult(const SmartPtr<VOxSelection>& selection);
    static bool CanSuppressInterfaceResult(const SmartPtr<VOxSelection>& selection)
    {
        return CanEditInterfaceResult(selection);
    }
};
