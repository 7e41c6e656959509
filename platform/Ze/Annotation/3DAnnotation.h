// Dimensions, notes and symbols of a part. They follow its geometry and are no steps of its history. What one says is
// in its drafting state; it knows itself where it is.
#pragma once

#include "Ze/Annotation/DraftingState.h"
#include "ky/Assembly/ComponentInstance.h"
#include "ky/Component/NominalSizes.h"
#include "ky/Part/Follower.h"
#include "ky/Part/PlaceOnFace.h"
#include "ky/WorkFeature/WorkReference.h"

class KYxComponent;
class KYxFeature;
class ZEx3DCompositeAnnotation;

class ZEx3DAnnotation : public KYxFollower, public KYxSizeReader
{
    TQU_META(ZEx3DAnnotation)

public:
    using AnnotationType = ZEx3daType;

    struct Definition
    {
        std::wstring state{}; // the class of its state
        // Two points to measure between, three for an angle with its corner first, the edge of a circle or of a hole. A
        // symbol has a leader to each face, edge or vertex; a general note needs none.
        std::vector<KYxWorkReference> references{};
        std::vector<PkGePoint3d> points{};   // where it is attached to each of them
        std::wstring text{};                 // without formats; of those that have one of their own
        PkGePoint3d textPoint{};             // with two points it says in which plane the annotation lies
        std::vector<PkGePoint3d> vertices{}; // of the leader, from the text on
        TQuRef<KYxNode> promoted{};          // see Promote
    };
    // For an annotation that shows a dimension of a sketch, or a parameter of a feature, where that one measures. It
    // follows the value. Nothing when the object measures nothing.
    static std::optional<Definition> Promote(const TQuRef<KYxNode>& dimension);

    ZEx3DAnnotation();

    // Without a name it gets one. An error when the definition names no such state or no present geometry.
    static JAxResult Create(KYxComponent& component, const std::wstring& name, const Definition& definition,
                            TQuRef<ZEx3DAnnotation>* annotation = nullptr);

    const TQuRef<ZExDraftingState>& GetState() const { return m_state; }
    template <class State> TQuRef<State> GetState() const { return TQuRefCast<State>(m_state.Get()); }

    AnnotationType GetAnnotationType() const;
    bool IsDimension() const; // also notes of holes
    bool IsSymbol() const;    // at the end of a leader, unless it is a dimension

    bool IsAttached() const { return !m_isLost; } // false once what it tells of is gone
    bool IsHealthy() const { return !m_isLost && !m_lacksNominalSize; }

    const std::vector<KYxWorkReference>& GetReferences() const { return m_references; }
    const std::vector<PkGePoint3d>& GetPoints() const { return m_points; } // where it is attached now
    void FindMissingPlaces(); // on faces and edges: older files don't have them
    PkGePoint3d GetTextPoint() const;
    ZEx3daPlace GetPlace() const
    {
        return GetLayout().GetPlace();
    } // its frame places the annotation's plane in the part
    TQuRef<KYxFeature> GetFeature() const; // that made the face or the hole; may be empty

    // Where it is. Whoever moves it gives it another layout: the other members of its composite go as far as its text.
    ZEx3daLayout GetLayout() const;
    void SetLayout(const ZEx3daLayout& layout);

    TQuRef<KYxNode> GetPromoted() const { return m_promoted; } // the dimension that it shows; may be empty
    TQuRef<ZEx3DCompositeAnnotation> GetComposite() const;     // of which it is a member; may be empty
    std::vector<TQuRef<ZEx3DAnnotation>> GetMovedWith() const; // that go where this one is moved

    bool OnlyShowsDependencies() const override { return true; }

    std::function<void()> ReadNominalSizes() override { return m_state->ReadNominalSizes(); }
    void LoseNominalSizes() override { m_lacksNominalSize = true; }

    std::wstring Describe() const override;
    std::wstring Describe(const ZExDraftingState& shown) const; // with the copy that a dialog works on

protected:
    bool IsWhole() const override;
    void OnLoaded() override;
    void Follow() override;

private:
    friend class ZExDraftingState;
    friend class ZEx3DCompositeAnnotation;

    void OnStateChanged() { OnMemberChanged(); } // it is shown anew
    bool AttachToWeld();                         // false when it describes none, or one that isn't there either
    bool FindPoints();                           // false when some geometry doesn't exist now
    void DependOnShown();
    void TurnTo(const std::vector<PkGeMatrix3d>& places);
    bool FollowPromoted();
    bool AwaitsStep() const; // that makes what it shows, and isn't computed now
    void TakeLayout(const ZEx3daLayout& layout);

    TQuValue<TQuRef<ZExDraftingState>> m_state{this, {}, "state"};
    TQuValue<std::vector<KYxWorkReference>> m_references{this, {}, "references"};
    TQuValue<std::vector<PkGePoint3d>> m_points{this, {}, "points"};
    TQuValue<std::vector<KYxPlaceOnFace::Place>> m_placesOnFaces{this, {}, "onFaces"};
    TQuValue<std::vector<KYxPlaceOnFace::Put>> m_putOnFaces{this, {}, "putOnFaces"};
    TQuValue<std::vector<PkGeMatrix3d>> m_places{this, {}, "places"}; // of the components on which they lie
    TQuValue<PkGePoint3d> m_center{this, {}, "center"};               // of the circle to which it is attached
    TQuValue<PkGeVector3d> m_normal{this, {}, "normal"};              // of the face
    TQuValue<PkGeVector3d> m_right{this, {}, "right"};                // of a promoted dimension
    TQuValue<int> m_kind{this, -1, "kind"};                           // the same; −1: as its state says
    TQuValue<PkGeVector3d> m_textOffset{this, {}, "textOffset"};      // from the middle of the points
    TQuValue<std::vector<PkGeVector3d>> m_vertexOffsets{this, {}, "vertexOffsets"}; // the same
    TQuValue<double> m_landing{this, 0, "landing"}, m_secondLanding{this, 0, "secondLanding"};
    TQuValue<TQuRef<KYxNode>> m_promoted{this, {}, "promoted"};
    TQuValue<TQuRef<KYxNode>> m_composite{this, {}, "composite"};
    TQuValue<bool> m_isLost{this, false, "isLost"};
    TQuValue<bool> m_lacksNominalSize{this, false, "lacksNominalSize"}; // a dimension, which tells the present one
};
