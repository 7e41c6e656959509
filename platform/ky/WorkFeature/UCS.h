// A coordinate system that the user has made: a step in the history of a part or an assembly, with an origin point,
// three axes and three planes of its own, which are there for everything that those of the part's origin are.
#pragma once

#include "ky/Part/Feature.h"
#include "ky/Sketch3d/Line3.h"
#include "ky/Sketch3d/Point3.h"
#include "ky/WorkFeature/Plane.h"
#include "ky/WorkFeature/WorkReference.h"
#include "tqu/Interface.h"

#include <array>
#include <optional>

// Where a coordinate system lies: in a frame that its references give, moved and then turned.
struct KYxUCSOffsetPlacement
{
    enum EReference : uint8_t // points of the model
    {
        Origin,
        XDirection, // the frame's X axis goes towards it
        YDirection, // and its XY plane through this one
        ZDirection,
        ReferenceCount
    };
    enum EValue : uint8_t // along the axes of the frame, and about them
    {
        X,
        Y,
        Z,
        AngleX,
        AngleY,
        AngleZ,
        ValueCount
    };
    using Points = std::array<std::optional<PkGePoint3d>, ReferenceCount>; // none: there is no such reference
    using Values = std::array<double, ValueCount>;

    static PkGeMatrix3d CreateFrame(const Points& points); // without an origin that of the model
    static PkGeMatrix3d Create(const Points& points, const Values& values);

    // Turns about X, then about Y, then about Z, each time about the axes of the frame.
    static PkGeMatrix3d CreateMatrixFromAngles(double x, double y, double z);
    // The angles from which it would be made: those about X and Z up to half a turn, that about Y up to a quarter.
    static void ExtractAnglesFromMatrix(const PkGeMatrix3d& matrix, double& x, double& y, double& z);

    // The point itself, or the centre of a circle or an ellipse; other geometry has none.
    static std::optional<PkGePoint3d> GetPoint(const PkGeEntity3d& geometry);
};

class KYxComponent;

class KYxUCS : public KYxFeature
{
    TQU_META(KYxUCS)

public:
    struct Definition
    {
        std::array<KYxWorkReference, KYxUCSOffsetPlacement::ReferenceCount> references{}; // without a node: none
        std::array<std::wstring, KYxUCSOffsetPlacement::ValueCount> values{};             // as typed; empty: 0
        bool operator==(const Definition&) const = default;
    };

    KYxUCS();

    static JAxResult Create(const TQuRef<KYxComponent>& component, const Definition& definition,
                            TQuRef<KYxUCS>* created = nullptr);
    // It keeps its place in the history, and can refer only to what comes before.
    JAxResult Redefine(const Definition& definition);
    static JAxResult Delete(const TQuRef<KYxUCS>& system); // what is made from it stays as it was at last
    JAxResult Rename(const std::wstring& name) override;

    Definition GetDefinition() const;
    PkGeMatrix3d GetTransform() const; // from its coordinates to those of the component

    TQuRef<KYxPoint3> GetOrigin() const { return Get<KYxPoint3>(6); }
    TQuRef<KYxPlane> GetPlaneYZ() const { return Get<KYxPlane>(0); }
    TQuRef<KYxPlane> GetPlaneXZ() const { return Get<KYxPlane>(1); }
    TQuRef<KYxPlane> GetPlaneXY() const { return Get<KYxPlane>(2); }
    TQuRef<KYxLine3> GetAxisX() const { return Get<KYxLine3>(3); }
    TQuRef<KYxLine3> GetAxisY() const { return Get<KYxLine3>(4); }
    TQuRef<KYxLine3> GetAxisZ() const { return Get<KYxLine3>(5); }
    const std::vector<TQuRef<KYxGeometry3>>& GetGeometries() const { return m_geometries; } // all of these

    // False when the model lost a reference. It stays where it was at last.
    bool IsHealthy() const { return m_isHealthy; }
    bool IsLostForGood() const; // what has made the reference is deleted

    bool IsLostWithout(const std::set<TQuRef<KYxFeature>>& gone) const override;
    void FollowHistory() override;
    JAxResult Compute() override;
    std::wstring Describe() const override;

protected:
    JAxResult DeleteContents() override;
    bool IsWhole() const override;

private:
    template <class Geometry> TQuRef<Geometry> Get(size_t index) const
    {
        return index < m_geometries.size() ? TQuRefCast<Geometry>(m_geometries[index]) : nullptr;
    }
    void CreateGeometries();
    JAxResult SetValues(const Definition& definition);
    std::optional<PkGeMatrix3d> FindTransform() const; // none when a reference is lost

    TQuVector<TQuRef<KYxGeometry3>> m_geometries{this, "geometries"};
    TQuValue<std::vector<KYxWorkReference>> m_references{this, {}, "references"};
    TQuValue<uint32_t> m_hasReference{this, 0, "hasReference"}; // a bit for each, also when it is lost
    TQuVector<TQuRef<KYxReal>> m_parameters{this, "parameters"};
    TQuValue<bool> m_isHealthy{this, true, "isHealthy"};
};

// What other modules may ask about coordinate systems.
class QOxUCSUtil : public QOxStaticInterface
{
public:
    virtual JAxResult GetUCSs(const TQuRef<KYxFragment>& fragment, std::vector<TQuRef<KYxUCS>>& all) const = 0;
    virtual TQuRef<KYxUCS> FindUCS(const TQuRef<KYxFragment>& fragment, const std::wstring& name) const = 0;
    virtual bool IsEditable(const TQuRef<KYxUCS>& system) const = 0;
};
constexpr JAxGUID JAxGuidForQOxUCSUtil = JAxGUID::FromName("QOxUCSUtil");
