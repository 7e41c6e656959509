// A body of a part. Its geometry is the result of the last feature that worked on it.
#pragma once

#include "Vy-Qoj/Entity.h"
#include "ky/Feature.h"

class KYxSolidFeature;

class KYxBody : public KYxNode
{
    TQU_META(KYxBody)

public:
    TQuRef<KYxPart> GetPart() const { return m_part; }
    VYxBODY GetGeometry() const; // empty until it is computed

    // As it is when the history has come to the feature: what the feature starts from.
    VYxBODY GetGeometryBefore(const KYxFeature& feature) const;
    TQuRef<KYxSolidFeature> GetLastModifierBefore(const KYxFeature& feature) const;
    const std::vector<TQuRef<KYxSolidFeature>>& GetModifiers() const { return m_modifiers; }

private:
    friend class KYxSolidFeature;

    TQuValue<TQuRef<KYxPart>> m_part{this, {}, "part"};
    TQuVector<TQuRef<KYxSolidFeature>> m_modifiers{this, "modifiers"}; // in the order of the history
};
