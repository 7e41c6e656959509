// What the dialogs of welds show and change: the weld itself, and the symbol that describes it. Values are texts as the
// user has typed them; the model finds out what they come to.
#pragma once

#include "Control/Picker/BitmapCombo.h"
#include "Fusari/WeldData.h"
#include "MFC/String.h"
#include "Ze/Weld/WeldSymbolData.h"
#include "pkge232/Geometry3d.h"

#include <array>
#include <memory>

// Keeps what the weld dialogs edit: the weld's texts and options, two sides of a symbol, and the
// settings of the symbol as a whole. Most setters only store, and what depends on something else
// is worked out on reading or when the state is handed over as a KYxWeldDefinition or a
// ZExWeldSymbolData. The weld and the sides are separate: a side shows the weld's values only
// through its link. After a new link name or a new list of consumed welds, the link data must be
// updated before the side's values are read.
class ZOxSceneDoc;

// The long rows of accessors for the arrow side and the other side work on two objects of the same
// struct, so a change to one row usually belongs in the other too.
class QVxWeldData
{
public:
    using StandardType = ZExStandardStyle::StandardType;
    using Contour = KYxWeldContourEnum::KYxWeldContourEnumValue;

    // The values are those of the model's enumeration, because GetDefinition and SetDefinition
    // simply cast between the two.
    enum EWeldExtentType : int
    {
        ThroughAll = KYxWeldDefinition::ThroughAll, // with an offset at either end
        FromTo = KYxWeldDefinition::FromTo,         // between two picks
        ByLength = KYxWeldDefinition::ByLength,     // an offset and a length
    };
    // Cast to and from the model's kinds in the same way. NoWeldType must differ from all of them,
    // as GetDefinition takes it to mean that no type has been set.
    enum EWeldType : int
    {
        NoWeldType = 0,
        FilletWeld = KYxWeldDefinition::Fillet,
        GrooveWeld = KYxWeldDefinition::Groove,
        CosmeticWeld = KYxWeldDefinition::Cosmetic,
    };

    // What the symbol says at one side of its line.
    struct Side
    {
        // The numbers index Side::values. The first six also index a table in GetValue, so their
        // order can't change here alone, and a new value has to come after them and before
        // ValueCount.
        enum EValue : int
        {
            SmallLeg, // these six can be those of a linked weld
            Size,
            Length,
            Pitch,
            Spacing,
            Number,
            Prefix,
            Thickness,
            Angle,
            Gap,
            Method,
            SecondarySmallLeg,
            SecondarySize,
            SecondaryLength,
            SecondaryPitch,
            SecondarySpacing,
            SecondaryNumber,
            SecondaryMethod,
            ValueCount
        };

        // None means that nothing is drawn for that part.
        WIxSym::SubSymbolType type = WIxSym::None, contour = WIxSym::None, secondaryContour = WIxSym::None;
        // While hasSecondary is on, contour and the Method text are kept but neither shown nor
        // passed on to the symbol.
        bool hasSecondary = false, isBrazed = false;
        // Linking doesn't overwrite these. The first six are only hidden, and show again when the
        // link name is emptied.
        std::array<CString, ValueCount> values; // its own
        // Empty for no link, GetLinkText for the weld of the dialog, otherwise the name of one of
        // the consumed welds.
        CString linkName;
        // Null until UpdateLinkData finds a weld of that name. As a unique pointer it keeps Side
        // from being copied, though sides can still be swapped.
        std::unique_ptr<KYxWeldData> linkData;

        int GetContourIndex() const { return hasSecondary ? 0 : ToContourIndex(contour); }
    };

    QVxWeldData(ZOxSceneDoc* document, StandardType standard); // without a document it knows no units
    virtual ~QVxWeldData() = default;
    // The sides own their link data, so a copy would need a rule for them; there is none, and
    // objects are passed by reference.
    QVxWeldData(const QVxWeldData&) = delete;
    QVxWeldData& operator=(const QVxWeldData&) = delete;

    // --- The weld, and what is made
    // Of the model, as requests take it; without picks, which the command has.
    KYxWeldDefinition GetDefinition() const;
    // Takes over all values and flags, so earlier entries in the dialog are gone. The name of the
    // feature isn't part of it.
    void SetDefinition(const KYxWeldDefinition& definition); // to edit a weld
    void ForgetNames();                                      // of its parameters, which the next weld can't have too

    const KYxWeldFeatures& GetConsumedFeatures() const { return m_consumedFeatures; } // that a side can be linked to
    // Link data already made stay as they are; update both sides afterwards so that they follow
    // the new list.
    void SetConsumedFeatures(const KYxWeldFeatures& features) { m_consumedFeatures = features; }
    StandardType GetStandardType() const { return m_standard; }
    // Null without a document, like the unit manager.
    const TQuRef<KYxFragment>& GetFragment() const { return m_fragment; }
    const TQuRef<KYxUnitManager>& GetUnitManager() const { return m_units; }
    const TQuRef<KYxWeldFeature>& GetExistingFeature() const { return m_existingFeature; }
    // Doesn't turn editing on; SetEditingFeature is a separate step.
    void SetExistingFeature(const TQuRef<KYxWeldFeature>& feature) { m_existingFeature = feature; }
    bool IsEditingFeature() const { return m_isEditing; }
    void SetEditingFeature(bool on) { m_isEditing = on; }
    CString GetFeatureName() const { return m_featureName; }
    void SetFeatureName(const CString& name) { m_featureName = name; }
    // The object keeps ownership, so the pointer must not outlive it. The other two units work the
    // same way.
    const KYxUnitComplex* GetDistanceUnit() const { return m_distanceUnit.get(); } // null without a document
    const KYxUnitComplex* GetUnitlessUnit() const { return m_unitlessUnit.get(); }
    const KYxUnitComplex* GetAreaUnit() const { return m_areaUnit.get(); }
    // With three decimals once the units are known, for instance "0.000"; "0.00" without them.
    CString GetZeroString() const { return m_zero; }
    bool IsCreateWeldFeatureAndSymbol() const { return m_createsBoth; }
    void SetCreateWeldFeatureAndSymbol(bool on) { m_createsBoth = on; }
    void SetOnlyWeldingSymbol(bool on) { m_createsOnlySymbol = on; }
    // Decides the kind only while the weld type is NoWeldType, but IsArrowSideIntermittent looks
    // at this flag alone.
    void SetCosmeticWeld(bool on) { m_isCosmetic = on; }
    // Leaves the cosmetic flag as it is, whereas SetDefinition sets both together.
    void SetWeldType(EWeldType type) { m_weldType = type; }

    // --- How far it goes
    bool IsArrowExtentsThruAll() const { return m_isThroughAll; }
    // Stored apart from the extent type: neither setter changes the other, and GetDefinition reads
    // only the type. Whoever changes one has to set the other as well.
    void SetArrowExtentsThruAll(bool on) { m_isThroughAll = on; }
    EWeldExtentType GetArrowExtentType() const { return m_extentType; }
    // Also decides which of start offset, end offset and bead length reach the definition.
    void SetArrowExtentType(const EWeldExtentType& type) { m_extentType = type; }
    bool IsFlipDirection() const { return m_isFlipped; }
    void SetFlipDirection(bool on) { m_isFlipped = on; }
    // Gives the stored point itself, so a caller can write through it. True is index 0 and false
    // is index 1.
    PkGePoint3d& GetPoint(bool isFirst) { return m_points[isFirst ? 0 : 1]; }
    PkGeVector3d& GetDirection(bool isFirst) { return m_directions[isFirst ? 0 : 1]; }

    // --- A bead
    CString GetFilletSmallLegValue() const { return GetFillet(KYxWeldValue::SmallLeg); }
    // The text isn't checked here; GetParameterValueFromString can tell whether it is an equation.
    void SetFilletSmallLegValue(const CString& text) { SetFillet(KYxWeldValue::SmallLeg, text); }
    CString GetFilletSizeValue() const { return GetFillet(KYxWeldValue::Size); }
    // Dropped from the definition when the throat is given, while the small leg stays.
    void SetFilletSizeValue(const CString& text) { SetFillet(KYxWeldValue::Size, text); }
    CString GetFilletLengthValue() const { return GetFillet(KYxWeldValue::Length); }
    void SetFilletLengthValue(const CString& text) { SetFillet(KYxWeldValue::Length, text); }
    CString GetFilletPitchValue() const { return GetFillet(KYxWeldValue::Pitch); }
    void SetFilletPitchValue(const CString& text) { SetFillet(KYxWeldValue::Pitch, text); }
    CString GetFilletSpacingValue() const { return GetFillet(KYxWeldValue::Spacing); }
    // Plays no part in IsArrowSideIntermittent, unlike length, pitch and number.
    void SetFilletSpacingValue(const CString& text) { SetFillet(KYxWeldValue::Spacing, text); }
    CString GetFilletNumberValue() const { return GetFillet(KYxWeldValue::Number); }
    void SetFilletNumberValue(const CString& text) { SetFillet(KYxWeldValue::Number, text); }
    CString GetFilletOffsetValue() const { return GetFillet(KYxWeldValue::ContourOffset); }
    // Reaches the definition only with a convex or concave contour.
    void SetFilletOffsetValue(const CString& text) { SetFillet(KYxWeldValue::ContourOffset, text); }
    CString GetFilletStartOffsetValue() const { return GetFillet(KYxWeldValue::StartOffset); }
    // Used by ThroughAll and ByLength, but not between two picks.
    void SetFilletStartOffsetValue(const CString& text) { SetFillet(KYxWeldValue::StartOffset, text); }
    CString GetFilletEndOffsetValue() const { return GetFillet(KYxWeldValue::EndOffset); }
    // Used by ThroughAll alone.
    void SetFilletEndOffsetValue(const CString& text) { SetFillet(KYxWeldValue::EndOffset, text); }
    CString GetFilletBeadLengthValue() const { return GetFillet(KYxWeldValue::BeadLength); }
    // Used by ByLength alone.
    void SetFilletBeadLengthValue(const CString& text) { SetFillet(KYxWeldValue::BeadLength, text); }
    WIxSym::SubSymbolType GetFilletContourType() const { return m_filletContour; }
    void SetFilletContourType(WIxSym::SubSymbolType type) { m_filletContour = type; }
    // Turns Flat into FlushContour, the value this class also starts with.
    void SetFilletContourTypeByKYEnum(Contour contour) { m_filletContour = FromKYEnum(contour); }
    bool IsThroatSpec() const { return m_isThroatGiven; } // instead of the legs
    // Only the flag changes; a size typed before is kept and counts again once this is off.
    void SetThroatSpec(bool on) { m_isThroatGiven = on; }
    CString GetCrossSectionArea() const { return GetFillet(KYxWeldValue::Area); } // of a cosmetic weld
    // Kept for other kinds of weld too, and left out of the definition only for a groove, which
    // takes none of these texts.
    void SetCrossSectionArea(const CString& text) { SetFillet(KYxWeldValue::Area, text); }

    // --- What is filled, and how it is picked
    bool IsFullFace1() const { return m_isFullFace1; }
    // Both faces have their own flag, and setting one leaves the other alone.
    void SetFullFace1(bool on) { m_isFullFace1 = on; }
    bool IsFullFace2() const { return m_isFullFace2; }
    void SetFullFace2(bool on) { m_isFullFace2 = on; }
    bool IgnoreInternalLoops() const { return m_ignoresInternalLoops; }
    void SetIgnoreInternalLoops(bool on) { m_ignoresInternalLoops = on; }
    bool IsRadialFill() const { return m_isRadialFill; }
    void SetRadialFill(bool on) { m_isRadialFill = on; }
    bool IsAutomaticChain() const { return m_isAutomaticChain; } // or loops are picked, or neither
    // Turning it on turns loop selection off. SetDefinition writes both flags directly and so
    // doesn't apply this rule.
    void SetAutomaticChain(bool on);
    bool IsLoopSelection() const { return m_isLoopSelection; }
    // The counterpart of SetAutomaticChain: on ends the chain, off leaves it as it was.
    void SetLoopSelection(bool on);

    // --- The symbol as a whole
    bool IsFieldWeld() const { return m_isFieldWeld; }
    void SetFieldWeld(bool on) { m_isFieldWeld = on; }
    bool HasNote() const { return m_hasNote; }
    void SetNote(bool on) { m_hasNote = on; }
    int GetAllAround() const { return m_allAround; }
    // A state and not a flag; the number goes to the symbol and comes back unchanged.
    void SetAllAround(int state) { m_allAround = state; }
    int GetIdentLineType() const { return m_identLineType; }
    // Like the stagger type, stored without a check of its range.
    void SetIdentLineType(int type) { m_identLineType = type; }
    int GetStaggerType() const { return m_staggerType; }
    void SetStaggerType(int type) { m_staggerType = type; }
    bool IsSpacer() const { return m_hasSpacer; }
    void SetSpacer(bool on) { m_hasSpacer = on; }
    CString GetTailNote() const { return m_tailNote; }
    void SetTailNote(const CString& text) { m_tailNote = text; }

    // What a side says when it is linked to the weld that the dialog makes or edits.
    static const CString& GetLinkText();
    // Moves texts, contours and link names, and translates the symbol types. The link data don't
    // move, so update both sides afterwards.
    void SwapSymbolTypes(); // both sides, but not how far the weld goes
    // Writes every linked value as the text shown at that moment, next to the link itself.
    void PopulateWeldSymbolData(ZExWeldSymbolData& data) const;
    // Replaces the standard and the consumed welds as well. The link data aren't made here, so
    // update both sides before reading linked values.
    void SetWeldSymbolData(const ZExWeldSymbolData& data);

    // --- Either side
    Side& GetSide(bool isArrow) { return isArrow ? m_arrow : m_other; }
    // The one place that resolves a link. Reading side.values directly gives the side's own text,
    // whatever it is linked to.
    CString GetValue(const Side& side, Side::EValue value) const; // as it is shown
    // Const because it changes only the side handed in and reads the list of consumed welds.
    void UpdateLinkData(Side& side) const;
    // 0 for no contour, then counted from 1.
    static int ToContourIndex(WIxSym::SubSymbolType type);
    // An index outside 1 to 5 gives None, so a list without a selection, which gives -1, clears
    // the contour.
    static WIxSym::SubSymbolType FromContourIndex(int index);
    static WIxSym::SubSymbolType FromKYEnum(Contour contour);

    // --- What the standard offers
    // Symbols, pictures and names, each list in the same order; none comes first. Younger symbols can be edges.
    void GetArrowSideSymbolList(std::vector<uint32_t>& types, std::vector<uint32_t>& bitmaps,
                                std::vector<CString>& texts, int version) const;
    void GetOtherSideSymbolList(std::vector<uint32_t>& types, std::vector<uint32_t>& bitmaps,
                                std::vector<CString>& texts, int version) const;
    // The bitmap's number serves as a key for the symbol, which is how SwapSymbolTypes gets from
    // one side's picture to a type.
    static WIxSym::SubSymbolType GetSymbolTypeFromBitmapId(uint32_t bitmap);
    uint32_t GetArrowSideBitmapId(WIxSym::SubSymbolType type) const;
    uint32_t GetOtherSideBitmapId(WIxSym::SubSymbolType type) const;
    void GetArrowSideContourList(std::vector<QVxBitmapComboItem>& items) const;
    void GetOtherSideContourList(std::vector<QVxBitmapComboItem>& items) const;
    void GetFinishingMethodList(std::vector<uint32_t>& messages) const;

    // --- For other modules
    void SetStandardType(StandardType standard) { m_standard = standard; }
    KYxStandardTypeEnum::EStandardType GetKYxStandardType() const;
    // A value beyond the known ones is taken as Ansi, here and in the getter.
    void SetKYxStandardType(KYxStandardTypeEnum::EStandardType standard);
    bool IsCosmeticWeld() const { return m_isCosmetic; }
    // A reference to the member: writing through it changes the type just as SetWeldType does.
    EWeldType& GetWeldType() { return m_weldType; }
    const PkGePoint3d& GetReferencePoint() const { return m_referencePoint; }
    void SetReferencePoint(const PkGePoint3d& point) { m_referencePoint = point; }
    // Back to a default point. The two picks have their own ClearDirectionPointData.
    void ClearReferencePointData() { m_referencePoint = {}; }
    void SetPoint(const PkGePoint3d& point, bool isFirst) { GetPoint(isFirst) = point; }
    void SetDirection(const PkGeVector3d& direction, bool isFirst) { GetDirection(isFirst) = direction; }
    // Resets both points and both directions, for the first and the second pick alike.
    void ClearDirectionPointData();
    double GetMaxFilletBeadLength() const { return m_maxBeadLength; }
    // A number and not a text. It is only stored: SetFilletBeadLengthValue doesn't compare with
    // it.
    void SetMaxFilletBeadLength(double length) { m_maxBeadLength = length; }
    void ClearFilletBeadLengthValue() { SetFilletBeadLengthValue({}); }
    // In spite of the name it asks about the weld's own length, pitch and number, not those in the
    // arrow side.
    bool IsArrowSideIntermittent() const;
    bool IsArrowFaceProjected() const { return m_isFaceProjected; }
    void SetArrowFaceProjected(bool on) { m_isFaceProjected = on; }
    const std::wstring& GetPresetId() const { return m_presetId; }
    // Id and name are stored separately, so set both when the preset changes.
    void SetPresetID(const std::wstring& id) { m_presetId = id; }
    const std::wstring& GetPresetName() const { return m_presetName; }
    void SetPresetName(const std::wstring& name) { m_presetName = name; }
    // Whether the text is an equation, and what it comes to.
    bool GetParameterValueFromString(const CString& text, double& value, const KYxUnitComplex* expected) const;

    // --- For other modules: the side at which the arrow points
    bool HasArrowSecondarySymbol() const { return m_arrow.hasSecondary; }
    // Switching it on hides the main contour and method without deleting them.
    void SetArrowSecondarySymbol(bool on) { m_arrow.hasSecondary = on; }
    bool IsArrowBrazing() const { return m_arrow.isBrazed; }
    void SetArrowBrazing(bool on) { m_arrow.isBrazed = on; }
    WIxSym::SubSymbolType GetArrowSideType() const { return m_arrow.type; }
    // The type alone; contour and texts of the side stay.
    void SetArrowSideType(WIxSym::SubSymbolType type) { m_arrow.type = type; }
    CString GetArrowPrefix() const { return m_arrow.values[Side::Prefix]; }
    // Besides its own text, an empty or filled prefix affects the small leg that a linked side
    // shows.
    void SetArrowPrefix(const CString& text) { m_arrow.values[Side::Prefix] = text; }
    // Gives 0 while there is a secondary symbol, even right after SetArrowContourIndex(2); the
    // stored contour is still there.
    int GetArrowContourIndex() const { return m_arrow.GetContourIndex(); }
    void SetArrowContourIndex(int index) { m_arrow.contour = FromContourIndex(index); }
    // Stored as given, but a type that isn't a contour reads back as index 0.
    void SetArrowContourType(WIxSym::SubSymbolType type) { m_arrow.contour = type; }
    void SetArrowContourTypeByKYEnum(Contour contour) { m_arrow.contour = FromKYEnum(contour); }
    int GetArrowSecondaryContourIndex() const { return ToContourIndex(m_arrow.secondaryContour); }
    void SetArrowSecondaryContourIndex(int index) { m_arrow.secondaryContour = FromContourIndex(index); }
    // Empty while there is a secondary symbol, which has a method of its own.
    CString GetArrowMethodValue() const { return GetValue(m_arrow, Side::Method); }
    void SetArrowMethodValue(const CString& text) { m_arrow.values[Side::Method] = text; }
    CString GetArrowSmallLegValue() const { return GetValue(m_arrow, Side::SmallLeg); }
    // Writes the side's own text. While the side is linked the getter goes on showing the weld's,
    // so the two needn't agree. The same holds for size, length, pitch, spacing and number.
    void SetArrowSmallLegValue(const CString& text) { m_arrow.values[Side::SmallLeg] = text; }
    // Empty on a side linked to another weld when both legs have the same text.
    CString GetArrowSizeValue() const { return GetValue(m_arrow, Side::Size); }
    void SetArrowSizeValue(const CString& text) { m_arrow.values[Side::Size] = text; }
    CString GetArrowLengthValue() const { return GetValue(m_arrow, Side::Length); }
    void SetArrowLengthValue(const CString& text) { m_arrow.values[Side::Length] = text; }
    CString GetArrowPitchValue() const { return GetValue(m_arrow, Side::Pitch); }
    void SetArrowPitchValue(const CString& text) { m_arrow.values[Side::Pitch] = text; }
    CString GetArrowSpacingValue() const { return GetValue(m_arrow, Side::Spacing); }
    void SetArrowSpacingValue(const CString& text) { m_arrow.values[Side::Spacing] = text; }
    CString GetArrowNumberValue() const { return GetValue(m_arrow, Side::Number); }
    void SetArrowNumberValue(const CString& text) { m_arrow.values[Side::Number] = text; }
    // From here on the values are never linked, so they are read without GetValue.
    CString GetArrowThicknessValue() const { return m_arrow.values[Side::Thickness]; }
    void SetArrowThicknessValue(const CString& text) { m_arrow.values[Side::Thickness] = text; }
    CString GetArrowAngleValue() const { return m_arrow.values[Side::Angle]; }
    void SetArrowAngleValue(const CString& text) { m_arrow.values[Side::Angle] = text; }
    CString GetArrowGapValue() const { return m_arrow.values[Side::Gap]; }
    void SetArrowGapValue(const CString& text) { m_arrow.values[Side::Gap] = text; }
    // Unlike the main method it doesn't depend on hasSecondary: the text is returned even when no
    // secondary symbol is shown.
    CString GetArrowSecondaryMethodValue() const { return m_arrow.values[Side::SecondaryMethod]; }
    void SetArrowSecondaryMethodValue(const CString& text) { m_arrow.values[Side::SecondaryMethod] = text; }
    CString GetArrowSecondarySizeValue() const { return m_arrow.values[Side::SecondarySize]; }
    void SetArrowSecondarySizeValue(const CString& text) { m_arrow.values[Side::SecondarySize] = text; }
    CString GetArrowSecondaryLengthValue() const { return m_arrow.values[Side::SecondaryLength]; }
    void SetArrowSecondaryLengthValue(const CString& text) { m_arrow.values[Side::SecondaryLength] = text; }
    CString GetArrowSecondaryPitchValue() const { return m_arrow.values[Side::SecondaryPitch]; }
    void SetArrowSecondaryPitchValue(const CString& text) { m_arrow.values[Side::SecondaryPitch] = text; }
    CString GetArrowSecondarySpacingValue() const { return m_arrow.values[Side::SecondarySpacing]; }
    void SetArrowSecondarySpacingValue(const CString& text) { m_arrow.values[Side::SecondarySpacing] = text; }
    CString GetArrowSecondarySmallLegValue() const { return m_arrow.values[Side::SecondarySmallLeg]; }
    void SetArrowSecondarySmallLegValue(const CString& text) { m_arrow.values[Side::SecondarySmallLeg] = text; }
    CString GetArrowSecondaryNumberValue() const { return m_arrow.values[Side::SecondaryNumber]; }
    void SetArrowSecondaryNumberValue(const CString& text) { m_arrow.values[Side::SecondaryNumber] = text; }
    // The weld whose values the side shows, by its name; the data follow with UpdateArrowLinkData.
    CString GetArrowLinkName() const { return m_arrow.linkName; }
    // An empty name ends the link. Old link data stay until they are updated.
    void SetArrowLinkName(const CString& name) { m_arrow.linkName = name; }
    // The next update replaces the object, so don't keep the pointer across one.
    const KYxWeldData* GetArrowLinkData() const { return m_arrow.linkData.get(); } // may be null
    void UpdateArrowLinkData() { UpdateLinkData(m_arrow); }
    // Searches anew each time by name, so it doesn't depend on the link data being up to date.
    TQuRef<KYxWeldFeature> FindArrowLinkFeature() const { return FindLinkFeature(m_arrow); }

    // --- For other modules: the other side
    bool HasOtherSecondarySymbol() const { return m_other.hasSecondary; }
    // Independent of the arrow side: one side can have a secondary symbol without the other.
    void SetOtherSecondarySymbol(bool on) { m_other.hasSecondary = on; }
    bool IsOtherBrazing() const { return m_other.isBrazed; }
    void SetOtherBrazing(bool on) { m_other.isBrazed = on; }
    WIxSym::SubSymbolType GetOtherSideType() const { return m_other.type; }
    // Starts as None, whereas the constructor gives the arrow side a fillet.
    void SetOtherSideType(WIxSym::SubSymbolType type) { m_other.type = type; }
    CString GetOtherPrefix() const { return m_other.values[Side::Prefix]; }
    void SetOtherPrefix(const CString& text) { m_other.values[Side::Prefix] = text; }
    // As on the arrow side, 0 as long as a secondary symbol is there.
    int GetOtherContourIndex() const { return m_other.GetContourIndex(); }
    void SetOtherContourIndex(int index) { m_other.contour = FromContourIndex(index); }
    void SetOtherContourType(WIxSym::SubSymbolType type) { m_other.contour = type; }
    void SetOtherContourTypeByKYEnum(Contour contour) { m_other.contour = FromKYEnum(contour); }
    // Reads the stored contour even while hasSecondary is off.
    int GetOtherSecondaryContourIndex() const { return ToContourIndex(m_other.secondaryContour); }
    void SetOtherSecondaryContourIndex(int index) { m_other.secondaryContour = FromContourIndex(index); }
    CString GetOtherMethodValue() const { return GetValue(m_other, Side::Method); }
    void SetOtherMethodValue(const CString& text) { m_other.values[Side::Method] = text; }
    CString GetOtherSmallLegValue() const { return GetValue(m_other, Side::SmallLeg); }
    // Only the text of this side; neither the arrow side nor the weld follows.
    void SetOtherSmallLegValue(const CString& text) { m_other.values[Side::SmallLeg] = text; }
    // Goes through GetValue, so without a link it is exactly the text last set.
    CString GetOtherSizeValue() const { return GetValue(m_other, Side::Size); }
    void SetOtherSizeValue(const CString& text) { m_other.values[Side::Size] = text; }
    CString GetOtherLengthValue() const { return GetValue(m_other, Side::Length); }
    void SetOtherLengthValue(const CString& text) { m_other.values[Side::Length] = text; }
    CString GetOtherPitchValue() const { return GetValue(m_other, Side::Pitch); }
    void SetOtherPitchValue(const CString& text) { m_other.values[Side::Pitch] = text; }
    CString GetOtherSpacingValue() const { return GetValue(m_other, Side::Spacing); }
    void SetOtherSpacingValue(const CString& text) { m_other.values[Side::Spacing] = text; }
    CString GetOtherNumberValue() const { return GetValue(m_other, Side::Number); }
    void SetOtherNumberValue(const CString& text) { m_other.values[Side::Number] = text; }
    // Belongs to the side alone, linked or not.
    CString GetOtherThicknessValue() const { return m_other.values[Side::Thickness]; }
    void SetOtherThicknessValue(const CString& text) { m_other.values[Side::Thickness] = text; }
    CString GetOtherAngleValue() const { return m_other.values[Side::Angle]; }
    void SetOtherAngleValue(const CString& text) { m_other.values[Side::Angle] = text; }
    CString GetOtherGapValue() const { return m_other.values[Side::Gap]; }
    void SetOtherGapValue(const CString& text) { m_other.values[Side::Gap] = text; }
    CString GetOtherSecondaryMethodValue() const { return m_other.values[Side::SecondaryMethod]; }
    void SetOtherSecondaryMethodValue(const CString& text) { m_other.values[Side::SecondaryMethod] = text; }
    CString GetOtherSecondarySizeValue() const { return m_other.values[Side::SecondarySize]; }
    void SetOtherSecondarySizeValue(const CString& text) { m_other.values[Side::SecondarySize] = text; }
    CString GetOtherSecondaryLengthValue() const { return m_other.values[Side::SecondaryLength]; }
    void SetOtherSecondaryLengthValue(const CString& text) { m_other.values[Side::SecondaryLength] = text; }
    CString GetOtherSecondaryPitchValue() const { return m_other.values[Side::SecondaryPitch]; }
    void SetOtherSecondaryPitchValue(const CString& text) { m_other.values[Side::SecondaryPitch] = text; }
    CString GetOtherSecondarySpacingValue() const { return m_other.values[Side::SecondarySpacing]; }
    void SetOtherSecondarySpacingValue(const CString& text) { m_other.values[Side::SecondarySpacing] = text; }
    CString GetOtherSecondarySmallLegValue() const { return m_other.values[Side::SecondarySmallLeg]; }
    void SetOtherSecondarySmallLegValue(const CString& text) { m_other.values[Side::SecondarySmallLeg] = text; }
    CString GetOtherSecondaryNumberValue() const { return m_other.values[Side::SecondaryNumber]; }
    void SetOtherSecondaryNumberValue(const CString& text) { m_other.values[Side::SecondaryNumber] = text; }
    // The weld whose values the side shows, by its name; the data follow with UpdateOtherLinkData.
    CString GetOtherLinkName() const { return m_other.linkName; }
    // Both sides may name the same weld; each then gets its own link data.
    void SetOtherLinkName(const CString& name) { m_other.linkName = name; }
    const KYxWeldData* GetOtherLinkData() const { return m_other.linkData.get(); } // may be null
    // Has to be called for this side as well after a swap or after loading a symbol.
    void UpdateOtherLinkData() { UpdateLinkData(m_other); }
    TQuRef<KYxWeldFeature> FindOtherLinkFeature() const { return FindLinkFeature(m_other); }

private:
    // The enumeration value is the index, without a range check; Count itself is one past the end.
    CString GetFillet(KYxWeldValue value) const { return m_fillet[size_t(value)]; }
    void SetFillet(KYxWeldValue value, const CString& text) { m_fillet[size_t(value)] = text; }
    // Null when no consumed weld has the name, which is also the usual answer for GetLinkText.
    TQuRef<KYxWeldFeature> FindLinkFeature(const Side& side) const;
    void GetSymbolList(std::vector<uint32_t>& types, std::vector<uint32_t>& bitmaps, std::vector<CString>& texts,
                       int version, bool isArrowSide) const;
    ZExWeldSymbolData::Side MakeSymbolSide(const Side& side) const;
    // Static because it needs nothing but the two sides, so it can't look up the link data either.
    static void ReadSymbolSide(const ZExWeldSymbolData::Side& from, Side& side);

    // Searched by name for links, and passed to the symbol and back as a whole.
    KYxWeldFeatures m_consumedFeatures;
    // Has no default here; the constructor sets it.
    StandardType m_standard;
    TQuRef<KYxFragment> m_fragment;
    TQuRef<KYxUnitManager> m_units;
    TQuRef<KYxWeldFeature> m_existingFeature;
    bool m_isEditing = false;
    CString m_featureName;
    // All null until the constructor has found a unit manager.
    KYxUnitPtr m_distanceUnit, m_angleUnit, m_unitlessUnit, m_areaUnit;
    CString m_zero = L"0.00";
    bool m_createsBoth = false, m_createsOnlySymbol = false, m_isCosmetic = false;
    EWeldType m_weldType = NoWeldType;

    // Starts in agreement with m_extentType below; later changes have to keep it so.
    bool m_isThroughAll = true;
    EWeldExtentType m_extentType = ThroughAll;
    bool m_isFlipped = false;
    PkGePoint3d m_referencePoint;
    // Index 0 is the first pick, and m_directions uses the same index.
    std::array<PkGePoint3d, 2> m_points;
    std::array<PkGeVector3d, 2> m_directions;
    double m_maxBeadLength = 0;

    // One text for each KYxWeldValue, in the same order as KYxWeldDefinition::values, from which
    // it is copied index by index.
    std::array<CString, size_t(KYxWeldValue::Count)> m_fillet;
    WIxSym::SubSymbolType m_filletContour = WIxSym::FlushContour;
    bool m_isThroatGiven = false;
    bool m_isFullFace1 = false, m_isFullFace2 = false, m_ignoresInternalLoops = false, m_isRadialFill = false;
    // At most one of chain and loop selection is on as long as they are changed through their
    // setters.
    bool m_isFaceProjected = false, m_isAutomaticChain = false, m_isLoopSelection = false;

    bool m_isFieldWeld = false, m_hasNote = false, m_hasSpacer = false;
    int m_allAround = 0, m_identLineType = 0, m_staggerType = 0;
    CString m_tailNote;
    std::wstring m_presetId, m_presetName;
    // Arrow and other as the dialog sees them. For standards that need a swap the symbol's data
    // hold them the other way round.
    Side m_arrow, m_other;
};
