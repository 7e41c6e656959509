// A constraint between the components of an assembly, with the values that it is given.
#pragma once

#include "JAx/Result.h"
#include "WyKernel/Real.h"
#include "ky/WorkReference.h"

#include <optional>

class KYxComponentInstance;

class KYxAssyConstraintModifier
{
public:
    enum ESpecificType : uint32_t
    {
        Measure = 2, // a distance or an angle
    };
    enum ESubType : uint32_t
    {
        Nominal = 0,
        Minimum = 1,
        Maximum = 2,
    };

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
        Mate = 1, // holds a distance
        Angle = 3,
    };
    enum EConstrFlag : uint32_t
    {
        HasMinimum = 2,
        HasMaximum = 4,
    };

    explicit KYxAssyConstraint(EType type = Mate, const std::vector<KYxAssyConstraintModifier>& modifiers = {},
                               uint32_t flags = 0);

    EType GetType() const { return m_type; }
    bool IsConstrFlagOn(uint32_t flag) const { return m_flags & flag; }
    std::vector<KYxAssyConstraintModifier> GetModifiers(KYxAssyConstraintModifier::ESpecificType type,
                                                        KYxAssyConstraintModifier::ESubType subType) const;
    TQuRef<KYxReal> GetValue() const; // the nominal one; empty when it has none

    // The planes that it holds: in an assembly, see KYxAssembly::GetOccurrenceNode.
    const std::vector<KYxWorkReference>& GetReferences() const { return m_references; }
    TQuRef<KYxComponentInstance> GetMoved() const; // the component with the second plane

    // How far the planes are from each other, or what angle they have. Nothing when one of them is missing.
    std::optional<double> Measure() const;
    // Moves the second component, if it isn't where it belongs. Answers whether it did.
    bool Apply();

private:
    friend class KYxAssembly;

    bool GetPlanes(PkGePlane& first, PkGePlane& second) const;

    TQuValue<EType> m_type{this, Mate, "type"};
    TQuValue<uint32_t> m_flags{this, 0, "flags"};
    TQuValue<std::vector<KYxAssyConstraintModifier>> m_modifiers{this, {}, "modifiers"};
    TQuValue<std::vector<KYxWorkReference>> m_references{this, {}, "references"};
};
