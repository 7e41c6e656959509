// A part: features in the order of their history, and the bodies that they make.
#pragma once

#include "JAx/Result.h"
#include "Vy-Qoj/Entity.h"
#include "ky/Body.h"
#include "ky/Component.h"
#include "ky/SavedResults.h"

class KYxPart : public KYxComponent
{
    TQU_META(KYxPart)

public:
    KYxPart();

    static TQuRef<KYxPart> Create(TQuDatabase& database); // a document's own, with metric units

    TQuRef<KYxBody> NewBody();

    // Shows the bodies as they were before the feature; empty: as they are now. What is added meanwhile counts.
    void RollBackTo(const TQuRef<KYxFeature>& feature);
    TQuRef<KYxFeature> GetStopNode() const; // before which the part is seen; empty: at its end
    bool NeedRecomputeForRollback() const { return !IsUpToDate(); }

    std::vector<TQuRef<KYxBody>> GetBodies() const;
    std::vector<VYxBODY> GetSolidModelerBodies() const;
    BBox GetBoundingBox() const override; // of the bodies

protected:
    void OnLoaded() override;

private:
    TQuOrderedMap<uint32_t, TQuRef<KYxBody>> m_bodies{this, "bodies"}; // by node id
    KYxSavedResults m_savedResults{this};
};
