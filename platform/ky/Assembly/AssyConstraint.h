// A constraint between the components of an assembly, with the values that it is given.
#pragma once

#include "JAx/Result.h"
#include "WyKernel/Real.h"
#include "ky/Assembly/AssyRule.h"
#include "ky/WorkFeature/WorkReference.h"

#include <optional>

class KYxCompInterfaceConstraint;
class KYxComponentInstance;

class KYxAssyConstraintModifier
{
public:
    enum ESpecificType : uint32_t
    {
        Measure = 2, // a distance or an angle
    };
    friend constexpr ESpecificType TQuLast(ESpecificType) { return Measure; }
    enum ESubType : uint32_t
    {
        Nominal = 0,
        Minimum = 1,
        Maximum = 2,
    };
    friend constexpr ESubType TQuLast(ESubType) { return Maximum; }

    KYxAssyConstraintModifier() = default;
    KYxAssyConstraintModifier(ESpecificType type, ESubType subType, const TQuRef<KYxReal>& real)
        : m_type(type), m_subType(subType), m_real(real)
    {
    }

    ESpecificType GetSpecificType() const { return m_type; }
    ESubType GetSubType() const { return m_subType; }
    const TQuRef<KYxReal>& GetReal() const { return m_real; }

    bool operator==(const KYxAssyConstraintModifier&) const = default;

private:
    template <class Archive> friend void TQuFields(Archive& archive, KYxAssyConstraintModifier& modifier)
    {
        archive(modifier.m_type, modifier.m_subType, modifier.m_real);
    }

    ESpecificType m_type = Measure;
    ESubType m_subType = Nominal;
    TQuRef<KYxReal> m_real;
};

class KYxAssyConstraint : public KYxNode
{
    TQU_META(KYxAssyConstraint)

public:
    enum EType : uint32_t
    {
        Mate = 1,  // holds a distance
        Flush = 2, // the same, and both look the same way
        Angle = 3,
        Tangent = 4,
        Insert = 5,
    };
    friend constexpr EType TQuLast(EType) { return Insert; }
    enum EConstrFlag : uint32_t
    {
        HasMinimum = 2, // with limits the value may be anything between them
        HasMaximum = 4,
        RestsAtNominal = 0x8, // and is the nominal one where nothing else moves the component
        IsOfInterfaces = 0x10,
        IsFirstFlipped = 0x20, // the geometry looks the other way
        IsSecondFlipped = 0x40,
        IsSecondSolution = 0x80, // tangent from outside, or inserted with the circles opposed
    };

    explicit KYxAssyConstraint(EType type = Mate, const std::vector<KYxAssyConstraintModifier>& modifiers = {},
                               uint32_t flags = 0);

    EType GetType() const { return m_type; }
    bool IsConstrFlagOn(uint32_t flag) const { return m_flags & flag; }
    // The solution: 0 tells that it touches from outside, 2 a directed angle or opposed circles.
    bool GetConstraintFlag(uint32_t number) const;
    // It came of two interfaces that match. Planes of a mate then look at each other, otherwise either way.
    bool IsInterfaceResult() const { return IsConstrFlagOn(IsOfInterfaces); }
    virtual bool IsLocked() const { return false; } // by the module that has brought it
    bool IsSuppressed() const { return m_isSuppressed; }
    void SetSuppressed(bool isSuppressed) { m_isSuppressed = isSuppressed; }
    std::vector<KYxAssyConstraintModifier> GetModifiers(KYxAssyConstraintModifier::ESpecificType type,
                                                        KYxAssyConstraintModifier::ESubType subType) const;
    TQuRef<KYxReal> GetValue() const; // the nominal one; empty when it has none

    // What it holds: in an assembly, see KYxAssembly::GetOccurrenceNode.
    const std::vector<KYxWorkReference>& GetReferences() const { return m_references; }
    TQuRef<KYxComponentInstance> GetMoved() const;  // the component with the second piece of geometry
    TQuRef<KYxComponentInstance> GetHolder() const; // that with the first one; empty when it is the assembly's own

    // Both pieces, in the assembly. False while one is missing, or doesn't fit the type any more.
    bool GetGeometry(KYxAssyGeometry& first, KYxAssyGeometry& second) const;
    KYxAssyRule GetRule(bool restsAtNominal = true) const;
    // How far they are from each other, or what angle they have. Nothing without the geometry.
    std::optional<double> Measure() const;
    // The components are there, but not what was constrained of them. Such a constraint holds nothing.
    bool HasLostGeometry() const;
    bool IsWaiting() const; // for a component that isn't loaded, or for a step that isn't computed there
    // The components are where it wants them, or its geometry is missing.
    bool IsKept(bool restsAtNominal = false) const;
    bool IsNew() const { return m_keptValues->empty(); } // it has never held anything
    // It has other values than when the components were put in their places.
    bool IsBehind() const;
    bool HasNewValue() const; // the nominal one
    bool GoesToValue() const; // also between limits
    // Where the second component was picked for it, in the assembly, and to which side the geometry looks there.
    bool GetPin(PkGePoint3d& foot, PkGeVector3d& side) const;

private:
    friend class KYxAssembly;

    std::vector<double> GetValues() const; // and whether they count
    bool HasChangedValue() const;
    PkGeMatrix3d GetPlaceOfFirst() const;
    void NoteKept();
    void NoteSide(); // before a new value moves the components
    void SetModifiers(const std::vector<KYxAssyConstraintModifier>& modifiers);
    void TakeInterface(size_t side, const KYxWorkReference& geometry, const KYxCompInterfaceConstraint& interface);

    TQuValue<EType> m_type{this, Mate, "type"};
    TQuValue<uint32_t> m_flags{this, 0, "flags"};
    TQuValue<std::vector<KYxAssyConstraintModifier>> m_modifiers{this, {}, "modifiers"};
    TQuValue<std::vector<KYxWorkReference>> m_references{this, {}, "references"};
    TQuValue<PkGePoint3d> m_point{this, {}, "point"}; // in the second component
    // About which positive angles count, or where an axis was before it came to lie on the other, seen from the first
    // component. Null until that is known.
    TQuValue<PkGeVector3d> m_turn{this, {}, "turn"};
    TQuValue<bool> m_isSuppressed{this, false, "isSuppressed"};
    TQuValue<std::vector<double>> m_keptValues{this, {}, "keptValues"};
};
