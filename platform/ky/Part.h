// A part: features in the order of their history, and the bodies that they make.
#pragma once

#include "JAx/Result.h"
#include "Vy-Qoj/Entity.h"
#include "ky/Body.h"
#include "ky/Component.h"
#include "ky/SavedResults.h"
#include "pkge232/BBox.h"

#include <set>

class KYxGeometry3;

class KYxPart : public KYxComponent
{
    TQU_META(KYxPart)

public:
    KYxPart();

    static TQuRef<KYxPart> Create(TQuDatabase& database); // a document's own, with metric units

    // Adds a feature at the end of the history. It is computed by the next Update.
    template <class Feature> TQuRef<Feature> NewFeature(const std::wstring& kind)
    {
        TQuRef<Feature> feature = GetFragment()->New<Feature>();
        Enter(*feature, kind);
        return feature;
    }
    TQuRef<KYxBody> NewBody();

    // Computes what has changed since the last time, from the first changed feature on, and nothing else. The first
    // error ends it; the change request that called it fails then, and the model is as before.
    JAxResult Update();
    void MarkChanged(const KYxFeature& feature);
    bool IsUpToDate() const { return m_changed.empty(); }

    std::vector<TQuRef<KYxFeature>> GetAllFeatures() const; // of the history
    // The planes YZ, XZ and XY, the axes X, Y and Z, and the centre point. Every part has them, before its history.
    std::vector<TQuRef<KYxGeometry3>> GetOriginFeatures() const;
    // Those of the origin first, and in their places those of coordinate systems.
    std::vector<TQuRef<KYxGeometry3>> GetWorkFeatures() const;
    TQuRef<KYxFeature> GetFeature(uint32_t place) const; // in the history; empty when there is none
    size_t CountFeatures() const { return m_features.size(); }
    TQuRef<KYxFeature> GetPrevious(const KYxFeature& feature) const; // empty for the first
    // Shows the bodies as they were before the feature; empty: as they are now. What is added meanwhile counts.
    void RollBackTo(const TQuRef<KYxFeature>& feature);
    TQuRef<KYxFeature> GetStopNode() const; // before which the part is seen; empty: at its end
    bool NeedRecomputeForRollback() const { return !IsUpToDate(); }

    std::vector<TQuRef<KYxBody>> GetBodies() const;
    std::vector<VYxBODY> GetSolidModelerBodies() const;
    BBox GetBoundingBox() const; // of the bodies

protected:
    void OnLoaded() override;

private:
    void CreateOrigin();
    void Enter(KYxFeature& feature, const std::wstring& kind);
    std::wstring NewName(const std::wstring& kind); // "Box1", "Box2", …

    TQuOrderedMap<uint32_t, TQuRef<KYxFeature>> m_features{this, "features"}; // by their place in the history
    TQuOrderedMap<uint32_t, TQuRef<KYxBody>> m_bodies{this, "bodies"};        // by node id
    TQuOrderedMap<std::wstring, uint32_t> m_lastNumbers{this, "lastNumbers"}; // in names, by kind
    KYxSavedResults m_savedResults{this};
    std::set<uint32_t> m_changed; // places of features to compute
};
