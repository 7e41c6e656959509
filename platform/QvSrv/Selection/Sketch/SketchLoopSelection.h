// Selections of what several sketch curves form together: a loop or a chain, the region inside a loop, and a path
// through space. A pick of one of the curves stands for them.
#pragma once

#include "QvSrv/Selection/Sketch/Sketch3dSelection.h"
#include "QvSrv/Selection/Sketch/SketchGeomSelections.h"
#include "ky/Sketch/Loop.h"

// Measured by its length.
class WUxCurveLoopSelection : public WUxCurveSelection
{
    DECLARE_SELECTION(WUxCurveSelection)

public:
    WUxCurveLoopSelection(const WUxCurveSelection& pick, KYxLoopPtr loop);

    const KYxLoopPtr& GetLoop() const { return m_loop; }

    bool IsThere() const override { return WUxCurveSelection::IsThere() && m_loop->IsThere(); }
    using WUxCurveSelection::IsEqual;
    bool IsEqual(const SmartPtr<VOxSelection>& other) const override; // whichever of its curves was picked
    uint32_t HashKey() const override { return QIxPartSelectionBase::HashKey(); }
    bool CanDelete() const override { return false; }
    void Draw(VOxGraphicsContext* context, bool isPreview) override;
    BBox BoundingBox() const override;
    std::unique_ptr<PkGeEntity3d> AllocPkGeRep() const override { return nullptr; }

    void SetTypes() override;
    double MakeValue() const override;
    VYxShape MakeShape() const override;

private:
    KYxLoopPtr m_loop;
};

// Measured by its area.
class WUxCurveAreaSelection : public WUxCurveLoopSelection
{
    DECLARE_SELECTION(WUxCurveLoopSelection)

public:
    using WUxCurveLoopSelection::WUxCurveLoopSelection;

    void SetTypes() override;
    double MakeValue() const override;
};

// Measured by its length.
class J4xCurveLoopSelection : public J4xCurveSelection
{
    DECLARE_SELECTION(J4xCurveSelection)

public:
    J4xCurveLoopSelection(const J4xCurveSelection& pick, std::vector<KYxCurve3Traversal> path);

    bool IsThere() const override;
    using J4xCurveSelection::IsEqual;
    bool IsEqual(const SmartPtr<VOxSelection>& other) const override;
    uint32_t HashKey() const override { return QIxPartSelectionBase::HashKey(); }
    bool CanDelete() const override { return false; }
    std::unique_ptr<PkGeEntity3d> AllocPkGeRep() const override { return nullptr; }

    void SetTypes() override;
    double MakeValue() const override;
    VYxShape MakeShape() const override;

protected:
    std::vector<TQuRef<KYxNode>> GetShownNodes() const override;

private:
    std::vector<KYxCurve3Traversal> m_curves;
};
