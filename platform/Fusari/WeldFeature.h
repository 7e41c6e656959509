// Welds of an assembly: beads in the corner between two faces, the filling of a gap between two, and welds that are
// only drawn along edges. The faces are flat, or those of shafts and bores. Welds follow the components.
#pragma once

#include "Fusari/WeldEnums.h"
#include "Fusari/WeldGeometry.h"
#include "Windows/Guid.h"
#include "ky/Assembly/AssemblyFeature.h"
#include "ky/Part/Follower.h"
#include "ky/WorkFeature/WorkReference.h"

#include <array>

class KYxWeldFeature;
using KYxWeldFeatures = std::vector<TQuRef<KYxWeldFeature>>;

enum class KYxWeldValue : uint8_t // files hold the order
{
    SmallLeg, // or the throat
    Size,     // the other leg; empty: like the first
    ContourOffset,
    Length, // of each bead of an intermittent weld
    Spacing,
    Number,
    Pitch, // from the start of one bead to that of the next
    StartOffset,
    EndOffset,
    BeadLength,
    Area, // of a cosmetic weld
    Count
};

// What a weld is made from, as dialogs and requests give it.
struct KYxWeldDefinition
{
    enum EKind : int
    {
        Fillet = 1,
        Groove = 2,
        Cosmetic = 3,
    };
    friend constexpr EKind TQuLast(EKind) { return Cosmetic; }
    enum EExtent : int
    {
        ThroughAll = 0, // but for the offsets
        FromTo = 1,
        ByLength = 2, // from the start offset on
    };
    friend constexpr EExtent TQuLast(EExtent) { return ByLength; }
    using Values = std::array<std::wstring, size_t(KYxWeldValue::Count)>; // expressions

    EKind kind = Fillet;
    std::vector<KYxWorkReference> first{}, second{}; // faces; a cosmetic weld has its edges in the first list
    Values values{};
    KYxWeldContourEnum::KYxWeldContourEnumValue contour = KYxWeldContourEnum::Flat;
    bool isThroatGiven = false;
    EExtent extent = ThroughAll;
    KYxWorkReference from{}, to{}; // flat faces or work planes that cross the seam
    bool isFlipped = false;        // offsets and lengths begin at the other end

    // Of grooves: what lies opposite the other face is filled, seen along a straight edge, an axis, or the normal of a
    // plane. Without a direction it goes straight across.
    KYxWorkReference fillDirection{};
    bool isFullFace1 = false, isFullFace2 = false; // up to the face's outline, whatever lies opposite
    bool ignoresInternalLoops = false;
    bool isRadialFill = false; // the rings between shafts and their bores

    bool isAutomaticChain = false, isLoopSelection = false; // how it was picked

    std::wstring& Value(KYxWeldValue value) { return values[size_t(value)]; }
    const std::wstring& Value(KYxWeldValue value) const { return values[size_t(value)]; }
    bool operator==(const KYxWeldDefinition&) const = default;
    template <class Archive> friend void TQuFields(Archive& archive, KYxWeldDefinition& weld)
    {
        for (std::wstring& value : weld.values)
            archive(value);
        archive(weld.kind, weld.first, weld.second, weld.contour, weld.isThroatGiven, weld.extent, weld.from, weld.to,
                weld.isFlipped, weld.fillDirection, weld.isFullFace1, weld.isFullFace2, weld.ignoresInternalLoops,
                weld.isRadialFill, weld.isAutomaticChain, weld.isLoopSelection);
    }
};

// The types of a weld's side.
class KYxFilletWeld
{
public:
    static constexpr JAxGUID g_guid = JAxGUID::FromName("KYxFilletWeld");
};
class KYxGrooveWeld
{
public:
    static constexpr JAxGUID g_guid = JAxGUID::FromName("KYxGrooveWeld");
};
class KYxCosmeticWeld
{
public:
    static constexpr JAxGUID g_guid = JAxGUID::FromName("KYxCosmeticWeld");
};

// The parameters of a weld. A text that was left empty has none.
class KYxWeldSide
{
public:
    KYxWeldSide() = default;
    explicit KYxWeldSide(const TQuRef<KYxWeldFeature>& feature) : m_feature(feature) {}

    explicit operator bool() const { return static_cast<bool>(m_feature); }
    JAxGUID GetTypeId() const;
    TQuRef<KYxReal> GetParameter(KYxWeldValue value) const;

private:
    TQuRef<KYxWeldFeature> m_feature;
};

class KYxWeldFeature : public KYxAssemblyFeature
{
    TQU_META(KYxWeldFeature)

public:
    using Definition = KYxWeldDefinition;

    KYxWeldFeature();

    static JAxResult Create(const TQuRef<KYxAssembly>& assembly, const Definition& definition,
                            TQuRef<KYxWeldFeature>* created = nullptr);
    JAxResult Edit(const Definition& definition); // its kind stays
    Definition GetDefinition() const;             // with the expressions that its parameters have now

    Definition::EKind GetWeldKind() const { return m_definition->kind; }
    KYxWeldSide GetArrowSide() const;
    TQuRef<KYxReal> GetParameter(KYxWeldValue value) const;

    // False once what was welded is gone. It then has no beads, as any weld whose faces don't meet.
    bool IsHealthy() const;
    const JAxResult& GetFault() const { return GetShape().fault; }

    double GetLength() const { return GetShape().length; } // of all its beads, or of its edges
    double GetCrossSectArea() const { return GetShape().area; }
    double GetLeg() const { return GetShape().leg; }       // of a fillet, also when its throat is given
    double GetVolume() const { return GetShape().volume; } // also of a cosmetic weld, which has no bodies

    // All in the coordinates of the assembly.
    const std::vector<VYxBODY>& GetBeads() const { return GetShape().beads; }
    using Seam = std::vector<std::pair<PkGePoint3d, PkGePoint3d>>;
    Seam GetSeam() const; // what is welded of it, as straight pieces
    // The edge or face to which a symbol can be attached, and the point there; without a node while there is no weld.
    KYxWorkReference GetAnchor(PkGePoint3d& point) const;
    PkGeVector3d GetOutside() const { return GetShape().outside; } // from there to where there is room

    TQuRef<KYxFollower> GetSymbol() const; // that describes it; may be empty
    bool IsConsumed() const override { return static_cast<bool>(GetSymbol()); }

    const std::vector<VYxBODY>& GetAddedBodies() const override { return GetBeads(); }
    double GetCosmeticVolume() const override;
    JAxResult Compute() override;
    void ChangeReferences(const std::function<void(KYxWorkReference&)>& change) override;
    void Accept(KYxNodeVisitorWYKernel& visitor) override;
    std::wstring Describe() const override;

private:
    struct Shape
    {
        JAxResult fault{}; // why there is no weld, or not all that was asked for
        std::vector<VYxBODY> beads{};
        KYxSeam seam{};       // what is welded of it
        PkGePoint3d middle{}; // of the bead at which a symbol points
        PkGeVector3d outside{};
        double length = 0, area = 0, volume = 0, leg = 0;
        bool isAtAllPieces = false; // of the picked faces, and not only at those that were picked
    };

    double GetValue(KYxWeldValue value) const;
    const Shape& GetShape() const;
    std::vector<KYxWorkReference> GetReferences() const;
    JAxResult FindFaces(const std::vector<KYxWorkReference>& references, std::vector<KYxWeldFace>& faces) const;
    void LeaveOutFacesApart(Definition& weld) const;
    JAxResult FindBothSides(std::vector<KYxWeldFace>& first, std::vector<KYxWeldFace>& second, bool atAllPieces) const;
    JAxResult GetExtent(const KYxSeam& seam, KYxSeam::Span& span) const;
    JAxResult Divide(const KYxSeam::Span& extent, bool isClosed, std::vector<KYxSeam::Span>& beads) const;
    VYxMaker GetMaker(const std::string& piece) const; // whose name has to stay
    JAxResult GetBead(double angle, KYxWeldGeometry::Bead& bead) const;
    JAxResult GetGap(KYxWeldGeometry::Gap& gap) const;
    JAxResult MakeFillet(Shape& shape) const;
    JAxResult MakeGroove(Shape& shape) const;
    JAxResult MakeCosmetic(Shape& shape) const;
    void Make(Shape& shape) const;
    JAxResult Define(const Definition& definition);

    TQuValue<Definition> m_definition{this, {}, "definition"};
    TQuVector<TQuRef<KYxReal>> m_parameters{this, "parameters"}; // by KYxWeldValue
    TQuValue<std::shared_ptr<const Shape>> m_shape{this};
    TQuValue<bool> m_isLost{this, false, "isLost"}; // without components nobody computes it after opening
};
