/*
 * Turns the dialog's state into what the model and the symbol take, and back. GetDefinition and
 * SetDefinition carry the weld, and clear on the way out the values that its kind, contour and
 * extent don't use. PopulateWeldSymbolData and SetWeldSymbolData carry the symbol, handing each
 * side to MakeSymbolSide or ReadSymbolSide, which share one table of texts. A side can take its
 * main values from a weld: GetValue decides at each reading where a text comes from, and
 * UpdateLinkData has to run after a change of the link's name for it to find the right data.
 */
#include "Command/Weld/WeldData.h"

#include "JAx/Message.h"
#include "WyKernel/UnitUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Util.h"
#include "Ze/Weld/Resources.h"
#include "ky/Component/DesignUnit.h"

QVxWeldData::QVxWeldData(ZOxSceneDoc* document, StandardType standard) : m_standard(standard)
{
    m_arrow.type = WIxSym::Fillet;
    // A null document, a document without a design unit and a unit without a unit manager all end
    // at the return below: the unit pointers stay null and m_zero keeps its initial text.
    if (const TQuRef<KYxDesignUnit> unit = document ? KYxDesignUnit::Of(document->GetTQuDb()) : nullptr) {
        m_fragment = unit->GetFragment();
        m_units = unit->GetUnitManager();
    }
    if (!m_units)
        return;
    const KYxUnitSystem& system = m_units->System();
    m_distanceUnit = system.InstanceLength();
    m_angleUnit = system.InstanceAngle();
    m_unitlessUnit = KYxUnitPtr(new KYxUnitComplex(KYxUnitSimple::Constant));
    // An area is a length times a length. AddToNumerator changes the object it is called on, which
    // therefore must not be the one in m_distanceUnit.
    m_areaUnit = system.InstanceLength();
    m_areaUnit->AddToNumerator(system.Length());

    const KYxUnitContext context(m_units);
    // Zero is written in the document's own length unit. Metres and inches are formatted by the
    // unit code, and other units get the plain text.
    switch (system.Length().Code()) {
    case KYxUnitSimple::Metre:
        m_zero = KYxUnitUtil::Format(context, 0, 0.001, KYxUnitUtil::Metres, true, 3);
        break;
    case KYxUnitSimple::Inch:
        m_zero = KYxUnitUtil::Format(context, 0, 1, KYxUnitUtil::Inches, true, 3);
        break;
    default:
        m_zero = L"0.000";
    }
}

const CString& QVxWeldData::GetLinkText()
{
    // Loaded at the first call and then kept, so the reference stays valid. The text also serves
    // as a marker: a side whose linkName equals it is linked to the weld being made or edited.
    static const CString text = JAxUtil::LoadJAxMessage(MSG_WELD_THIS);
    return text;
}

// --- The weld --------------------------------------------------------------------------------------------------------

KYxWeldDefinition QVxWeldData::GetDefinition() const
{
    // A weld type that has been set goes before the cosmetic flag, which only counts with
    // NoWeldType. With neither, the weld is a fillet.
    KYxWeldDefinition weld{.kind = m_weldType != NoWeldType ? KYxWeldDefinition::EKind(m_weldType)
                                   : m_isCosmetic           ? KYxWeldDefinition::Cosmetic
                                                            : KYxWeldDefinition::Fillet};
    for (size_t i = 0; i < m_fillet.size(); ++i)
        weld.values[i] = m_fillet[i];
    // Anything but convex and concave becomes flat, None included.
    weld.contour = m_filletContour == WIxSym::ConvexContour    ? KYxWeldContourEnum::Convex
                   : m_filletContour == WIxSym::ConcaveContour ? KYxWeldContourEnum::Concave
                                                               : KYxWeldContourEnum::Flat;
    weld.isThroatGiven = m_isThroatGiven;
    weld.extent = KYxWeldDefinition::EExtent(m_extentType);
    weld.isFlipped = m_isFlipped;
    weld.isFullFace1 = m_isFullFace1;
    weld.isFullFace2 = m_isFullFace2;
    weld.ignoresInternalLoops = m_ignoresInternalLoops;
    weld.isRadialFill = m_isRadialFill;
    weld.isAutomaticChain = m_isAutomaticChain;
    weld.isLoopSelection = m_isLoopSelection;

    // What has no effect there becomes no parameter.
    if (weld.kind == KYxWeldDefinition::Groove)
        weld.values = {};
    // The clearing works on the copy, so the dialog gets its texts back when the user returns to
    // the earlier choice. ByLength, for example, keeps StartOffset and BeadLength and loses
    // EndOffset, while FromTo loses all three.
    if (weld.contour == KYxWeldContourEnum::Flat)
        weld.Value(KYxWeldValue::ContourOffset).clear();
    if (weld.isThroatGiven)
        weld.Value(KYxWeldValue::Size).clear();
    if (weld.extent == KYxWeldDefinition::FromTo)
        weld.Value(KYxWeldValue::StartOffset).clear();
    if (weld.extent != KYxWeldDefinition::ThroughAll)
        weld.Value(KYxWeldValue::EndOffset).clear();
    if (weld.extent != KYxWeldDefinition::ByLength)
        weld.Value(KYxWeldValue::BeadLength).clear();
    return weld;
}

// Texts that GetDefinition cleared come back empty, and a flat contour comes back as FlushContour
// whatever it was before.
void QVxWeldData::SetDefinition(const KYxWeldDefinition& weld)
{
    m_weldType = EWeldType(weld.kind);
    m_isCosmetic = weld.kind == KYxWeldDefinition::Cosmetic;
    for (size_t i = 0; i < m_fillet.size(); ++i)
        m_fillet[i] = weld.values[i];
    SetFilletContourTypeByKYEnum(weld.contour);
    m_isThroatGiven = weld.isThroatGiven;
    m_extentType = EWeldExtentType(weld.extent);
    // Derived here, because GetDefinition reads only m_extentType and the dialog asks for this
    // flag separately.
    m_isThroughAll = m_extentType == ThroughAll;
    m_isFlipped = weld.isFlipped;
    m_isFullFace1 = weld.isFullFace1;
    m_isFullFace2 = weld.isFullFace2;
    m_ignoresInternalLoops = weld.ignoresInternalLoops;
    m_isRadialFill = weld.isRadialFill;
    m_isAutomaticChain = weld.isAutomaticChain;
    m_isLoopSelection = weld.isLoopSelection;
}

// Converts all texts of the weld itself; the values of the two sides of the symbol are left alone.
void QVxWeldData::ForgetNames()
{
    for (CString& text : m_fillet)
        text = ZOxUtil::ConvertStringToDisplayOnlyValue(text);
}

void QVxWeldData::ClearDirectionPointData()
{
    m_points = {};
    m_directions = {};
}

// Looks at the weld's own texts and not at those of the arrow side. One of length, pitch and
// number is enough, so a pitch of "50" alone gives true, but a spacing alone doesn't.
bool QVxWeldData::IsArrowSideIntermittent() const
{
    return !m_isCosmetic &&
           !(GetFilletLengthValue().IsEmpty() && GetFilletPitchValue().IsEmpty() && GetFilletNumberValue().IsEmpty());
}

void QVxWeldData::SetAutomaticChain(bool on)
{
    m_isAutomaticChain = on;
    // Turning the chain on ends loop selection; turning it off leaves loop selection as it is, so
    // both can be off.
    m_isLoopSelection = m_isLoopSelection && !on;
}

void QVxWeldData::SetLoopSelection(bool on)
{
    m_isLoopSelection = on;
    m_isAutomaticChain = m_isAutomaticChain && !on;
}

bool QVxWeldData::GetParameterValueFromString(const CString& text, double& value, const KYxUnitComplex* expected) const
{
    // Every result but NotAnEquation counts as true, so true alone doesn't tell which of the
    // others it was.
    return KYxUnitUtil::IsValidEqn(text, value, m_units, m_fragment, expected, nullptr, true) !=
           KYxUnitUtil::NotAnEquation;
}

// --- Standards and contours ------------------------------------------------------------------------------------------

KYxStandardTypeEnum::EStandardType QVxWeldData::GetKYxStandardType() const
{
    using enum KYxStandardTypeEnum::EStandardType;
    // Indexed by the value of m_standard, so the order has to follow StandardType. The two
    // enumerations number the standards differently: index 4 is Bsi here and Iso in the table of
    // SetKYxStandardType. A plain cast would mix them up.
    static constexpr KYxStandardTypeEnum::EStandardType kTypes[] = {Ansi, Iso, Din, Jis, Bsi, Gb, Gost};
    const auto index = size_t(m_standard);
    return index < std::size(kTypes) ? kTypes[index] : Ansi;
}

void QVxWeldData::SetKYxStandardType(KYxStandardTypeEnum::EStandardType standard)
{
    using enum ZExStandardData::EBasis;
    static constexpr StandardType kTypes[] = {Ansi, Bsi, Din, Gb, Iso, Jis, Gost};
    // A negative value turns into a huge index here, so it too ends as Ansi.
    const auto index = size_t(standard);
    m_standard = index < std::size(kTypes) ? kTypes[index] : Ansi;
}

int QVxWeldData::ToContourIndex(WIxSym::SubSymbolType type)
{
    // Counts from 1 at FlushContour, since 0 stands for no contour; every type outside the range
    // gives 0 too. This relies on the contours having consecutive values.
    return type >= WIxSym::FlushContour && type <= WIxSym::FlatContour ? int(type) - WIxSym::FlushContour + 1 : 0;
}

WIxSym::SubSymbolType QVxWeldData::FromContourIndex(int index)
{
    // The way back from ToContourIndex: 1 gives FlushContour, 3 the type two after it, and 0 or 6
    // gives None.
    return index >= 1 && index <= 5 ? WIxSym::SubSymbolType(WIxSym::FlushContour + index - 1) : WIxSym::None;
}

WIxSym::SubSymbolType QVxWeldData::FromKYEnum(Contour contour)
{
    switch (contour) {
    // Flat maps to FlushContour and not to FlatContour; GetDefinition turns either of them into
    // Flat.
    case KYxWeldContourEnum::Flat:
        return WIxSym::FlushContour;
    case KYxWeldContourEnum::Concave:
        return WIxSym::ConcaveContour;
    case KYxWeldContourEnum::Convex:
        return WIxSym::ConvexContour;
    default:
        return WIxSym::None;
    }
}

// --- Linked sides ----------------------------------------------------------------------------------------------------

CString QVxWeldData::GetValue(const Side& side, Side::EValue value) const
{
    using enum KYxWeldValue;
    // In the order of the first six of Side::EValue, since the value is used as the index. Prefix
    // is 6 and the first to fall outside.
    static constexpr KYxWeldValue kLinked[] = {SmallLeg, Size, Length, Pitch, Spacing, Number};
    // With a secondary symbol the main one shows no method; the stored text is kept and returns
    // when the secondary symbol goes.
    if (value == Side::Method && side.hasSecondary)
        return {};
    if (side.linkName.IsEmpty() || size_t(value) >= std::size(kLinked))
        return side.values[value];
    const KYxWeldValue linked = kLinked[value];
    // Takes the texts of the dialog's own weld. That also happens with the name of another weld as
    // long as no data have been found for it.
    if (!side.linkData || side.linkName == GetLinkText())
        return GetFillet(linked);
    // Whether the side has a prefix decides which form of the size is asked for.
    if (linked == SmallLeg)
        return CString(side.linkData->GetSize(!side.values[Side::Prefix].IsEmpty()));
    const std::wstring& text = side.linkData->GetText(linked);
    // Equal legs are written once: "6" and "6" give an empty size, "6" and "8" give "8".
    const bool isSecondOfEqualLegs = linked == Size && text == side.linkData->GetText(SmallLeg);
    return isSecondOfEqualLegs ? CString() : CString(text); // as the symbol is drawn
}

TQuRef<KYxWeldFeature> QVxWeldData::FindLinkFeature(const Side& side) const
{
    // The first weld of that name wins, and null entries in the list are passed over. No match
    // gives null.
    const auto found = std::ranges::find_if(m_consumedFeatures, [&](const TQuRef<KYxWeldFeature>& each) {
        return each && each->GetName() == side.linkName;
    });
    return found == m_consumedFeatures.end() ? nullptr : *found;
}

void QVxWeldData::UpdateLinkData(Side& side) const
{
    // Old data go first, so a name that is empty or not found leaves null instead of the values of
    // an earlier link.
    side.linkData.reset();
    if (side.linkName.IsEmpty())
        return;
    if (const TQuRef<KYxWeldFeature> weld = FindLinkFeature(side))
        side.linkData = std::make_unique<KYxWeldData>(ZExWeldSymbolData::DescribeWeld(weld));
}

// --- The symbol ------------------------------------------------------------------------------------------------------

void QVxWeldData::SwapSymbolTypes()
{
    // Both new types are worked out before the swap, which would overwrite what they are read
    // from. Each goes by way of the picture that its old symbol has on the side it moves to.
    const WIxSym::SubSymbolType arrowType = GetSymbolTypeFromBitmapId(GetArrowSideBitmapId(m_other.type)),
                                otherType = GetSymbolTypeFromBitmapId(GetOtherSideBitmapId(m_arrow.type));
    std::swap(m_arrow, m_other);
    // The first swap moved the data along with everything else, and this one puts them back. The
    // link names have moved, so GetValue can pair a name with the wrong data until both sides are
    // updated.
    std::swap(m_arrow.linkData, m_other.linkData); // callers update them
    m_arrow.type = arrowType;
    m_other.type = otherType;
}

namespace {
using SymbolSide = ZExWeldSymbolData::Side;
// Pairs each text of a side with its member in the symbol, for both directions. The order doesn't
// matter, but a value without a row here would be lost both when saving and when loading.
constexpr std::pair<QVxWeldData::Side::EValue, std::wstring SymbolSide::*> kSymbolValues[] = {
    {QVxWeldData::Side::Prefix, &SymbolSide::prefix},
    {QVxWeldData::Side::SmallLeg, &SymbolSide::smallLeg},
    {QVxWeldData::Side::Size, &SymbolSide::size},
    {QVxWeldData::Side::Length, &SymbolSide::length},
    {QVxWeldData::Side::Pitch, &SymbolSide::pitch},
    {QVxWeldData::Side::Number, &SymbolSide::number},
    {QVxWeldData::Side::Spacing, &SymbolSide::spacing},
    {QVxWeldData::Side::Thickness, &SymbolSide::thickness},
    {QVxWeldData::Side::Method, &SymbolSide::method},
    {QVxWeldData::Side::Angle, &SymbolSide::angle},
    {QVxWeldData::Side::Gap, &SymbolSide::gap},
    {QVxWeldData::Side::SecondarySmallLeg, &SymbolSide::secondarySmallLeg},
    {QVxWeldData::Side::SecondarySize, &SymbolSide::secondarySize},
    {QVxWeldData::Side::SecondaryLength, &SymbolSide::secondaryLength},
    {QVxWeldData::Side::SecondaryPitch, &SymbolSide::secondaryPitch},
    {QVxWeldData::Side::SecondaryNumber, &SymbolSide::secondaryNumber},
    {QVxWeldData::Side::SecondarySpacing, &SymbolSide::secondarySpacing},
    {QVxWeldData::Side::SecondaryMethod, &SymbolSide::secondaryMethod},
};
} // namespace

ZExWeldSymbolData::Side QVxWeldData::MakeSymbolSide(const Side& side) const
{
    ZExWeldSymbolData::Side to;
    to.type = side.type;
    // A side with a secondary symbol passes on no contour of its own, just as GetValue gives it no
    // method.
    to.contour = side.hasSecondary ? WIxSym::None : side.contour;
    to.isBrazed = side.isBrazed;
    // The texts go out as they are shown, so a linked side hands over the values of its weld and
    // not its own.
    for (const auto& [value, text] : kSymbolValues)
        to.*text = GetValue(side, value);
    to.hasSecondary = side.hasSecondary;
    to.secondaryContour = side.secondaryContour;
    to.link = FindLinkFeature(side);
    // A real weld of that name goes before the marker text.
    to.isLinkedToNewWeld = !to.link && side.linkName == GetLinkText();
    return to;
}

// Leaves linkData untouched, so UpdateLinkData has to follow before linked values are read. For a
// linked side the stored texts are now those it showed when it was saved.
void QVxWeldData::ReadSymbolSide(const ZExWeldSymbolData::Side& from, Side& side)
{
    side.type = from.type;
    side.contour = from.contour;
    side.isBrazed = from.isBrazed;
    for (const auto& [value, text] : kSymbolValues)
        side.values[value] = from.*text;
    side.hasSecondary = from.hasSecondary;
    side.secondaryContour = from.secondaryContour;
    // The cast gives null for a feature that isn't a weld, and the side is then not linked.
    const auto weld = TQuRefCast<KYxWeldFeature>(from.link);
    side.linkName = from.isLinkedToNewWeld ? GetLinkText() : weld ? CString(weld->GetName()) : CString();
}

void QVxWeldData::PopulateWeldSymbolData(ZExWeldSymbolData& data) const
{
    // For standards that need it the sides trade places here: the symbol's arrow side is filled
    // from m_other and its other side from m_arrow.
    const bool isSwapped = ZExWeldSymbolData::IsArrowOtherSwapNeeded(m_standard);
    data.consumedFeatures = m_consumedFeatures;
    data.standard = m_standard;
    data.identLineType = m_identLineType;
    data.staggerType = m_staggerType;
    data.hasSpacer = m_hasSpacer;
    data.hasNote = m_hasNote;
    data.isFieldWeld = m_isFieldWeld;
    data.allAround = m_allAround;
    data.tailNote = m_tailNote;
    data.presetId = m_presetId;
    data.presetName = m_presetName;
    data.arrowSide = MakeSymbolSide(isSwapped ? m_other : m_arrow);
    data.otherSide = MakeSymbolSide(isSwapped ? m_arrow : m_other);
}

void QVxWeldData::SetWeldSymbolData(const ZExWeldSymbolData& data)
{
    m_consumedFeatures = data.consumedFeatures;
    // Has to be set before the test below, which asks about the standard just read and not the one
    // from before.
    m_standard = data.standard;
    m_identLineType = data.identLineType;
    m_staggerType = data.staggerType;
    m_hasSpacer = data.hasSpacer;
    m_hasNote = data.hasNote;
    m_isFieldWeld = data.isFieldWeld;
    m_allAround = data.allAround;
    m_tailNote = data.tailNote;
    m_presetId = data.presetId;
    m_presetName = data.presetName;
    ReadSymbolSide(data.arrowSide, m_arrow);
    ReadSymbolSide(data.otherSide, m_other);
    if (ZExWeldSymbolData::IsArrowOtherSwapNeeded(m_standard))
        SwapSymbolTypes();
}
