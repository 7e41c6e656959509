// A body of a part. Its geometry is the result of the last feature that worked on it.
#pragma once

#include "ky/Feature.h"

class KYxBodyFeature;

class KYxBody : public KYxNode
{
    TQU_META(KYxBody)

public:
    KYxBody();

    TQuRef<KYxPart> GetPart() const;
    VYxBODY GetGeometry() const; // empty until it is computed

    // As it is when the history has come to the feature: what the feature starts from.
    VYxBODY GetGeometryBefore(const KYxFeature& feature) const;
    TQuRef<KYxFeature> GetLastModifierBefore(const KYxFeature& feature) const;
    const std::vector<TQuRef<KYxFeature>>& GetModifiers() const { return m_modifiers; }
    bool IsLostWithout(const std::set<TQuRef<KYxFeature>>& gone) const; // one of these has made it

private:
    friend class KYxBodyFeature;
    friend class KYxPart;

    TQuVector<TQuRef<KYxFeature>> m_modifiers{this, "modifiers"}; // in the order of the history
};
