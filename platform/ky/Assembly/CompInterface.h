// The interfaces of a component: each says by what geometry the component wants to be assembled, and at what distance
// or angle. Their order is the user's. A composite holds several that belong together.
#pragma once

#include "ky/Assembly/InterfaceUtil.h"
#include "ky/Part/Follower.h"
#include "ky/Sketch3d/Geometry3.h"

class KYxCompInterfaceConstraint;
class KYxComponent;

struct KYxInterfaceLimits
{
    bool usesNominal = false; // without limits the value counts anyway
    bool usesMinimum = false;
    std::wstring minimum{};
    bool usesMaximum = false;
    std::wstring maximum{};

    void Clear() { *this = {}; }
};

// The geometry of an interface as it is in the finished model. It is no step of the history, and no list shows it.
class KYxInterfaceGeometry : public KYxGeometry3
{
    TQU_META(KYxInterfaceGeometry)

public:
    KYxInterfaceGeometry();

    const KYxWorkReference& GetReference() const { return m_reference; }
    void SetReference(const KYxWorkReference& reference) { m_reference = reference; }
    std::unique_ptr<PkGeEntity3d> GetGeometry() const override { return Find(m_reference); } // null once it is lost
    static std::unique_ptr<PkGeEntity3d> Find(const KYxWorkReference& reference);
    std::vector<TQuRefBase> GetNeeds() const override { return {m_reference->node}; }

private:
    TQuValue<KYxWorkReference> m_reference{this, {}, "reference"};
};

class KYxCompInterfaceConstraint : public KYxFollower
{
    TQU_META(KYxCompInterfaceConstraint)

public:
    using Ref = TQuRef<KYxCompInterfaceConstraint>;
    using EType = KYxInterfaceUtil::EConstraintType;

    struct Definition
    {
        std::wstring name{}; // empty: it gets one that tells the type
        EType type = KYxInterfaceUtil::Mate;
        bool isSecondSolution = false;
        bool isFlipped = false; // the direction of the geometry
        KYxWorkReference geometry{};
        PkGePoint3d point{}; // where that was picked, in the component
        std::wstring value{};
        KYxInterfaceLimits limits{};
        std::vector<std::wstring> matchNames{};
        bool isSuppressed = false;
    };

    KYxCompInterfaceConstraint();

    static JAxResult Create(KYxComponent& component, const Definition& definition, Ref* created = nullptr);
    JAxResult Redefine(const Definition& definition); // it keeps its place, and its parameters while their unit fits
    JAxResult SetValue(const std::wstring& value, const KYxInterfaceLimits& limits);
    void Delete(); // a composite with its members, and with its last member the composite

    // --- Order: interfaces of the component stand in it, or in a composite
    static std::vector<Ref> GetAll(const KYxComponent& component); // that are in no composite
    static JAxResult Combine(KYxComponent& component, const std::wstring& name, const std::vector<Ref>& members,
                             Ref* created = nullptr); // where the first of them stands
    Ref GetComposite() const { return TQuRefCast<KYxCompInterfaceConstraint>(m_composite.Get()); }
    std::vector<Ref> GetMembers() const;
    std::vector<Ref> GetSiblings() const; // with itself
    uint32_t GetPosition() const;         // among them, from 1
    JAxResult MoveTo(uint32_t position);
    JAxResult LeaveComposite(); // it then stands behind that

    // --- What it says
    EType GetConType() const { return m_type; }
    bool IsComposite() const { return m_type == KYxInterfaceUtil::Composite; }
    bool IsSecondSolution() const { return m_isSecondSolution; }
    bool IsFlipped() const { return m_isFlipped; }
    const TQuRef<KYxInterfaceGeometry>& GetGeometry() const { return m_geometry; } // none of a composite
    const PkGePoint3d& GetPoint() const { return m_point; }
    const TQuRef<KYxReal>& GetNominal() const { return m_nominal; } // parameters are empty when they aren't used
    const TQuRef<KYxReal>& GetMinimum() const { return m_minimum; }
    const TQuRef<KYxReal>& GetMaximum() const { return m_maximum; }
    bool UsesNominal() const { return m_usesNominal; }
    std::pair<double, double> GetRange() const; // where its value may be: between limits it is free
    const std::vector<std::wstring>& GetMatchNames() const { return m_matchNames; }
    void SetMatchNames(const std::vector<std::wstring>& names) { m_matchNames = names; }
    bool IsSuppressed() const { return m_isSuppressed; }
    void SetSuppressed(bool isSuppressed) { m_isSuppressed = isSuppressed; }

    JAxResult Rename(const std::wstring& name) override; // an empty name gives it its first one

    bool HasGeometry() const { return m_hasGeometry; } // a composite needs none
    JAxResult CheckLimits() const;                     // other parameters may have changed them since

    std::wstring Describe() const override;

protected:
    bool IsWhole() const override;
    void Follow() override;

private:
    static void SetOrder(const std::vector<Ref>& siblings);
    static std::vector<Ref> GetMembersOf(const KYxComponent& component, const Ref& composite);

    JAxResult SetParameter(TQuValue<TQuRef<KYxReal>>& parameter, const std::wstring& text);
    std::wstring NewTypeName() const;

    TQuValue<EType> m_type{this, KYxInterfaceUtil::Mate, "type"};
    TQuValue<bool> m_isSecondSolution{this, false, "isSecondSolution"};
    TQuValue<bool> m_isFlipped{this, false, "isFlipped"};
    TQuValue<TQuRef<KYxInterfaceGeometry>> m_geometry{this, {}, "geometry"};
    TQuValue<PkGePoint3d> m_point{this, {}, "point"};
    TQuValue<PkGeVector3d> m_toPicked{this, {}, "toPicked"}; // from there: the geometry may come back to that place
    TQuValue<TQuRef<KYxReal>> m_nominal{this, {}, "nominal"};
    TQuValue<TQuRef<KYxReal>> m_minimum{this, {}, "minimum"};
    TQuValue<TQuRef<KYxReal>> m_maximum{this, {}, "maximum"};
    TQuValue<bool> m_usesNominal{this, false, "usesNominal"};
    TQuValue<std::vector<std::wstring>> m_matchNames{this, {}, "matchNames"};
    TQuValue<bool> m_isSuppressed{this, false, "isSuppressed"};
    TQuValue<bool> m_hasGeometry{this, true, "hasGeometry"};
    TQuValue<TQuRef<KYxFollower>> m_composite{this, {}, "composite"};
    TQuValue<uint32_t> m_place{this, 0, "place"}; // among the siblings, from 0
};
