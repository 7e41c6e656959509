/*
 * Converts the first line of a weld symbol between its stored form, where values are kept under
 * numbered places, and the form of the dialogs, where each has a name. Reading and writing both
 * ask GetPlaces which member belongs to which place, so the two directions agree as long as type
 * and standard are the same. ApplyTo writes with the standard of the state, whatever standard the
 * data holds, and lets the state follow its links at the end.
 */
#include "Ze/Weld/WeldSymbolData.h"

#include "QOBSrv/Parser.h"
#include "ZOSrv/DocUtil.h"
#include "Ze/Weld/SymbolDesc.h"

namespace {
using SymbolSide = ZExWeldSymbolData::Side;
using SideText = std::wstring SymbolSide::*;

// Which value of a side stands where the standard has this one (ZExWeldCatalog::Field).
SideText FindText(wchar_t field, bool isSecond)
{
    // Several letters share a member: z, h and T all lead to the size. Thickness, angle and gap
    // have no second version, so isSecond doesn't matter there, and a letter that isn't listed
    // ends at gap.
    switch (field) {
    case L'z':
    case L'h':
    case L'T':
        return isSecond ? &SymbolSide::secondarySize : &SymbolSide::size;
    case L'l':
    case L'd':
    case L'r':
        return isSecond ? &SymbolSide::secondarySmallLeg : &SymbolSide::smallLeg;
    case L'L':
        return isSecond ? &SymbolSide::secondaryLength : &SymbolSide::length;
    case L'P':
        return isSecond ? &SymbolSide::secondaryPitch : &SymbolSide::pitch;
    case L'N':
    case L'n':
        return isSecond ? &SymbolSide::secondaryNumber : &SymbolSide::number;
    case L'(':
        return isSecond ? &SymbolSide::secondarySpacing : &SymbolSide::spacing;
    case L'D':
    case L'w':
    case L't':
    case L'E':
        return &SymbolSide::thickness;
    case L'a':
        return &SymbolSide::angle;
    default:
        return &SymbolSide::gap;
    }
}

// The places of the values of a weld, and which of the side they are.
std::vector<std::pair<int, SideText>> GetPlaces(ZExWeldSymbolData::StandardType standard, uint32_t type, bool isSecond)
{
    std::vector<std::pair<int, SideText>> places;
    const std::wstring_view fields = ZExWeldCatalog::GetFields(standard, type, isSecond);
    const int start = isSecond ? int(ZExWeldValue::Secondary) : 0;
    const bool hasLegs = fields.find(L'l') != std::wstring_view::npos; // in the order of the dialog
    for (size_t i = 0; i < fields.size(); ++i) {
        // A weld with legs has z and l exchanged here: for fields "zl", place 0 goes to smallLeg
        // and place 1 to size. Fields without l are taken as they are.
        const wchar_t field = !hasLegs ? fields[i] : fields[i] == L'z' ? L'l' : fields[i] == L'l' ? L'z' : fields[i];
        places.emplace_back(start + int(i), FindText(field, isSecond));
    }
    places.emplace_back(isSecond ? ZExWeldValue::SecondaryFinishing : ZExWeldValue::Finishing,
                        isSecond ? &SymbolSide::secondaryMethod : &SymbolSide::method);
    return places;
}

SymbolSide ReadSide(const std::vector<ZExWeldData>& welds, ZExWeldSymbolData::StandardType standard)
{
    // The first weld gives type, prefix and brazing; one behind it counts as the fillet on top,
    // whose own type isn't kept. Without welds the type stays None.
    SymbolSide side;
    for (size_t i = 0; i < welds.size(); ++i) {
        const ZExWeldData& weld = welds[i];
        const bool isSecond = i > 0;
        if (isSecond)
            side.hasSecondary = true;
        else {
            side.type = WIxSym::SubSymbolType(weld.type);
            side.prefix = QOBxBaseUtil::UnEscapeSpecialChars(weld.prefix);
            side.isBrazed = weld.isBrazed;
        }
        (isSecond ? side.secondaryContour : side.contour) = WIxSym::SubSymbolType(weld.contour);
        for (const auto& [place, text] : GetPlaces(standard, weld.type, isSecond))
            if (const auto value = weld.values.find(place); value != weld.values.end())
                side.*text = QOBxBaseUtil::UnEscapeSpecialChars(value->second);
    }
    return side;
}

void WriteText(std::wstring& text, const std::wstring& read) // which keeps its formats when it reads as before
{
    // Both are compared as they read, since escaping anew would replace a stored text and its
    // formats even though nothing has changed for the reader.
    if (QOBxBaseUtil::UnEscapeSpecialChars(text) != read)
        text = QOBxBaseUtil::EscapeSpecialChars(read);
}

void WriteSide(const SymbolSide& side, ZExWeldSymbolData::StandardType standard, std::vector<ZExWeldData>& welds)
{
    // Resized in place, so that entries that stay still hold their old texts for WriteText to
    // compare with. Type None gives no weld, even with hasSecondary set; otherwise there are two
    // with it and one without.
    welds.resize(side.type == WIxSym::None ? 0 : side.hasSecondary ? 2 : 1);
    for (size_t i = 0; i < welds.size(); ++i) {
        ZExWeldData& weld = welds[i];
        const bool isSecond = i > 0;
        weld.type = isSecond ? WIxSym::Fillet : side.type;
        weld.group = isSecond ? ZExCSymbolDesc::SecondaryFillet : ZExCSymbolDesc::Welds;
        weld.contour = isSecond ? side.secondaryContour : side.contour;
        if (!isSecond) {
            WriteText(weld.prefix, side.prefix);
            weld.isBrazed = side.isBrazed && ZExWeldCatalog::CanBeBrazed(standard, side.type);
        }
        // Built anew, so that places which the type doesn't have in this standard, and those whose
        // text is now empty, drop out.
        std::map<int, std::wstring> values;
        for (const auto& [place, text] : GetPlaces(standard, weld.type, isSecond))
            if (!(side.*text).empty()) {
                // The stored text is copied in first, for WriteText can only keep formats that it
                // sees; a new place starts out empty.
                std::wstring& value = values[place] = weld.values[place];
                WriteText(value, side.*text);
            }
        weld.values = std::move(values);
    }
}

constexpr int kStaggerTypes = 4; // as the dialog numbers them
} // namespace

ZExWeldSymbolData ZExWeldSymbolData::Of(const ZExWeldState& state)
{
    const ZExSubWeldingData& line = state.GetData(0);
    ZExWeldSymbolData data;
    for (const TQuRef<KYxNode>& each : state.GetWelds())
        if (const auto weld = TQuRefCast<KYxWeldFeature>(each))
            data.consumedFeatures.push_back(weld);
    data.standard = state.GetStandard();
    data.identLineType = std::max(state.GetOwnIdentLineType(), 0);
    data.hasSpacer = line.association == ZExSubWeldingData::Spacer;
    // An association of FirstStagger + 1 gives stagger 1 and staggerType 5, and ApplyTo turns the
    // 5 back into FirstStagger + 1. What lies before FirstStagger gives 0.
    const int stagger = line.association - ZExSubWeldingData::FirstStagger;
    data.staggerType = stagger >= 0 ? stagger + kStaggerTypes : 0;
    data.hasNote = line.hasClosedTail;
    data.isFieldWeld = line.fieldWeld != 0;
    data.allAround = int(line.area);
    data.tailNote = QOBxBaseUtil::UnEscapeSpecialChars(line.notes);
    data.presetId = line.presetId;
    data.presetName = line.presetName;
    data.arrowSide = ReadSide(line.arrowSide, data.standard);
    data.otherSide = ReadSide(line.otherSide, data.standard);
    data.arrowSide.link = state.GetLink(true);
    data.otherSide.link = state.GetLink(false);
    return data;
}

KYxWeldData ZExWeldSymbolData::DescribeWeld(const TQuRef<KYxWeldFeature>& weld)
{
    KYxWeldData data(weld->GetFragment()->GetUnitManager());
    const ZExDimensionStyleWrapper style(weld);
    data.SetLengthUnit(ZExUnitUtil::GetTransientDefaultLengthUnit(style.GetLengthUnit())->GetSimpleUnit());
    data.SetPrecision(style.GetData().linearPrecision);
    if (const ZOxSceneDoc* const document = KAxDocUtil::DocumentOf(weld))
        data.SetNamesSize(ZExWeldCatalog::NamesFilletSize(ZExStandardManager::GetStandardWeldType(*document)));
    KYxWeldmentUtil::GetWeldFeatureData(weld, data, {});
    return data;
}

void ZExWeldSymbolData::ApplyTo(ZExWeldState& state) const
{
    state.SetWelds({consumedFeatures.begin(), consumedFeatures.end()});
    state.SetLink(true, arrowSide.link);
    state.SetLink(false, otherSide.link);
    // An own type of -1, which leaves the choice to the style, reads as 0 in Of. Comparing in the
    // same way keeps the -1 when that 0 comes back; otherwise the symbol would be tied to type 0.
    if (identLineType != std::max(state.GetOwnIdentLineType(), 0))
        state.SetOwnIdentLineType(identLineType);
    const StandardType drawn = state.GetStandard();
    state.ChangeData(0, [&](ZExSubWeldingData& line) {
        using Line = ZExSubWeldingData;
        // The data has no position of its own, so the drawn standard decides: Ansi and Jis get the
        // arrow side below the line, the others above it.
        line.arrowSidePosition = IsArrowOtherSwapNeeded(drawn) ? Line::AboveLine : Line::BelowLine;
        line.association = hasSpacer     ? Line::Spacer
                           : staggerType ? Line::EAssociation(staggerType - kStaggerTypes + Line::FirstStagger)
                                         : Line::Opposite;
        line.hasClosedTail = hasNote;
        const ZExCWeldService* const field = ZExWeldSymbolHelper::GetFieldService(drawn);
        line.fieldWeld = isFieldWeld && field ? field->type : 0;
        line.area = uint32_t(allAround);
        WriteText(line.notes, tailNote);
        line.presetId = presetId;
        line.presetName = presetName;
        WriteSide(arrowSide, drawn, line.arrowSide);
        WriteSide(otherSide, drawn, line.otherSide);
    });
    state.FollowLinks();
}
