// Selections of the dimensions of space sketches.
#pragma once

#include "QvSrv/Selection/CachedSelInterface.h"
#include "Scene/Dimension/FeatureDimensionSelection.h"
#include "ky/Sketch3d/Sketch3d.h"

class J4xConstraintSelection : public QVxFeatureDimensionSelection
{
    DECLARE_SELECTION(QVxFeatureDimensionSelection)

public:
    // The path ends with the node of the sketch.
    J4xConstraintSelection(const TQuRef<KYxSketch3d>& sketch, const TQuRef<QVxFeatureDimensionStateAttr>& attribute,
                           const SmartPtr<QVxFeatureDimensionModelProxy>& proxy, const VOxScenePath& path,
                           const PkGePoint3d& point);

    // As a pick would give it; null when the sketch doesn't show the dimension.
    static JAxSelection* GenerateFromTarget(KUxPathedObject target);

    const TQuRef<KYxSketch3d>& GetSketch3d() const { return m_sketch; }
    virtual TQuRef<KYxConstraint3> GetConstraint() const { return m_constraint; }
    TQuRef<VOxDisplayListItem> GetDlItem() const override;
    bool CanDelete() const override;

protected:
    KUxPathedObject OnTarget() const override;

private:
    TQuRef<KYxSketch3d> m_sketch;
    TQuRef<KYxConstraint3> m_constraint;
};

class J4xBendConstraintSelection : public J4xConstraintSelection
{
    DECLARE_SELECTION(J4xConstraintSelection)

public:
    using J4xConstraintSelection::J4xConstraintSelection;

    TQuRef<KYxBendConstraint> GetBendConstraint() const { return TQuRefCast<KYxBendConstraint>(GetConstraint()); }
    bool CanDelete() const override;
};

// The same where the sketch is shown from cached graphics.
class J4xCacheConstraintSelection : public J4xConstraintSelection, public QVxCachedSelInterface
{
    DECLARE_SELECTION(J4xConstraintSelection)

public:
    J4xCacheConstraintSelection(const VOxCachedRenderItem& item, const SmartPtr<QIxCacheSelectionContext>& context,
                                const VOxScenePath& cachePath);

    ZOxSceneDoc* GetDocument() const; // to which the sketch belongs, or null

    const VOxScenePath& GetSelectedPath() const override { return GetCachePath(); }
    uint32_t HashKey() const override { return 0; }
    using J4xConstraintSelection::IsEqual;
    bool IsEqual(const SmartPtr<VOxSelection>& other) const override;
};
