/*
 * Keeps what a weld symbol says and draws it. The values of a weld are stored by place, and a
 * place has a meaning only together with the standard, the type and whether the weld is the second
 * of its side. So a change of standard moves the values first, and then those of linked welds are
 * read again from the model. JoinValues makes text of them, for GetText as for the drawing.
 * BuildDisplayList lays out each line twice, first to learn its length and then where it belongs.
 * The style wrapper at the end prefers the symbol's own setting to that of the style.
 */
#include "Ze/Weld/WeldState.h"

#include "Fusari/WeldFeature.h"
#include "JAx/Message.h"
#include "QOBSrv/Parser.h"
#include "VOData/DisplayList.h"
#include "VOData/DisplayListItems.h"
#include "Vy-Qoj/Geometry.h"
#include "Windows/Text/Format.h"
#include "Windows/Text/TypedNumber.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/StepFollower.h"
#include "ZOSrv/TranscriptMgr.h"
#include "ZOSrv/Util.h"
#include "Ze/Annotation/3DAnnotation.h"
#include "Ze/Weld/Resources.h"
#include "Ze/Weld/WeldCatalog.h"
#include "Ze/Weld/WeldSymbolData.h"
#include "ky/Description.h"
#include "tqu/ValueImpl.h"

#include <algorithm>
#include <set>

TQU_META_IMPL(ZExWeldState, ZExSymbolState)

ZExWeldState::ZExWeldState() = default;

ZExCSubWelding ZExWeldState::subWelding(int index)
{
    return {TQuRef<ZExWeldState>(this), index};
}

void ZExWeldState::addSubWelding()
{
    std::vector<ZExSubWeldingData> all = m_subWeldings;
    // Reads the first line, so the list must not be empty. removeSubWelding sees to that by
    // refusing to take the last line away.
    all.emplace_back().arrowSidePosition = all.front().arrowSidePosition;
    m_subWeldings = std::move(all);
}

void ZExWeldState::removeSubWelding(int index)
{
    if (index < 0 || index >= numOfSubWeldings() || numOfSubWeldings() == 1)
        return; // a symbol without a line is none
    std::vector<ZExSubWeldingData> all = m_subWeldings;
    all.erase(all.begin() + index);
    m_subWeldings = std::move(all);
}

ZExStandardStyle::StandardType ZExWeldState::GetStandard() const
{
    // A symbol outside a document has no standard to ask for and is treated as Ansi.
    const ZOxSceneDoc* const document = KAxDocUtil::DocumentOf(this);
    return document ? ZExStandardManager::GetStandardWeldType(*document) : ZExStandardData::Ansi;
}

// --- Welds of the model ----------------------------------------------------------------------------------------------

void ZExWeldState::FollowLinks()
{
    std::vector<TQuRef<KYxNode>> welds = m_welds;
    std::erase_if(welds, [](const TQuRef<KYxNode>& weld) { return !weld; });
    SetWelds(welds); // a symbol whose welds are deleted is a plain one
    for (const bool isArrowSide : {true, false}) {
        const auto weld = TQuRefCast<KYxWeldFeature>(GetLink(isArrowSide));
        if (!weld)
            continue;
        const KYxWeldData data = ZExWeldSymbolData::DescribeWeld(weld);
        // Two equal legs are written once, and a place between beads only where there are several.
        const std::wstring &first = data.GetText(KYxWeldValue::SmallLeg), &second = data.GetText(KYxWeldValue::Size);
        // Keyed by the codes of the catalog's fields, since the place of a value depends on the
        // standard. With legs of 6 and 6 the entry for l is empty, with 6 and 8 it is 8. The
        // number is there under both of its codes, and GetFields decides which of them has a
        // place.
        std::map<wchar_t, std::wstring> texts{
            {L'l', second == first ? std::wstring() : second}, {L'L', data.GetText(KYxWeldValue::Length)},
            {L'P', data.GetText(KYxWeldValue::Pitch)},         {L'(', data.GetText(KYxWeldValue::Spacing)},
            {L'n', data.GetText(KYxWeldValue::Number)},        {L'N', data.GetText(KYxWeldValue::Number)}};
        ChangeData(0, [&](ZExSubWeldingData& line) {
            std::vector<ZExWeldData>& side = isArrowSide ? line.arrowSide : line.otherSide;
            if (side.empty() || data.GetType() != KYxWeldDefinition::Fillet)
                return;
            ZExWeldData& symbol = side.front();
            // Added only here because it depends on the symbol: GetSize has to know whether a
            // prefix stands before the size.
            texts[L'z'] = data.GetSize(!symbol.prefix.empty());
            const std::wstring_view fields = ZExWeldCatalog::GetFields(GetStandard(), symbol.type, false);
            for (size_t i = 0; i < fields.size(); ++i)
                if (const auto text = texts.find(fields[i]); text != texts.end()) {
                    // Erased first, so that a value the weld no longer has leaves its place empty
                    // instead of keeping its old text. Places whose fields aren't in texts are not
                    // touched.
                    symbol.values.erase(int(i));
                    if (!text->second.empty())
                        symbol.values[int(i)] = text->second;
                }
        });
    }
}

// Changes the first line only, on both sides if both are linked to this weld. A contour that is
// neither convex nor concave counts as flat: a symbol that has a contour then gets the flush one,
// and one without stays without.
void ZExWeldState::FollowContour(const TQuRef<KYxNode>& weld, KYxWeldContourEnum::KYxWeldContourEnumValue contour)
{
    for (const bool isArrowSide : {true, false})
        ChangeData(0, [&](ZExSubWeldingData& line) {
            std::vector<ZExWeldData>& side = isArrowSide ? line.arrowSide : line.otherSide;
            if (side.empty() || GetLink(isArrowSide) != weld)
                return;
            if (contour == KYxWeldContourEnum::Convex)
                side.front().contour = WIxSym::ConvexContour;
            else if (contour == KYxWeldContourEnum::Concave)
                side.front().contour = WIxSym::ConcaveContour;
            else if (side.front().contour != 0) // a flat bead needs none
                side.front().contour = WIxSym::FlushContour;
        });
}

// --- Its standard ----------------------------------------------------------------------------------------------------

namespace {
bool Has(std::wstring_view fields, wchar_t field)
{
    return fields.find(field) != fields.npos;
}

// Some standards tell how far beads are apart, others how far it is from one middle to the next. What is no plain
// number stays as it is.
void ChangeSpacing(std::map<wchar_t, std::wstring>& values, std::wstring_view before, std::wstring_view now)
{
    // One pass for each direction. With a length of 50, a gap of 100 becomes 150 from middle to
    // middle, and 150 becomes 100 on the way back. A pass does something only if the old standard
    // has the one field and the new standard the other.
    for (const auto& [from, to, sign] : {std::tuple(L'(', L'P', 1), std::tuple(L'P', L'(', -1)}) {
        if (!values.contains(from) || !Has(before, from) || !Has(now, to))
            continue;
        values.erase(to); // from before the last change
        const auto read = [&](wchar_t field) {
            return ReadTypedNumber(QOBxBaseUtil::UnEscapeSpecialChars(values[field]));
        };
        const bool hasLength = Has(before, L'L') || Has(now, L'L'); // spots have none
        // A length that can't be read leaves the spacing as it is. Where neither standard has a
        // length it counts as 0, and both distances are the same. A result that isn't above 0 is
        // refused, too: 40 from middle to middle with a length of 50 would give -10.
        const std::optional<double> spacing = read(from), length = hasLength ? read(L'L') : 0;
        if (!spacing || !length || *spacing + sign * *length <= 0)
            continue;
        // If one of the two texts has a comma, the result gets one as well: 12,5 and 50 give 62,5.
        // This needs the old spacing, so it has to come before that is erased.
        std::wstring text = FormatText(L"%.10g", {*spacing + sign * *length});
        if (Has(values[from] + values[L'L'], L','))
            std::ranges::replace(text, L'.', L',');
        values.erase(from);
        values[to] = text;
    }
}

// What the new standard doesn't have waits for one that has it. Returns what isn't told any more.
std::vector<std::wstring> MoveValues(ZExWeldData& weld, bool isSecond, ZExStandardStyle::StandardType from,
                                     ZExStandardStyle::StandardType to)
{
    // The key of a waiting value is 1000 plus the code of its field: P is 80 and waits at 1080.
    // Places in use must stay below 1000, or they would be taken for waiting ones.
    constexpr int kWaiting = 1000; // behind it stand those that wait, by their fields
    const int start = isSecond ? int(ZExWeldValue::Secondary) : 0;
    const auto getField = [](wchar_t field) { return field == L'N' ? L'n' : field; }; // numbers stand in two places
    std::map<wchar_t, std::wstring> values;
    // All values are gathered by field before any is put into a new place. A field can have
    // another place in the new standard, and writing there at once could overwrite a value that
    // isn't read yet. The waiting ones come first, so that a value from a current place replaces
    // an older one of the same field.
    std::erase_if(weld.values, [&](const auto& value) {
        const bool isWaiting = value.first >= kWaiting;
        if (isWaiting)
            values[wchar_t(value.first - kWaiting)] = value.second;
        return isWaiting;
    });
    const std::wstring_view before = ZExWeldCatalog::GetFields(from, weld.type, isSecond),
                            now = ZExWeldCatalog::GetFields(to, weld.type, isSecond);
    // Fields that had a value in a place of the old standard. Only these are reported if they find
    // no new place; what was waiting already goes on waiting silently.
    std::set<wchar_t> told;
    for (size_t i = 0; i < before.size(); ++i)
        if (const auto value = weld.values.extract(start + int(i))) {
            values[getField(before[i])] = value.mapped();
            told.insert(getField(before[i]));
        }
    // Has to come before the new places are filled, as it can move a value from one field to
    // another.
    ChangeSpacing(values, before, now);
    for (size_t i = 0; i < now.size(); ++i)
        if (const auto value = values.extract(getField(now[i])))
            weld.values[start + int(i)] = value.mapped();
    std::vector<std::wstring> lacking;
    for (const auto& [field, text] : values) {
        // Back under its waiting key, where the next change of standard finds it again.
        weld.values[kWaiting + int(field)] = text;
        if (told.contains(field))
            lacking.push_back(JAx::LoadJAxMessage(ZExWeldCatalog::GetField(field).meaning) + L" " +
                              QOBxBaseUtil::UnEscapeSpecialChars(text));
    }
    return lacking;
}
} // namespace

// To be called when the document has its new standard already: GetStandard gives that one, and the
// old one is known only from the argument.
std::vector<std::wstring> ZExWeldState::FollowStandard(ZExStandardStyle::StandardType before)
{
    std::vector<std::wstring> lacking;
    const auto now = GetStandard();
    const bool isArrowAbove = ZExWeldSymbolData::IsArrowOtherSwapNeeded(now);
    for (int i = 0; i < numOfSubWeldings(); ++i)
        ChangeData(i, [&](ZExSubWeldingData& line) {
            // The position is left alone only for a symbol without welds in a standard that puts
            // the arrow side above.
            if (!m_welds.empty() || !isArrowAbove) // otherwise the user has chosen it
                line.arrowSidePosition = isArrowAbove ? ZExSubWeldingData::AboveLine : ZExSubWeldingData::BelowLine;
            for (std::vector<ZExWeldData>* side : {&line.arrowSide, &line.otherSide})
                for (size_t weld = 0; weld < side->size(); ++weld) {
                    const std::vector<std::wstring> more = MoveValues((*side)[weld], weld > 0, before, now);
                    if (!GetLink(side == &line.arrowSide)) // the weld tells all of itself
                        lacking.insert(lacking.end(), more.begin(), more.end());
                }
        });
    // Has to be last, because it writes by the places of the new standard. Before the values are
    // moved it would overwrite some that still stand in the old order.
    FollowLinks();
    return lacking;
}

// The linked sides of the first line don't count, as their values come from the model and follow
// it.
bool ZExWeldState::HasTypedValues() const
{
    for (size_t i = 0; i < m_subWeldings->size(); ++i)
        for (const bool isArrowSide : {true, false}) {
            const ZExSubWeldingData& line = m_subWeldings.Get()[i];
            const std::vector<ZExWeldData>& side = isArrowSide ? line.arrowSide : line.otherSide;
            if ((i > 0 || !GetLink(isArrowSide)) &&
                std::ranges::any_of(side, [](const ZExWeldData& weld) { return !weld.values.empty(); }))
                return true;
        }
    return false;
}

namespace {
ZExUnitUtil::ELengthUnit GetLengthUnit(const ZOxSceneDoc& document)
{
    return ZExDimensionStyleWrapper(KYxComponent::Of(document.GetTQuDb())).GetLengthUnit();
}

ZOxStepFollower::Follow BeginStep(const ZOxSceneDoc& document)
{
    // Standard and unit are read at once and kept in the returned function, which compares them
    // with those of the changed document. By then the old ones could no longer be asked for.
    return [before = ZExStandardManager::GetStandardWeldType(document),
            unit = GetLengthUnit(document)](const ZOxSceneDoc& changed, const TQuTxn&) {
        const TQuRef<KYxComponent> component = KYxComponent::Of(changed.GetTQuDb());
        const bool hasOtherType = ZExStandardManager::GetStandardWeldType(changed) != before,
                   hasOtherUnit = GetLengthUnit(changed) != unit;
        if (!component || (!hasOtherType && !hasOtherUnit))
            return JAxResult();
        std::wstring lacking, typed;
        for (const TQuRef<ZEx3DAnnotation>& symbol : component->GetFollowers<ZEx3DAnnotation>())
            if (const auto state = symbol->GetState<ZExWeldState>()) {
                const std::wstring start = L"\n\"" + symbol->GetName() + L"\": ";
                if (hasOtherType)
                    for (const std::wstring& each : state->FollowStandard(before))
                        lacking += start + each;
                // Typed numbers are text and aren't converted to the new unit. The symbol is named
                // with its text instead, so that the user can look at it.
                if (hasOtherUnit && state->HasTypedValues())
                    typed += start + state->GetText();
            }
        // Only the messages are left out here. The symbols have followed the standard above, in
        // previews and replays as well.
        if (TQuTxnMgr::IsMakingPreview() || KAxUtil::GetTranscriptMgr()->IsReplaying())
            return JAxResult();
        if (!lacking.empty())
            JAxResult(MSG_WELD_NOT_IN_STANDARD, {lacking}).PostResult();
        if (!typed.empty())
            JAxResult(MSG_WELD_NUMBERS_STAY, {typed}).PostResult();
        return JAxResult();
    };
}

// Nothing refers to this object by name. Constructing it is what hands BeginStep over, so it has
// to stay.
const ZOxStepFollower s_standardFollower(ZOxStepFollower::ComputesModel, ZOxStepFollower::InPreviews, &BeginStep);
} // namespace

// --- What it says ----------------------------------------------------------------------------------------------------

namespace {
// Bits, so that the position of a field can be tested against what is asked for, and All lets both
// through.
enum EValues : int // which ones, as they stand about the symbol
{
    InFront = 1,
    Behind = 2,
    All = InFront | Behind,
};

// Without what is around an empty value. The weld on top has the contour, and how that is finished.
std::wstring JoinValues(const ZExWeldData& weld, ZExStandardStyle::StandardType standard, bool isSecond, bool isOnTop,
                        EValues which)
{
    // The prefix belongs to what is in front, so a drawing that asks for both parts separately
    // shows it once.
    std::wstring text = which & InFront ? weld.prefix : std::wstring();
    const std::wstring_view fields = ZExWeldCatalog::GetFields(standard, weld.type, isSecond);
    const int start = isSecond ? int(ZExWeldValue::Secondary) : 0;
    for (size_t i = 0; i < fields.size(); ++i) {
        const ZExWeldCatalog::Field& field = ZExWeldCatalog::GetField(fields[i]);
        const auto value = weld.values.find(start + int(i));
        if (value == weld.values.end() || !(which & (field.isInFront ? InFront : Behind)))
            continue;
        // The second leg normally comes after the first, with a prefix between them. If the first
        // place is empty it stands alone and goes without.
        const bool isOnlyLeg = fields[i] == L'l' && !weld.values.contains(start);
        const std::wstring_view prefix = isOnlyLeg ? L"" : field.prefix, suffix = field.suffix;
        // Only a prefix or suffix of the catalog that is %%c or %%d as a whole becomes a sign
        // here. The value itself is passed on as it was typed.
        text += (text.empty() ? L"" : L" ") + std::wstring(prefix == L"%%c" ? L"\u00D8" : prefix) + value->second +
                std::wstring(suffix == L"%%d" ? L"\u00B0" : suffix);
    }
    // Finishing is no field of the catalog's list but has a key of its own, a different one for
    // the second weld. It is written last.
    const auto method = weld.values.find(isSecond ? ZExWeldValue::SecondaryFinishing : ZExWeldValue::Finishing);
    if (isOnTop && method != weld.values.end() && which & Behind)
        text += (text.empty() ? L"" : L" ") + method->second;
    return text;
}

// The last weld of a side is the one on top. Parts without text are skipped, so that no double
// blanks arise.
std::wstring JoinSide(const std::vector<ZExWeldData>& side, ZExStandardStyle::StandardType standard, EValues which)
{
    std::wstring text;
    for (size_t i = 0; i < side.size(); ++i)
        if (const std::wstring values = JoinValues(side[i], standard, i > 0, i + 1 == side.size(), which);
            !values.empty())
            text += (text.empty() ? L"" : L" ") + values;
    return text;
}
} // namespace

// Goes line by line through arrow side, other side and notes, in this order even where the arrow
// side is drawn below.
std::wstring ZExWeldState::GetText() const
{
    const auto standard = GetStandard();
    std::wstring text;
    for (const ZExSubWeldingData& line : m_subWeldings.Get())
        for (const std::wstring& each :
             {JoinSide(line.arrowSide, standard, All), JoinSide(line.otherSide, standard, All), line.notes})
            if (!each.empty())
                text += (text.empty() ? L"" : L" ") + KYxFormattedText{.value = each}.GetCurrentValue();
    return text;
}

void ZExWeldState::ReplaceFonts(const std::function<int(int font)>& replace)
{
    std::vector<ZExSubWeldingData> all = m_subWeldings;
    // Values that wait for another standard are in the same map and are changed as well, so their
    // fonts are right when they come back.
    for (ZExSubWeldingData& line : all) {
        for (std::vector<ZExWeldData>* side : {&line.arrowSide, &line.otherSide})
            for (ZExWeldData& weld : *side) {
                weld.prefix = QOBxParser::ReplaceFonts(weld.prefix, replace);
                for (auto& [place, value] : weld.values)
                    value = QOBxParser::ReplaceFonts(value, replace);
            }
        line.notes = QOBxParser::ReplaceFonts(line.notes, replace);
    }
    m_subWeldings = all;
}

// Sides are told as one sees them: if the arrow side is below the line, the other side is listed
// as above. Association, area, field weld and box are added only where they differ from the plain
// case.
void ZExWeldState::Describe(KYxDescription& description) const
{
    description.Add(L"high", GetHeight());
    const auto list = [&](std::wstring_view name, const std::vector<ZExWeldData>& side) {
        for (const ZExWeldData& weld : side) {
            description.Add(name, weld.type);
            if (weld.isBrazed)
                description.AddText(L"with", L"brazing");
        }
        if (!side.empty() && side.back().contour != 0)
            description.Add(L"contour", side.back().contour);
    };
    for (const ZExSubWeldingData& line : m_subWeldings.Get()) {
        const bool isArrowBelow = line.arrowSidePosition == ZExSubWeldingData::BelowLine;
        list(L"above", isArrowBelow ? line.otherSide : line.arrowSide);
        list(L"below", isArrowBelow ? line.arrowSide : line.otherSide);
        if (line.association != ZExSubWeldingData::Opposite)
            description.Add(L"together", int(line.association));
        if (line.area != ZExSubWeldingData::NotAround)
            description.Add(L"around", line.area);
        if (line.fieldWeld != 0)
            description.Add(L"field", line.fieldWeld);
        if (line.hasClosedTail)
            description.AddText(L"with", L"box");
    }
}

// --- How it looks ----------------------------------------------------------------------------------------------------

namespace {
// The first node directly under the root decides, and further arrows don't change the answer.
// Without such a node it is false.
bool IsArrowBeyond(const ZEx3daPlace& place, double x)
{
    for (const ZExLeaderNodeTree::Node& node : place.leader.GetNodes())
        if (node.parent == ZExLeaderNodeTree::kRoot)
            return node.position.x > x;
    return false;
}

void AddStroke(VOxDisplayList& list, const PkGePoint3d& from, const PkGePoint3d& to)
{
    list.Add(TQuRef<VOxDisplayListItem>(new VOxDisplayListLine(from, to)));
}

// The part of the way to the joint that no bead hides.
double FindWayOutside(const std::vector<TQuRef<KYxNode>>& welds, const PkGePoint3d& start, const PkGePoint3d& joint)
{
    constexpr double kInside = 1e-3; // the way often runs along a side of the bead
    // A fraction of the way from start to joint; 1 is the joint itself and stays if no bead is
    // hit. With hits at 0.9 and 0.95 the smaller one counts, as the arrow meets that bead first.
    double way = 1;
    for (const TQuRef<KYxNode>& each : welds)
        if (const auto weld = TQuRefCast<KYxWeldFeature>(each))
            for (const VYxBODY& bead : weld->GetBeads()) {
                const PkGeVector3d inwards = (vyx::get_centroid_box(bead) - joint).normal() * kInside;
                double part = 1;
                VYxENTITY hit;
                if (vyx::ray_test_entity(start + inwards, joint - start, 0, bead, part, hit))
                    way = std::min(way, part);
            }
    return way;
}

// The arrow ends where it meets the bead: at the joint, to which it is attached, nobody would see it.
ZExLeaderNodeTree EndOutsideOf(const std::vector<TQuRef<KYxNode>>& welds, const ZEx3daPlace& place)
{
    ZExLeaderNodeTree leader;
    for (ZExLeaderNodeTree::Node node : place.leader.GetNodes()) {
        // The beads are in the space of the model and the nodes in that of the symbol, so both
        // ends go through the frame for the test. What comes back is a fraction, which can be
        // applied to the positions as they are. Nodes without a parent or an anchor are copied
        // unchanged.
        if (const ZExLeaderNodeTree::Node* parent = place.leader.GetNode(node.parent); parent && node.anchor >= 0)
            node.position = parent->position +
                            (node.position - parent->position) *
                                FindWayOutside(welds, place.frame * parent->position, place.frame * node.position);
        leader.Add(node);
    }
    return leader;
}
} // namespace

// A picture, in units of the letters' height, with its middle on the line.
void ZExWeldState::AddGlyph(VOxDisplayList& list, const ZExWeldGlyph& glyph, const PkGePoint3d& at, double up) const
{
    // The value of up is 1 above the line and -1 below it, where it turns the picture upside down.
    // Left and right stay as they are.
    const auto point = [&](const PkGePoint2d& each) {
        return at + PkGeVector3d{each.x * GetHeight(), each.y * up * GetHeight(), 0};
    };
    for (const std::vector<PkGePoint2d>& stroke : glyph)
        for (size_t i = 1; i < stroke.size(); ++i)
            AddStroke(list, point(stroke[i - 1]), point(stroke[i]));
}

BBox ZExWeldState::AddLabel(VOxDisplayList& list, const std::wstring& text, const PkGePoint3d& at, int vertical,
                            int horizontal) const
{
    // Empty text gives a box without extent at its point, so that callers can use its edges like
    // those of any other.
    return text.empty()
               ? BBox(at, at)
               : AddText(list, {.value = text}, {.horizontal = horizontal, .vertical = vertical}, {at.x, at.y});
}

// What is welded above and below the line that starts there. Returns how long that has to be.
double ZExWeldState::AddSides(VOxDisplayList& list, const ZExSubWeldingData& line, const PkGePoint3d& start) const
{
    // Everything is placed from start, and the result is counted from there, too. So the length
    // measured at the origin also holds for the final position.
    const double height = GetHeight(), margin = 0.3 * height;
    const auto standard = GetStandard();
    const bool isArrowBelow = line.arrowSidePosition == ZExSubWeldingData::BelowLine;
    double length = 4 * height;
    // A spacer keeps both sides off the line; staggered welds stand beside each other.
    constexpr double kSpacer = 0.25;
    const double off = line.association == ZExSubWeldingData::Spacer ? kSpacer : 0;
    const auto getSide = [&](bool isBelow) -> const std::vector<ZExWeldData>& {
        return isBelow == isArrowBelow ? line.arrowSide : line.otherSide;
    };
    // Both symbols stand above each other, behind the wider of their sizes.
    double sizes = 0;
    // These texts go to a list that is thrown away, only to learn how wide they are. The margin is
    // added to a real width only, so a symbol without sizes isn't pushed away from the start.
    for (const bool isBelow : {true, false}) {
        const TQuRef<VOxDisplayList> measured(new VOxDisplayList);
        const BBox text = AddLabel(*measured, JoinSide(getSide(isBelow), standard, InFront), {}, KYxTextLook::Middle);
        if (const double width = text.Max().x - text.Min().x; width > 0)
            sizes = std::max(sizes, width + margin);
    }
    if (off > 0)
        AddGlyph(list, {{{0, -off}, {1, -off}, {1, off}, {0, off}, {0, -off}}},
                 start + PkGeVector3d{height + sizes, 0, 0});
    for (const bool isBelow : {true, false}) {
        const std::vector<ZExWeldData>& side = getSide(isBelow);
        const double up = isBelow ? -1 : 1;
        if (side.empty())
            continue;
        // Indexed by the association, then by isBelow. Counted from 0, row 2 moves the lower side
        // by 1.2 heights and row 4 the upper one, while row 3 moves the lower side by half a
        // height. A new association needs a row of its own here.
        constexpr double kShifts[][2] = {{0, 0}, {0, 0}, {0, 1.2}, {0, 0.5}, {1.2, 0}}; // above and below
        // With a height of 3 and a size that is 6 wide, sizes is 6.9 and an unshifted symbol
        // begins at 9.9. Its size ends a margin before that, at 9, and so begins at 3, one height
        // after the start.
        const double x = start.x + sizes + height * (1 + kShifts[line.association][isBelow]);
        const auto addValues = [&](EValues which, double at, int horizontal) {
            return AddLabel(list, JoinSide(side, standard, which), {at, start.y + up * 0.15 * height, 0},
                            isBelow ? KYxTextLook::Top : KYxTextLook::Bottom, horizontal);
        };
        addValues(InFront, x - margin, KYxTextLook::Right);
        double y = off;
        for (const ZExWeldData& weld : side) { // a fillet stands on the other symbol
            AddGlyph(list, ZExGetWeldGlyph(weld.type), {x, start.y + up * y * height, 0}, up);
            y += 1.15;
        }
        // After the loop y is above the topmost weld: 1.15 heights for one weld, 2.3 for two, and
        // more with a spacer. Contour 0 has an empty glyph and draws nothing.
        AddGlyph(list, ZExGetWeldGlyph(side.back().contour), {x, start.y + up * y * height, 0}, up);
        const BBox behind = addValues(Behind, x + 1.6 * height, KYxTextLook::Left);
        // The text behind counts from 1.6 heights after the symbol even if it is empty. With a
        // height of 3 and neither sizes nor shift that makes 3 + 4.8 + 1.5 = 9.3, so the least
        // length of 12 stays.
        length = std::max(length, behind.Max().x - start.x + 0.5 * height);
    }
    return length;
}

// With the notes, which may stand in a box. It looks away from the arrow.
void ZExWeldState::AddTail(VOxDisplayList& list, const ZExSubWeldingData& line, const PkGePoint3d& end, int way) const
{
    const double height = GetHeight();
    // A copy, because the glyph is shared and is mirrored here for a tail that opens to the left.
    ZExWeldGlyph tail = ZExGetWeldTail();
    for (std::vector<PkGePoint2d>& stroke : tail)
        for (PkGePoint2d& point : stroke)
            point.x *= way;
    AddGlyph(list, tail, end);
    const TQuRef<VOxDisplayList> notes(new VOxDisplayList);
    const BBox text = AddLabel(*notes, line.notes, end + PkGeVector3d{1.2 * height * way, 0, 0}, KYxTextLook::Middle,
                               way > 0 ? KYxTextLook::Left : KYxTextLook::Right);
    // The notes have a list of their own because they go in with the middle of their own text, not
    // that of the line.
    AddTwoSided(list, notes, text.Center());
    if (!line.hasClosedTail)
        return;
    // The near edge is where the open ends of the tail are, one height from its tip. The box goes
    // on from them, so three strokes are enough. Without notes the text is a point at 1.2 heights,
    // and the box reaches to 1.5.
    const double far = (way > 0 ? text.Max().x : text.Min().x) + 0.3 * height * way, near = end.x + height * way,
                 top = end.y + height, bottom = end.y - height;
    const PkGePoint3d corners[] = {{near, top, 0}, {far, top, 0}, {far, bottom, 0}, {near, bottom, 0}};
    for (int corner = 0; corner < 3; ++corner)
        AddStroke(list, corners[corner], corners[corner + 1]);
}

void ZExWeldState::BuildDisplayList(VOxDisplayList& list, const ZEx3daPlace& place) const
{
    const double height = GetHeight(), distance = 5 * height;
    // The wrapper wants a state that can be changed, hence the cast; only a getter is called
    // through it.
    const int identLine = ZExWeldStyleWrapper(TQuRef<ZExWeldState>(const_cast<ZExWeldState*>(this))).GetIdentLineType();
    const double dashesAt = (identLine == ZExWeldStyleData::IdentLineAbove ? 0.2 : -0.2) * height;
    // The arrow meets the lowest line at its nearer end. The others stand on it there, and tails at the other ends.
    PkGePoint3d joint = place.textPoint;
    int way = 1; // from there to the other ends
    for (size_t i = 0; i < m_subWeldings->size(); ++i) {
        const ZExSubWeldingData& line = m_subWeldings.Get()[i];
        const TQuRef<VOxDisplayList> measured(new VOxDisplayList);
        const double length = AddSides(*measured, line, {});
        // With a line from 0 to 40 and the arrow at 30, the joint moves to 40 and the line runs
        // back to 0; with the arrow at 10 the joint stays at 0. Only the first line decides this,
        // and the others share its joint and direction.
        if (i == 0 && IsArrowBeyond(place, joint.x + length / 2)) {
            joint.x += length;
            way = -1;
        }
        // The start is the left end whichever way the line runs, since AddSides writes from left
        // to right. The feet all have the same x, so a vertical stroke can link each line to the
        // one below.
        const PkGePoint3d foot = joint + PkGeVector3d{0, distance * double(i), 0},
                          tail = foot + PkGeVector3d{length * way, 0, 0}, &start = way > 0 ? foot : tail;
        // Two lists because their middles differ: the symbols and dashes belong to the middle of
        // the line, the signs to the joint.
        const TQuRef<VOxDisplayList> sides(new VOxDisplayList), signs(new VOxDisplayList);
        AddSides(*sides, line, start);
        AddStroke(list, foot, tail);
        if (i > 0)
            AddStroke(list, foot - PkGeVector3d{0, distance, 0}, foot);
        const bool isOnThreeSides = ZExSubWeldingData::IsOnThreeSides(line.area);
        if (line.area != ZExSubWeldingData::NotAround)
            AddGlyph(*signs, ZExGetWeldGlyph(isOnThreeSides ? WIxSym::ThreeSides : WIxSym::AllAround), foot);
        if (line.fieldWeld != 0)
            AddGlyph(*signs, ZExGetWeldGlyph(WIxSym::FieldFlag), foot);
        // A dash of 0.4 heights begins every 0.6 heights. The last one is cut where the line ends.
        if (identLine != ZExWeldStyleData::NoIdentLine)
            for (double x = 0; x < length; x += 0.6 * height) {
                const PkGePoint3d dash = start + PkGeVector3d{x, dashesAt, 0};
                AddStroke(*sides, dash, dash + PkGeVector3d{std::min(0.4 * height, length - x), 0, 0});
            }
        // The line stays where it is, whoever looks at it.
        AddTwoSided(list, sides, foot + (tail - foot) / 2);
        AddTwoSided(list, signs, foot);
        if (!line.notes.empty() || line.hasClosedTail)
            AddTail(list, line, tail, way);
    }
    // Only the drawn arrow is shortened. The hot points below are taken from the unchanged place
    // and so remain at the joint.
    ZEx3daPlace shown = place;
    shown.leader = EndOutsideOf(m_welds, place);
    AddLeader(list, shown, {joint, joint});
    for (const ZExLeaderNodeTree::Node& node : place.leader.GetNodes())
        if (node.anchor >= 0) // it can be grabbed at the joint, too
            AddHotPoint(list, node.position, ZExLeaderNodeTree::AnchorPoint, node.id);
}

// --- Its style -------------------------------------------------------------------------------------------------------

ZExStandardStyle::StandardType ZExWeldStyleWrapper::GetStandard() const
{
    return m_state ? m_state->GetStandard() : ZExStandardData::Ansi;
}

TQuRef<ZExWeldStyle> ZExWeldStyleWrapper::GetStyle() const
{
    // The result is null if the state, its document or the current standard style is missing. The
    // getters below then return defaults of their own.
    const ZOxSceneDoc* const document = m_state ? KAxDocUtil::DocumentOf(m_state) : nullptr;
    const TQuRef<ZExStandardStyle> standard =
        document ? ZExStandardManager::GetCurrentStandardStyle(*document) : TQuRef<ZExStandardStyle>();
    return standard ? standard->GetWeldStyle() : TQuRef<ZExWeldStyle>();
}

ZExWeldStyle::ArrowSidePosition ZExWeldStyleWrapper::GetArrowSidePosition() const
{
    const TQuRef<ZExWeldStyle> style = GetStyle();
    return style ? style->GetData().arrowSide : ZExWeldStyleData::BelowLine;
}

int ZExWeldStyleWrapper::GetIdentLineType() const
{
    // A negative type of its own means that the symbol has none and follows the style.
    if (m_state && m_state->GetOwnIdentLineType() >= 0)
        return m_state->GetOwnIdentLineType();
    const TQuRef<ZExWeldStyle> style = GetStyle();
    return style ? style->GetData().identificationLine : 0;
}

void ZExWeldStyleWrapper::SetIdentLineType(int type)
{
    // A type that is in effect already isn't stored, so a symbol that follows its style goes on
    // doing so. Once it has a type of its own, choosing the style's type again stores that as its
    // own, too, and doesn't make it follow the style again.
    if (m_state && type != GetIdentLineType())
        m_state->SetOwnIdentLineType(type);
}
