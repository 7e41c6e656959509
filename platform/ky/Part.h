// A part: features in the order of their history, and the bodies that they make.
#pragma once

#include "JAx/Result.h"
#include "Vy-Qoj/Entity.h"
#include "ky/Component.h"

#include <set>

class KYxBody;
class KYxFeature;

class KYxPart : public KYxComponent
{
    TQU_META(KYxPart)

public:
    static TQuRef<KYxPart> Create(TQuDatabase& database); // a document's own, with metric units

    // Adds a feature at the end of the history and computes it. The error of a feature that can't be computed is for
    // the change request that added it: it takes back everything.
    template <class Feature, class... Arguments> TQuRef<Feature> NewFeature(Arguments&&... arguments)
    {
        TQuRef<Feature> feature = GetFragment()->New<Feature>(std::forward<Arguments>(arguments)...);
        Enter(*feature);
        return feature;
    }

    // Computes what has changed since the last time, from the first changed feature on, and nothing else. The first
    // error ends it; the change request that called it fails then, and the model is as before.
    JAxResult Update();
    void MarkChanged(const KYxFeature& feature);

    std::vector<TQuRef<KYxFeature>> GetAllFeatures() const;
    size_t CountFeatures() const { return m_features.size(); }
    TQuRef<KYxFeature> GetPrevious(const KYxFeature& feature) const; // empty for the first
    std::vector<TQuRef<KYxBody>> GetBodies() const;
    std::vector<VYxBODY> GetSolidModelerBodies() const;

protected:
    void OnLoaded() override;

private:
    friend class KYxBody;

    void Enter(KYxFeature& feature);

    TQuOrderedMap<uint32_t, TQuRef<KYxFeature>> m_features{this, "features"}; // by their place in the history
    TQuOrderedMap<uint32_t, TQuRef<KYxBody>> m_bodies{this, "bodies"};        // by node id
    std::set<uint32_t> m_changed;                                             // places of features to compute
};
