// A solid or surface of simple shape, as a body of its own or joined to, cut from or intersected with one.
#pragma once

#include "WyKernel/Real.h"
#include "ky/Part/BodyFeature.h"
#include "ky/Part/FaceReach.h"
#include "ky/WorkFeature/WorkReference.h"

#include <string>
#include <vector>

class KYxExtrusion;
struct KYxFeatureHoleDimInfo;

class KYxSolidFeature : public KYxBodyFeature
{
    TQU_META(KYxSolidFeature)

public:
    enum class EShape : uint8_t
    {
        Box,      // from the origin: length, width and height along x, y and z; a negative one goes the other way
        Cylinder, // from the origin along the axis: radius, height
        Cone,     // radius at the origin, radius at the end, height
        Sphere,   // about the origin: radius
        Prism,    // the profile moved along the axis: height
        Sheet,    // the profile itself, a surface body
        Torus,    // about the origin and axis: radius of the ring, radius of the tube
        Hole, // from the origin along the axis: diameter, depth; perhaps those of a counterbore too. Without a depth
              // it goes right through, however thick the body is
    };
    friend constexpr EShape TQuLast(EShape) { return EShape::Hole; }
    enum class EOperation : uint8_t
    {
        NewBody,
        Join,
        Cut,
        Intersect,
    };
    friend constexpr EOperation TQuLast(EOperation) { return EOperation::Intersect; }

    struct Definition
    {
        EShape shape = EShape::Box;
        PkGePoint3d origin{};
        PkGeVector3d axis{0, 0, 1};
        std::vector<PkGePoint3d> profile{};     // of a prism or sheet
        std::vector<std::wstring> dimensions{}; // expressions, in the order above
        EOperation operation = EOperation::NewBody;
        TQuRef<KYxBody> target{}; // of all operations but NewBody
        // Without a target it is the body that the solid meets; it changes all others that this meets.
        bool findsTarget = false;
        // Of the target, or of any body when it makes its own. It begins on this face, where that is nearest to the
        // origin, and follows it. A hole goes into it.
        KYxWorkReference face{};
    };

    KYxSolidFeature();

    // Adds the feature with its parameters and computes it.
    static JAxResult Create(const TQuRef<KYxPart>& part, const Definition& definition,
                            TQuRef<KYxSolidFeature>* feature = nullptr);
    static size_t CountDimensions(EShape shape); // with those that can be left out

    EShape GetShape() const { return m_shape; }
    EOperation GetOperation() const { return m_operation; }
    bool HasCounterbore() const;
    KYxFeatureHoleDimInfo GetHoleSizes() const; // those that it lacks are there too, but internal
    VYxBODY GetTool() const;                    // its own shape, whatever is done with that
    // The same, to be moved so far in that body: what goes right through does so there too, and is open above.
    VYxBODY GetToolFor(const VYxBODY& body, const PkGeVector3d& away = {}, const KYxFeature* step = nullptr) const;
    bool MakesBody() const override { return m_operation == EOperation::NewBody; }
    bool SavesResult() const override { return !MakesBody(); }
    bool Uses(const KYxFeature& other) const override; // it has made the face
    bool IsLostWithout(const std::set<TQuRef<KYxFeature>>& gone) const override;
    bool HasLostSource() const override { return (IsHole() && m_hasLostFace) || KYxBodyFeature::HasLostSource(); }
    void ChangeReferences(const std::function<void(KYxWorkReference&)>& change) override;
    std::vector<KYxFeatureDimInfo> GetDimensions() const override;
    JAxResult Compute() override;
    std::wstring Describe() const override;

    // --- For other modules
    const std::vector<TQuRef<KYxReal>>& GetParameters() const { return m_parameters; }

protected:
    bool IsWhole() const override { return KYxBodyFeature::IsWhole() && TQu::AreAllLoaded(m_parameters.Get()); }

private:
    bool IsHole() const { return m_shape == EShape::Hole; } // which is nothing without its face
    bool GoesThrough() const;
    std::vector<double> GetSizes() const; // fewer than the shape has when some are gone
    TQuRef<KYxExtrusion> FindExtrusion() const;
    PkGeMatrix3d GetGround() const;
    void StandAt(const PkGePoint3d& place);
    kyx::FaceSide FindSide() const;
    void NoteFace();
    void FollowWholeFace();
    void FollowFace();
    bool GoTo(const VYxFACE& face); // false: there is none
    bool HasLostBore(const VYxBODY& body) const;
    VYxBODY MakeHole(const std::vector<double>& sizes, const VYxBODY& body, const PkGeVector3d& away,
                     const KYxFeature& step) const;

    TQuValue<EShape> m_shape{this, EShape::Box, "shape"};
    TQuValue<EOperation> m_operation{this, EOperation::NewBody, "operation"};
    TQuValue<PkGePoint3d> m_origin{this, {}, "origin"};
    TQuValue<PkGeVector3d> m_axis{this, {0, 0, 1}, "axis"};
    TQuValue<std::vector<PkGePoint3d>> m_profile{this, {}, "profile"};
    TQuValue<std::vector<TQuRef<KYxReal>>> m_parameters{this, {}, "parameters"};

    // --- Of what was put on a face
    TQuValue<KYxWorkReference> m_face{this, {}, "face"}; // without a node: it stays where it is
    // There, see GetGround. The origin is the nearest point of the face.
    TQuValue<PkGePoint3d> m_wanted{this, {}, "wanted"};
    TQuValue<_GeomId> m_roundWall{this, {}, "roundWall"};     // in whose middle it is; empty: it belongs to the face
    TQuValue<kyx::FaceSide> m_faceSide{this, {}, "faceSide"}; // of that on the sketch, when it was put there
    TQuValue<PkGeVector3d> m_faceWay{this, {}, "faceWay"};    // that this has gone since, at that place
    TQuValue<bool> m_hasLostFace{this, false, "hasLostFace"};
    TQuValue<bool> m_isFaceHollow{this, false, "isFaceHollow"}; // around a hole
};
