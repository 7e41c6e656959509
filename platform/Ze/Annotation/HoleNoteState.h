// The note of a hole: its sizes, in a format that the dimension style has for each type of hole, or one of its own.
#pragma once

#include "Ze/Annotation/SymbolState.h"
#include "Ze/NoteSettings.h"
#include "Ze/UnitUtil.h"
#include "ky/Part/FeatureDimInfo.h"
#include "ky/WorkFeature/WorkReference.h"

#include <map>

class ZExHoleNoteState : public ZExSymbolState
{
    TQU_META(ZExHoleNoteState)

public:
    enum EFlag : uint32_t
    {
        RightHanded = 0x4,            // shows it of threads
        AllowsTapDrillSwitch = 0x100, // between the type and its twin with a tap drill
    };

    // What it reads of the hole; centimetres and radians. Counterbores count as spotfaces too. The diameters of a slot
    // are its widths.
    struct Sizes
    {
        double diameter = 0, depth = 0;
        double headDiameter = 0, headDepth = 0, headAngle = 0; // of a counterbore or countersink
        double threadDepth = 0, tapDrillDiameter = 0;
        std::wstring thread{};
        int quantity = 1;                  // of the feature, with its copies
        int quantityOnFace = 1;            // of equal holes
        double length = 0, headLength = 0; // of a slot

        bool operator==(const Sizes&) const = default;
        template <class Archive> friend void TQuFields(Archive& archive, Sizes& sizes)
        {
            archive(sizes.diameter, sizes.depth, sizes.headDiameter, sizes.headDepth, sizes.headAngle,
                    sizes.threadDepth, sizes.tapDrillDiameter, sizes.thread, sizes.quantity, sizes.length,
                    sizes.headLength, sizes.quantityOnFace);
        }
    };

    ZExHoleNoteState();

    // The sizes of the hole to which an edge belongs, also of a component; nothing: it belongs to none.
    static std::optional<KYxFeatureHoleDimInfo> FindHole(const KYxWorkReference& edge);

    ZExDimStyle::eHoleType GetDimStyleHoleType() const { return m_holeType; }
    void SetDimStyleHoleType(ZExDimStyle::eHoleType type) { m_holeType = type; }
    ZExDimStyle::eSlotType GetDimStyleSlotType() const { return m_slotType; }
    void SetDimStyleSlotType(ZExDimStyle::eSlotType type) { m_slotType = type; }
    bool IsSlot() const { return m_isSlot; }
    void SetSlot(bool isSlot) { m_isSlot = isSlot; }
    void SetSizes(const Sizes& sizes) { m_sizes = sizes; }
    double GetSize(ZExNoteValue value) const; // 0: the hole doesn't have it

    bool HasFlag(EFlag flag) const { return (m_flags & flag) != 0; }
    void SetFlag(EFlag flag, bool on = true) { m_flags = on ? m_flags | flag : m_flags & ~flag; }
    bool IsOverridden() const { return m_isOverridden; } // allows all switches
    void SetOverridden(bool isOverridden) { m_isOverridden = isOverridden; }
    bool UsesDefault() const { return m_usesDefault; } // the style's format
    void SetUseDefault(bool uses) { m_usesDefault = uses; }
    bool ShowsTapDrill() const { return m_showsTapDrill; }
    void SetShowTapDrill(bool shows) { m_showsTapDrill = shows; }
    bool UsesPartUnits() const { return m_usesPartUnits; }
    void SetUsePartUnits(bool uses) { m_usesPartUnits = uses; }

    // Its own format: codes of fonts, and tokens of the dimension style in the place of values.
    const std::wstring& GetFormat() const { return m_format; }
    void SetFormat(const std::wstring& format) { m_format = format; }
    // Precisions and tolerances: those of the style until its dialogs have set others.
    const ZExNoteSettings& GetSettings() const;
    void SetSettings(const ZExNoteSettings& settings);
    const KYxTextLook& GetLook() const { return m_look; } // its colours
    void SetLook(const KYxTextLook& look) { m_look = look; }
    int GetTextFontId() const { return m_font; } // −1: that of the style

    KYxFormattedText GetFormattedText() const; // with the values in the place of the tokens

    ZEx3daType GetAnnotationType() const override { return ZEx3daType::HoleNote; }
    std::wstring GetText() const override { return GetFormattedText().GetCurrentValue(); }
    void BuildDisplayList(VOxDisplayList& list, const ZEx3daPlace& place) const override;
    void Follow(const ZEx3DAnnotation& annotation) override;
    std::function<void()> ReadNominalSizes() override;
    bool CanFollow(const ZEx3DAnnotation& annotation) const override;
    std::vector<TQuRef<KYxNode>> GetShown() const override;
    void ReplaceFonts(const std::function<int(int font)>& replace) override;
    void Describe(KYxDescription& description) const override;

protected:
    uint32_t GetLeaderTag(ZExLeaderNodeTree::EPart part, int node) const override; // those of dimensions
    virtual ZExUnitUtil::ELengthUnit GetLengthUnit() const;                        // in which it writes its sizes
    virtual bool IsInRadians() const { return false; }                             // its angles

private:
    TQuValue<ZExDimStyle::eHoleType> m_holeType{this, ZExDimStyle::eThroughHole, "holeType"};
    TQuValue<ZExDimStyle::eSlotType> m_slotType{this, ZExDimStyle::eThroughSlot, "slotType"};
    TQuValue<bool> m_isSlot{this, false, "isSlot"};
    TQuValue<Sizes> m_sizes{this, {}, "sizes"};
    // Those of the hole, whose tolerances the note may show.
    TQuValue<std::map<ZExNoteValue, TQuRef<KYxReal>>> m_parameters{this, {}, "parameters"};
    TQuValue<uint32_t> m_flags{this, 0, "flags"};
    TQuValue<bool> m_isOverridden{this, false, "isOverridden"};
    TQuValue<bool> m_usesDefault{this, true, "usesDefault"};
    TQuValue<bool> m_showsTapDrill{this, false, "showsTapDrill"};
    TQuValue<bool> m_usesPartUnits{this, false, "usesPartUnits"};
    TQuValue<std::wstring> m_format{this, {}, "format"};
    TQuValue<bool> m_hasSettings{this, false, "hasSettings"};
    TQuValue<ZExNoteSettings> m_settings{this, {}, "settings"};
    TQuValue<KYxTextLook> m_look{this, {.horizontal = KYxTextLook::Center, .vertical = KYxTextLook::Middle}, "look"};
    TQuValue<int> m_font{this, -1, "font"};
};

// Of an annotation in a part.
class ZEx3daHoleNoteState : public ZExHoleNoteState
{
    TQU_META(ZEx3daHoleNoteState)

public:
    enum EAngleUnit : int
    {
        Degrees = 0,
        Radians = 1,
    };

    ZEx3daHoleNoteState();

    // Its own units, which count while it uses those of the part. They are the part's until others are set.
    ZExUnitUtil::ELengthUnit GetOwnLengthUnit() const;
    void SetOwnLengthUnit(ZExUnitUtil::ELengthUnit unit) { m_lengthUnit = unit; }
    EAngleUnit GetOwnAngleUnit() const;

    void Follow(const ZEx3DAnnotation& annotation) override;

    // --- For other modules
    void SetOwnAngleUnit(EAngleUnit unit) { m_angleUnit = unit; }

protected:
    ZExUnitUtil::ELengthUnit GetLengthUnit() const override;
    bool IsInRadians() const override { return UsesPartUnits() && GetOwnAngleUnit() == Radians; }

private:
    TQuValue<int> m_lengthUnit{this, -1, "ownLengthUnit"}; // −1: the part's
    TQuValue<int> m_angleUnit{this, -1, "ownAngleUnit"};
    TQuValue<int> m_componentLengthUnit{this, -1, "componentLengthUnit"}; // −1: the hole is in the note's own document
    TQuValue<int> m_componentAngleUnit{this, -1, "componentAngleUnit"};
};

// Of the thread in a hole, or on a shaft.
class ZEx3daThreadNoteState : public ZEx3daHoleNoteState
{
    TQU_META(ZEx3daThreadNoteState)

public:
    ZEx3daThreadNoteState();

    ZEx3daType GetAnnotationType() const override { return ZEx3daType::ThreadNote; }
};
