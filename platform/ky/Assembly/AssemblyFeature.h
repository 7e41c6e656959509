// Features of an assembly: they change its components where they stand, not the files of these.
#pragma once

#include "WyKernel/Real.h"
#include "ky/Assembly/OccurrencePath.h"
#include "ky/Part/Feature.h"
#include "ky/Part/OutlineTool.h"

class KYxAssembly;

class KYxAssemblyFeature : public KYxFeature
{
    TQU_META(KYxAssemblyFeature)

public:
    enum EKind : int
    {
        Hole,
        Extrusion,
        Chamfer,
        WeldBead,
        CosmeticWeld,
        Revolution,
        Fillet,
        Sweep,
        PushFace,
        Pattern,
        MidSurface,
        FaceOffset,
        Thread,
        KindCount
    };
    friend constexpr EKind TQuLast(EKind) { return Thread; }

    // What faces say of the feature that made them (vyx::get_feature): parts have features with the same ids.
    static constexpr uint32_t kMark = 0x40000000;

    explicit KYxAssemblyFeature(EKind kind = Hole); // only extrusions do something

    EKind GetKind() const { return m_kind; }
    TQuRef<KYxAssembly> GetAssembly() const;
    virtual bool IsConsumed() const { return m_isConsumed; } // by a later one, below which the browser shows it
    bool IsAfterEOFNode() const { return IsTruncated(); }

    // The body of a component as this feature leaves it, in the component's coordinates; empty when it leaves it alone.
    virtual VYxBODY GetCutBody(const KYxOccurrencePath& /*path*/, const KYxBody& /*body*/) const { return {}; }
    // What it adds to the components: solids, and the volume of welds that are only drawn.
    virtual const std::vector<VYxBODY>& GetAddedBodies() const;
    virtual double GetCosmeticVolume() const { return 0; }

    void FollowHistory() override; // an earlier one may have cut the same
    JAxResult Compute() override { return {}; }
    std::wstring Describe() const override;

    // --- For other modules
    void SetConsumed(bool isConsumed) { m_isConsumed = isConsumed; }

protected:
    void SetKind(EKind kind) { m_kind = kind; }

private:
    TQuValue<EKind> m_kind{this, Hole, "kind"};
    TQuValue<bool> m_isConsumed{this, false, "isConsumed"};
};

struct AssemblyFeatureUtils
{
    // That is made of the sketch; empty when none is.
    static TQuRef<KYxAssemblyFeature> GetOwningAssemblyFeature(const KYxNode& sketch);
};

// Cuts away what lies in a profile that is moved in a direction.
class KYxAssemblyFeatureExtrusion : public KYxAssemblyFeature
{
    TQU_META(KYxAssemblyFeatureExtrusion)

public:
    struct Definition
    {
        std::vector<PkGePoint3d> profile{}; // corners of a plane polygon, in the assembly's coordinates
        PkGeVector3d direction{0, 0, 1};
        std::wstring length{}; // an expression
        // Of the assembly, instead of a profile and a direction: the cut goes up from its outlines.
        TQuRef<KYxPlanarSketch> sketch{};
    };
    struct Cut
    {
        KYxOccurrencePath path;
        TQuRef<KYxBody> body;
        VYxBODY result;
    };

    KYxAssemblyFeatureExtrusion();

    // It cuts the components that are there now, also when they move or change. At least one must be in its way.
    static JAxResult Create(const TQuRef<KYxAssembly>& assembly, const Definition& definition,
                            TQuRef<KYxAssemblyFeatureExtrusion>* created = nullptr);

    const std::vector<Cut>& GetCuts() const; // the bodies that it changes at present
    VYxBODY GetCutBody(const KYxOccurrencePath& path, const KYxBody& body) const override;
    // Its sketch or the outline there, once nobody draws any more. Or there is nothing in its way, though all
    // components are there.
    bool HasLostSource() const;
    std::vector<KYxFeatureDimInfo> GetDimensions() const override;

    JAxResult Compute() override;

protected:
    void OnDependencyChanged() override;

private:
    VYxMaker GetMaker() const { return {GetNodeId() | kMark, 0}; }
    JAxResult CutAll(const KYxOccurrencePath& path, const KYxComponent& component, const VYxBODY& tool,
                     std::vector<Cut>& cuts) const;

    TQuValue<std::vector<PkGePoint3d>> m_profile{this, {}, "profile"};
    TQuValue<PkGeVector3d> m_direction{this, {0, 0, 1}, "direction"};
    TQuValue<TQuRef<KYxPlanarSketch>> m_sketch{this, {}, "sketch"};
    KYxOutlineTool m_tool{this}; // of the sketch
    TQuValue<TQuRef<KYxReal>> m_length{this, {}, "length"};
    TQuVector<TQuRef<KYxNode>> m_participants{this, "participants"}; // component instances
    TQuValue<std::shared_ptr<const std::vector<Cut>>> m_cuts{this};
};
