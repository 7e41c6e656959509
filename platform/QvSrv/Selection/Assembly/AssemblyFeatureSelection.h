// Selections of the features of assemblies, each kind with a class and a number of its own, and of what stands for some
// of them in the browser.
#pragma once

#include "QvSrv/Feature/Resources.h"
#include "QvSrv/Selection/Sketch/SketchSelectionBase.h"
#include "ky/Assembly/AssemblyFeature.h"

class QVxAssemblyFeatureSelection : public QIxPartSelectionBase
{
    DECLARE_SELECTION(QIxPartSelectionBase)

public:
    // Of the class for the feature's kind. The path ends with the node of the assembly.
    static SmartPtr<VOxSelection> ConstructAssemblyFeatureSelection(const TQuRef<KYxAssemblyFeature>& feature,
                                                                    const VOxScenePath& path,
                                                                    const PkGePoint3d& point = {});

    const TQuRef<KYxAssemblyFeature>& Feature() const { return m_feature; }

    TQuRef<TQuIDed> GetSelectionObject() const override { return m_feature; }
    bool AllowSorterToDistinguishEqualSelections() const override { return true; } // the nearest of its hits counts
    using QIxPartSelectionBase::IsEqual;
    bool IsEqual(const SmartPtr<VOxSelection>& other) const override;
    uint32_t HashKey() const override;
    void Draw(VOxGraphicsContext* context, bool isPreview) override; // the faces that it has made on components
    BBox BoundingBox() const override;

protected:
    QVxAssemblyFeatureSelection(const TQuRef<KYxAssemblyFeature>& feature, const VOxScenePath& path,
                                const PkGePoint3d& point)
        : QIxPartSelectionBase(path, point), m_feature(feature)
    {
    }

    bool IsWholeStep() const override { return true; }
    std::wstring GetNameInModel() const override;
    KUxPathedObject OnTarget() const override;

private:
    template <class Visit> void ForEachOutline(const Visit& visit) const;

    TQuRef<KYxAssemblyFeature> m_feature;
};

inline constexpr int32_t kQVxAssemblyFeatureTypes[KYxAssemblyFeature::KindCount] = {531, 528, 526, 544, 527, 539, 530,
                                                                                    543, 538, 535, 532, 529, 661};

template <KYxAssemblyFeature::EKind Kind> class QVxAssemblyFeatureSelectionOf : public QVxAssemblyFeatureSelection
{
    DECLARE_SELECTION(QVxAssemblyFeatureSelection)

public:
    QVxAssemblyFeatureSelectionOf(const TQuRef<KYxAssemblyFeature>& feature, const VOxScenePath& path,
                                  const PkGePoint3d& point)
        : QVxAssemblyFeatureSelection(feature, path, point)
    {
    }
};

// A cosmetic weld is drawn as a line, along an edge of a component.
template <KYxAssemblyFeature::EKind Kind>
constinit const VOxSelectionRecord QVxAssemblyFeatureSelectionOf<Kind>::kRecord{
    .type = kQVxAssemblyFeatureTypes[Kind],
    .name = MSG_QV_ASSEMBLY_FEATURE,
    .word = L"assembly feature",
    .rank = Kind == KYxAssemblyFeature::CosmeticWeld ? VOxSelection::Curve : VOxSelection::Body};

using QVxAssemblyFeatureHoleSelection = QVxAssemblyFeatureSelectionOf<KYxAssemblyFeature::Hole>;
using QVxAssemblyFeatureExtrusionSelection = QVxAssemblyFeatureSelectionOf<KYxAssemblyFeature::Extrusion>;
using QVxAssemblyFeatureChamferSelection = QVxAssemblyFeatureSelectionOf<KYxAssemblyFeature::Chamfer>;
using QVxAssemblyFeatureWeldBeadSelection = QVxAssemblyFeatureSelectionOf<KYxAssemblyFeature::WeldBead>;
using QVxAssemblyFeatureCosmeticWeldSelection = QVxAssemblyFeatureSelectionOf<KYxAssemblyFeature::CosmeticWeld>;
using QVxAssemblyFeatureRevolutionSelection = QVxAssemblyFeatureSelectionOf<KYxAssemblyFeature::Revolution>;
using QVxAssemblyFeatureFilletSelection = QVxAssemblyFeatureSelectionOf<KYxAssemblyFeature::Fillet>;
using QVxAssemblyFeatureSweepSelection = QVxAssemblyFeatureSelectionOf<KYxAssemblyFeature::Sweep>;
using QVxAssemblyFeaturePushFaceSelection = QVxAssemblyFeatureSelectionOf<KYxAssemblyFeature::PushFace>;
using QVxAssemblyFeaturePatternSelection = QVxAssemblyFeatureSelectionOf<KYxAssemblyFeature::Pattern>;
using QVxAssemblyFeatureMidSurfaceSelection = QVxAssemblyFeatureSelectionOf<KYxAssemblyFeature::MidSurface>;
using QVxAssemblyFeatureFaceOffsetSelection = QVxAssemblyFeatureSelectionOf<KYxAssemblyFeature::FaceOffset>;
using QVxAssemblyFeatureThreadSelection = QVxAssemblyFeatureSelectionOf<KYxAssemblyFeature::Thread>;

// The entry of the browser that holds all of them; no view shows it. The path ends with the node of the assembly.
class QVxAssemblyFeaturesFolderSelection : public QIxPartSelectionBase
{
    DECLARE_SELECTION(QIxPartSelectionBase)

public:
    using QIxPartSelectionBase::QIxPartSelectionBase;

    void Draw(VOxGraphicsContext*, bool) override {}
    BBox BoundingBox() const override { return {}; }
};

// A whole sketch of the assembly. The path ends with its node.
class QVxAssemblyFeatureSketchSelection : public QVxSketchSelectionBase
{
    DECLARE_SELECTION(QIxPartSelectionBase)

public:
    QVxAssemblyFeatureSketchSelection(const TQuRef<KYxPlanarSketch>& sketch, const VOxScenePath& path,
                                      const PkGePoint3d& point);

    const TQuRef<KYxPlanarSketch>& GetSketch() const { return m_sketch; }
    TQuRef<KYxAssemblyFeature> GetFeature() const; // that is made from it; empty when none is
    TQuRef<KYxNode> GetNode() const override { return m_sketch; }
    bool CanDelete() const override; // unless it is being edited

protected:
    bool IsWholeStep() const override { return true; }

private:
    TQuRef<KYxPlanarSketch> m_sketch;
};
