// A part: features in the order of their history, and the bodies that they make.
#pragma once

#include "JAx/Result.h"
#include "Vy-Qoj/Entity.h"
#include "ky/Component/Component.h"
#include "ky/Part/Body.h"
#include "ky/Part/DisplayMesh.h"
#include "ky/Part/SavedResults.h"
#include "ky/Part/ScanFeature.h"

class KYxHistoryMove;

class KYxPart : public KYxComponent
{
    TQU_META(KYxPart)

public:
    KYxPart();

    static TQuRef<KYxPart> Create(TQuDatabase& database);  // a document's own, with metric units
    static TQuRef<KYxPart> Of(const TQuDatabase& database) // empty when the document has another model
    {
        return TQuRefCast<KYxPart>(KYxComponent::Of(database));
    }

    TQuRef<KYxBody> NewBody();

    // Meshes and point clouds. Those that were deleted are empty.
    void AddScan(const TQuRef<KYxScanFeature>& scan) { m_scans.push_back(scan); }

    // The end marker: what stands behind it is neither computed nor seen. It goes before the feature, or for an empty
    // one to the end. What is added then stands before it.
    JAxResult MoveEndTo(const TQuRef<KYxFeature>& feature);
    JAxResult RollBackTo(const TQuRef<KYxFeature>& feature); // the same for a command: also inside a folder
    TQuRef<KYxFeature> GetStopNode() const;                  // before which the marker stands; empty: at the end
    // With the history computed up to the step, which may stand behind the marker, or belong to an assembly.
    static JAxResult ChangeStep(const TQuRef<KYxFeature>& step, const std::function<JAxResult()>& change);
    // Moves steps. With the flag they come to stand behind the end marker, and otherwise before it.
    JAxResult SetHistory(const KYxHistoryMove& move, bool isBehindEnd);
    bool NeedRecomputeForRollback() const { return !IsUpToDate(); }
    void FindModifiers(); // of all bodies, when other steps are computed than before

    std::vector<TQuRef<KYxBody>> GetBodies() const;
    std::vector<VYxBODY> GetSolidModelerBodies() const;
    BBox GetBoundingBox() const override; // of bodies, meshes and point clouds

protected:
    void OnLoaded() override;

private:
    JAxResult Rebuild(const std::vector<TQuRef<KYxFeature>>& order, const TQuRef<KYxFeature>& stop);

    TQuOrderedMap<uint32_t, TQuRef<KYxBody>> m_bodies{this, "bodies"}; // by node id
    TQuVector<TQuRef<KYxScanFeature>> m_scans{this, "scans"};
    KYxSavedResults m_savedResults{this};
    KYxSavedDisplayMesh m_savedDisplayMesh{this};
};
