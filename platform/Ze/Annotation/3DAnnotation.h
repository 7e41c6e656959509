// Dimensions, notes and symbols of a part. They follow its geometry and are no steps of its history. What one says is
// in its drafting state; it knows itself where it is.
#pragma once

#include "Ze/Annotation/DraftingState.h"
#include "ky/Follower.h"
#include "ky/WorkReference.h"

class KYxComponent;
class KYxFeature;

class ZEx3DAnnotation : public KYxFollower
{
    TQU_META(ZEx3DAnnotation)

public:
    struct Definition
    {
        std::wstring state{};                       // the class of its state
        std::vector<KYxWorkReference> references{}; // two points to measure between, a face, or the rim of a hole
        std::vector<PkGePoint3d> points{};          // where it is attached to each of them
        std::wstring text{};                        // without formats; of those that have one of their own
        PkGePoint3d textPoint{};                    // with two points it says in which plane the annotation lies
    };

    ZEx3DAnnotation();

    // Without a name it gets one. An error when the definition names no such state or no present geometry.
    static JAxResult Create(KYxComponent& component, const std::wstring& name, const Definition& definition,
                            TQuRef<ZEx3DAnnotation>* annotation = nullptr);

    const TQuRef<ZExDraftingState>& GetState() const { return m_state; }
    template <class State> TQuRef<State> GetState() const { return TQuRefCast<State>(m_state.Get()); }

    const std::vector<KYxWorkReference>& GetReferences() const { return m_references; }
    const std::vector<PkGePoint3d>& GetPoints() const { return m_points; } // where it is attached now
    PkGePoint3d GetTextPoint() const;
    KYxFeatureDimInfo GetPlace() const;    // its frame places the annotation's plane in the part
    TQuRef<KYxFeature> GetFeature() const; // that made the face or the hole; may be empty

    std::wstring Describe() const override;
    std::wstring Describe(const ZExDraftingState& shown) const; // with the copy that a dialog works on

protected:
    bool IsWhole() const override;
    void OnLoaded() override;
    void Follow() override;

private:
    friend class ZExDraftingState;

    void OnStateChanged() { OnMemberChanged(); } // it is shown anew
    bool FindPoints();                           // false when some geometry doesn't exist now

    TQuValue<TQuRef<ZExDraftingState>> m_state{this, {}, "state"};
    TQuValue<std::vector<KYxWorkReference>> m_references{this, {}, "references"};
    TQuValue<std::vector<PkGePoint3d>> m_points{this, {}, "points"};
    TQuValue<PkGeVector3d> m_normal{this, {}, "normal"};         // of the face
    TQuValue<PkGeVector3d> m_textOffset{this, {}, "textOffset"}; // from the middle of the points
};
