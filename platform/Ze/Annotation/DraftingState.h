// What an annotation says, and how it looks. A state draws itself.
//
// Each kind of annotation has a class of states. Its members are all that there is to do: because they are transacted
// and have names, states are saved, undone, copied for dialogs, and carried by change requests.
//
//     class ZExFlagState : public ZExDraftingState
//     {
//         TQU_META(ZExFlagState)
//         TQuValue<std::wstring> m_label{this, {}, "label"};
//     };
#pragma once

#include "Ze/Annotation/AnnotationLayout.h"
#include "Ze/Annotation/AnnotationType.h"
#include "tqu/Members.h"
#include "tqu/Value.h"

#include <functional>

class BBox;
class KYxDescription;
struct KYxFormattedText;
struct KYxTextLook;
class VOxDisplayList;
class VOxDisplayListItem;
class ZEx3DAnnotation;
struct ZExLeaderStyleData;
class ZExTextStyle;

// The preset of its dialog from which a state was made. Without an id it is the built-in one.
struct KYxPresetAttribute
{
    std::wstring id{}, name{};

    bool operator==(const KYxPresetAttribute&) const = default;
    template <class Archive> friend void TQuFields(Archive& archive, KYxPresetAttribute& preset)
    {
        archive(preset.id, preset.name);
    }
};

class ZExDraftingState : public TQuIDed
{
    TQU_META(ZExDraftingState)

public:
    // A copy for a dialog, in the transient segment of the document, so that fonts and styles are the same. It belongs
    // to the caller: keep it in a TQuOwned.
    TQuRef<ZExDraftingState> NewCopy() const;
    // What differs from the other state, which is of the same class.
    TQuMemberTexts GetChanges(const ZExDraftingState& other) const;

    const KYxPresetAttribute& GetPreset() const { return m_preset; }
    void SetPreset(const KYxPresetAttribute& preset) { m_preset = preset; }

    virtual std::wstring GetText() const { return {}; }   // as it is read now, without formats
    virtual void SetText(const std::wstring& /*text*/) {} // without formats; many read theirs from the model

    // Adds what is seen, in the frame of the place: it has the XY plane of the annotation, the points where that is
    // attached, and the one where its text stands.
    virtual void BuildDisplayList(VOxDisplayList& /*list*/, const ZEx3daPlace& /*place*/) const {}

    // The model has changed: takes over what the annotation reads of it.
    virtual void Follow(const ZEx3DAnnotation& /*annotation*/) {}
    virtual bool CanFollow(const ZEx3DAnnotation& /*annotation*/) const { return true; } // what it reads is there
    virtual std::vector<TQuRef<KYxNode>> GetShown() const { return {}; }                 // parameters in its texts
    virtual std::function<void()> ReadNominalSizes() { return {}; }                      // see KYxSizeReader

    // Gives the function each text that can have fields. What that changes is kept.
    virtual void ChangeTexts(const std::function<void(KYxFormattedText&)>& /*change*/) {}

    // Each font that a text names, by its number, becomes the one that the function answers.
    virtual void ReplaceFonts(const std::function<int(int font)>& /*replace*/) {}

    virtual void Describe(KYxDescription& /*description*/) const {} // beside its text, for scenarios and developers

    // --- What kind of annotation it makes
    virtual ZEx3daType GetAnnotationType() const { return ZEx3daType::None; }
    virtual std::optional<KYxFeatureDimInfo::EKind> GetDimensionKind() const
    {
        return {};
    } // nothing: it measures nothing
    virtual bool NeedsGeometry() const { return true; } // it is attached to something

    // Adds what is seen, in the coordinates around its place, and as large as that says.
    void Draw(VOxDisplayList& list, const ZEx3daPlace& place) const;

    // --- What the document's drafting standard says of annotations
    virtual TQuRef<ZExTextStyle> GetTextStyle() const; // of letters that name no font; never empty
    virtual ZExLeaderStyleData GetLeaderStyle() const;
    double GetHeight() const; // of these letters; centimetres

protected:
    ZExDraftingState();

    void OnMemberChanged() override;

    // Sets a text about a point: of its box, the part that the look's justification names. Returns that box. One that
    // stands alone is turned as the text style says.
    BBox AddText(VOxDisplayList& list, const KYxFormattedText& text, const KYxTextLook& look, const PkGePoint2d& point,
                 double scale = 1, bool standsAlone = false) const;
    // Adds what can be read from all sides: it is turned over about its middle, or the point on which it stands.
    static void AddTwoSided(VOxDisplayList& list, const TQuRef<VOxDisplayList>& drawn, const PkGePoint3d& middle);
    void ApplyLeaderStyle(VOxDisplayListItem& line) const; // its colour and weight; arrowheads count as lines

private:
    friend class ZEx3DAnnotation;

    TQuValue<KYxPresetAttribute> m_preset{this, {}, "preset"};
    TQuRef<ZEx3DAnnotation> m_annotation; // whose state it is; copies have none
};
