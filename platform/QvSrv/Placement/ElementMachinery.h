// What one argument of a feature template does with what the user gives for it. Commands and previews know arguments
// only through these.
#pragma once

#include "KU/SelectionSet.h"
#include "VOData/Selection.h"
#include "ky/Instance.h"
#include "ky/Template/TemplateFeature.h"
#include "ky/WorkFeature/Transform.h"
#include "tqu/Owned.h"

#include <map>
#include <optional>
#include <unordered_map>

class KYxPlanarSketch;
class QVxCatalogPlacementDataCtx;
class QVxPlacementInterfaceElementCtx;

class QVxInterfaceElementMachinery
{
public:
    static constexpr int kTransformRole = 2;

    static std::unique_ptr<QVxInterfaceElementMachinery> Make(QVxPlacementInterfaceElementCtx& element);

    explicit QVxInterfaceElementMachinery(QVxPlacementInterfaceElementCtx& element) : m_element(element) {}
    QVxInterfaceElementMachinery(const QVxInterfaceElementMachinery&) = delete;
    QVxInterfaceElementMachinery& operator=(const QVxInterfaceElementMachinery&) = delete;
    virtual ~QVxInterfaceElementMachinery() = default;

    QVxPlacementInterfaceElementCtx& GetElementCtx() const { return m_element; }
    TQuRef<KYxTemplateArg> GetArg() const;
    virtual int32_t GetKind() const; // as KYxTemplateArg has them
    virtual int32_t GetOrderKey() const;
    virtual int GetRole() const { return 0; } // kTransformRole: it places the feature

    // Another argument that already says what this one is. The user isn't asked then.
    const TQuRef<KYxNode>& GetDriver() const { return m_driver; }
    bool IsReversed() const { return m_isReversed; }
    void SetReversed(bool isReversed) { m_isReversed = isReversed; }

    virtual void Update() {} // takes the pick as it is now

    // Gives the template what was picked. An error when there is nothing that the argument can use.
    virtual JAxResult UpdatePlacement(QVxCatalogPlacementDataCtx& context);
    // Where the feature then stands in the part.
    virtual PkGeMatrix3d GetPlacementTransform(const QVxCatalogPlacementDataCtx& context) const;
    // The state of the feature: a KYxTransform for the role above, a KYxReal for a number.
    virtual TQuRef<KYxNode> GetResult() const;

    virtual KYxTemplateValue GetValue() const;            // for the request
    virtual void SetValue(const KYxTemplateValue& value); // of a feature that is edited

    // --- For other modules
    void SetDriver(const TQuRef<KYxNode>& driver) { m_driver = driver; }

protected:
    KYxTemplateValue m_stored; // what the edited feature was made with

private:
    QVxPlacementInterfaceElementCtx& m_element;
    TQuRef<KYxNode> m_driver;
    bool m_isReversed = false;
};

// --- Geometry to pick ------------------------------------------------------------------------------------------------

class QVxGeometryElementMachinery : public QVxInterfaceElementMachinery
{
public:
    using QVxInterfaceElementMachinery::QVxInterfaceElementMachinery;

    // What an edited feature was made with, in the coordinates of the part. It holds until the user picks another.
    KYxWorkReference GetStoredReference() const;

    JAxResult UpdatePlacement(QVxCatalogPlacementDataCtx& context) override;
    KYxTemplateValue GetValue() const override;
};

class QVxVertexElementMachinery : public QVxGeometryElementMachinery
{
public:
    using QVxGeometryElementMachinery::QVxGeometryElementMachinery;
};

class QVxPlaneElementMachinery : public QVxGeometryElementMachinery
{
public:
    using QVxGeometryElementMachinery::QVxGeometryElementMachinery;
};

class QVxCurveElementMachinery : public QVxGeometryElementMachinery
{
public:
    using QVxGeometryElementMachinery::QVxGeometryElementMachinery;
};

class QVxSurfaceElementMachinery : public QVxGeometryElementMachinery
{
public:
    using QVxGeometryElementMachinery::QVxGeometryElementMachinery;

    int32_t GetSurfaceKind() const { return GetArg()->GetVariant(); }
};

class QVxMatchedFaceElementMachinery : public QVxGeometryElementMachinery
{
public:
    using QVxGeometryElementMachinery::QVxGeometryElementMachinery;

    const TQuRef<KYxNode>& GetSecondDriver() const { return m_secondDriver; }

    // --- For other modules
    void SetSecondDriver(const TQuRef<KYxNode>& driver) { m_secondDriver = driver; }

private:
    TQuRef<KYxNode> m_secondDriver;
};

class QVxMatchedEdgeElementMachinery : public QVxGeometryElementMachinery
{
public:
    using QVxGeometryElementMachinery::QVxGeometryElementMachinery;

    int32_t ProviderType() const { return GetArg()->GetVariant(); }
};

// --- Places of sketches ----------------------------------------------------------------------------------------------

// What both kinds have: a sketch, its KYxTransform, and a turn that is just being made.
class QVxSketchElementMachinery : public QVxInterfaceElementMachinery
{
public:
    using QVxInterfaceElementMachinery::QVxInterfaceElementMachinery;

    int GetRole() const override { return kTransformRole; }
    TQuRef<KYxTransform> GetTransform() const { return TQuRefCast<KYxTransform>(GetResult()); }
    TQuRef<KYxPlanarSketch> PlanarSketch() const; // of the template

    // From the sketch to the part, with what the user has moved and turned since he picked.
    PkGeMatrix3d GetPlacementTransform(const QVxCatalogPlacementDataCtx& context) const override;
    PkGeMatrix3d GetPlacementMatrix() const;

    // Radians. What is current belongs to the drag that goes on.
    double GetCurrentRotate() const { return m_currentAngle; }
    void SetCurrentRotate(double angle) { m_currentAngle = angle; }
    virtual void AbsorbCurrentTransRot();
    virtual void DropCurrentTransRot(); // the drag was cancelled

protected:
    virtual PkGeMatrix3d GetNetTransform() const = 0; // of what was moved and turned, in the sketch

    PkGeMatrix3d m_face;
    double m_absorbedAngle = 0, m_currentAngle = 0;
};

class QVxSketchPlaneElementMachinery : public QVxSketchElementMachinery
{
public:
    explicit QVxSketchPlaneElementMachinery(QVxPlacementInterfaceElementCtx& element);

    // That the sketch stands on, with its origin at the picked point.
    PkGePlane GetPlane() const;
    bool HasStoredPlacement() const { return !m_stored.picks.empty(); } // the feature is edited
    const PkGePoint3d& GetOriginPoint() const { return m_originPoint; } // of the sketch, that goes there
    void SetOriginPoint(const PkGePoint3d& point) { m_originPoint = point; }

    // Along the axes of the plane.
    void SetCurrentTrans(double x, double y) { m_current = {x, y}; }
    void AbsorbCurrentTransRot() override;
    void DropCurrentTransRot() override;

    // --- An axis of the sketch can follow an edge or a work axis
    void SetAligned(bool isAligned, bool isXAligned);
    const SmartPtr<ZOxSelectionSet>& GetAxisSelections() const { return m_axes; }
    const SmartPtr<ZOxSelectionSet>& GetAcceptedAxes() const { return m_acceptedAxes; }
    // Turns the sketch to the accepted axis. With the flag what was turned by hand before is forgotten.
    void Recompute(bool resetsAngle);

    // The user is about to pick the plane or the axis: what was moved or turned is forgotten with the next pick.
    void SetPicking(bool isPicking);
    void DropPick(); // he doesn't pick another one after all: everything is as before

    void Update() override;
    JAxResult UpdatePlacement(QVxCatalogPlacementDataCtx& context) override;
    KYxTemplateValue GetValue() const override;
    void SetValue(const KYxTemplateValue& value) override;

    // --- For other modules
    bool IsAligned() const { return m_isAligned; }

protected:
    PkGeMatrix3d GetNetTransform() const override;

private:
    JAxResult TakePick(bool isNew);

    PkGePlane m_plane; // with the origin of the part
    PkGePoint3d m_originPoint;
    PkGeVector2d m_absorbed, m_current;
    bool m_isAligned = false, m_isXAligned = false;
    struct Before // the user began to pick
    {
        SmartPtr<ZOxSelectionSet> picks = MakeCounted<ZOxSelectionSet>();
        SmartPtr<VOxSelection> taken{};
        PkGePlane plane{};
        PkGeMatrix3d face{};
        PkGeVector2d moved{};
        double angle = 0;
    };
    std::optional<Before> m_before;
    SmartPtr<ZOxSelectionSet> m_axes = MakeCounted<ZOxSelectionSet>();
    SmartPtr<ZOxSelectionSet> m_acceptedAxes = MakeCounted<ZOxSelectionSet>();
    SmartPtr<VOxSelection> m_taken; // for which the place was computed
    PkGePoint3d m_takenAt;          // the cursor goes on over the same one
};

class QVxPunchToolElementMachinery : public QVxSketchElementMachinery
{
public:
    using QVxSketchElementMachinery::QVxSketchElementMachinery;

    // One for each centre point, from the first stamp's place: whose own one is the identity.
    std::vector<TQuRef<KYxTransform>> GetRelativeTransforms() const;
    void StandAt(size_t stamp); // the sketch of the template, which otherwise is at the first one
    void ClearCenterPoints();

    JAxResult UpdatePlacement(QVxCatalogPlacementDataCtx& context) override;
    KYxTemplateValue GetValue() const override;
    void SetValue(const KYxTemplateValue& value) override;

protected:
    PkGeMatrix3d GetNetTransform() const override;

private:
    std::vector<KYxWorkReference> GetPoints() const;

    std::vector<TQuOwned<KYxTransform>> m_stamps;
    std::vector<PkGePlane> m_planes; // of the stamps, from their centre points
};

// --- Values ----------------------------------------------------------------------------------------------------------

class QVxRealElementMachinery : public QVxInterfaceElementMachinery
{
public:
    using QVxInterfaceElementMachinery::QVxInterfaceElementMachinery;

    TQuRef<KYxReal> GetParameter() const { return TQuRefCast<KYxReal>(GetResult()); } // of the template

    std::wstring GetText() const;
    // The expression may name parameters of the part, which the template doesn't know: it gets what that comes to.
    JAxResult SetText(std::wstring_view text, double value);
    void SetValue(const KYxTemplateValue& value) override;
    void ForgetText() { m_stored.text.clear(); } // it has the value of the template again

private:
    std::wstring m_ownText, m_ownEquation; // of the template, before the user typed something else
};

class QVxTableElementMachinery : public QVxInterfaceElementMachinery
{
public:
    using QVxInterfaceElementMachinery::QVxInterfaceElementMachinery;

    int GetActiveRow() const { return m_activeRow; }
    void SetActiveRow(int row) { m_activeRow = row; }

private:
    int m_activeRow = 0;
};

// Names by which geometry of the template is known in the part.
using KYxNodes = std::vector<TQuRef<KYxNode>>;
using KYxTemplateArgFeatureMap = std::map<TQuRef<KYxTemplateArg>, TQuRef<KYxFeature>>;
using YIxName = _GeomId;
template <> struct std::hash<YIxName>
{
    size_t operator()(const YIxName& name) const { return std::hash<std::string>()(name.text); }
};
using YIxNameMap = std::unordered_map<YIxName, YIxName>;

class KYxSolvedSubstitutionMap : public KYxNode
{
    TQU_META(KYxSolvedSubstitutionMap)

public:
    KYxSolvedSubstitutionMap();

    void Set(const YIxName& name, const YIxName& replacement) { m_names.Set(name, replacement); }

private:
    TQuOrderedMap<YIxName, YIxName> m_names{this, "names"};
};

class QVxSolvedSubstMapElementMachinery : public QVxInterfaceElementMachinery
{
public:
    using QVxInterfaceElementMachinery::QVxInterfaceElementMachinery;

    // Names that lead nowhere are replaced in the nodes, and in the features of the arguments.
    JAxResult PostProcessDangNames(QVxCatalogPlacementDataCtx& context, const KYxTemplateArgFeatureMap& features,
                                   const KYxNodes& nodes, const YIxNameMap& names);
    // Notes by what names the instance knows what was picked for the argument. False when nothing was.
    static bool UpdateExtractorNameTable(KYxSolvedSubstitutionMap& map, KYxTemplateArg& arg, KYxInstance& instance);
};
