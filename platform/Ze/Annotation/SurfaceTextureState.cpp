/*
 * Stores the values of a surface's texture by position and draws them around a check mark. What
 * GetText and AddValues put out goes through GetShownValue, which blanks a value that the symbol's
 * kind doesn't show but leaves it stored. BuildDisplayList lets a Pen draw into a list of its own,
 * so that mark and letters can be turned as one, and then adds leader and foot line beside it. A
 * majority symbol also shows the marks that Follow last gathered from the model's other symbols,
 * so Follow has to run before drawing for these to be current.
 */
#include "Ze/Annotation/SurfaceTextureState.h"

#include "QOBSrv/Parser.h"
#include "VOData/DisplayList.h"
#include "VOData/DisplayListItems.h"
#include "VOData/PrimAttr.h"
#include "Ze/Annotation/3DAnnotation.h"
#include "Ze/Annotation/SurfaceTextureValues.h"
#include "ky/Component/Component.h"
#include "ky/Description.h"
#include "tqu/ValueImpl.h"

#include <algorithm>
#include <numbers>

TQU_META_IMPL(ZExSurfTXTState, ZExSymbolState)

ZExSurfTXTState::ZExSurfTXTState() = default;

std::wstring ZExSurfTXTState::GetValue(int position) const
{
    const auto found = m_values->find(position);
    return found == m_values->end() ? std::wstring() : found->second;
}

void ZExSurfTXTState::SetValue(int position, const std::wstring& value)
{
    // The map is changed in a copy and assigned as a whole. An empty value removes its position,
    // so setting L"" is how a value is deleted.
    std::map<int, std::wstring> values = m_values;
    values[position] = value;
    std::erase_if(values, [](const auto& each) { return each.second.empty(); });
    m_values = values;
}

bool ZExSurfTXTState::IsShown(int position) const
{
    const ZExSurfTXTValue value(TQuRef<ZExSurfTXTState>(const_cast<ZExSurfTXTState*>(this)), position);
    return value.visible() == ZExValue::Editable;
}

std::wstring ZExSurfTXTState::GetShownValue(int position) const
{
    return IsShown(position) ? GetValue(position) : std::wstring();
}

TQuRef<ZExTextStyle> ZExSurfTXTState::GetTextStyle() const
{
    return ZExSurfaceTextureStyleWrapper(TQuRef<ZExSurfTXTState>(const_cast<ZExSurfTXTState*>(this))).GetTextStyle();
}

ZExLeaderStyleData ZExSurfTXTState::GetLeaderStyle() const
{
    const TQuRef<ZExLeaderStyle> style =
        ZExSurfaceTextureStyleWrapper(TQuRef<ZExSurfTXTState>(const_cast<ZExSurfTXTState*>(this))).GetLeaderStyle();
    // Without a leader style from the wrapper, the general one of symbols applies.
    return style ? style->GetData() : ZExSymbolState::GetLeaderStyle();
}

void ZExSurfTXTState::Follow(const ZEx3DAnnotation& annotation)
{
    // Stays empty unless this is a majority symbol, so switching that off also clears the stored
    // list at the next call. Two symbols count as the same if subtype and shown text agree: three
    // basic ones with "3.2" give one entry.
    std::vector<Symbol> others;
    if (m_isMajority)
        for (const TQuRef<ZEx3DAnnotation>& each : KYxComponent::Of(annotation)->GetFollowers<ZEx3DAnnotation>())
            if (const auto other = each->GetState<ZExSurfTXTState>(); other && other.get() != this)
                if (const Symbol symbol{other->GetSubType(), other->GetText()}; !std::ranges::count(others, symbol))
                    others.push_back(symbol);
    // Written only if it differs, so an unchanged model causes no change here.
    if (others != m_others.Get())
        m_others = std::move(others);
}

std::wstring ZExSurfTXTState::GetText() const
{
    std::wstring text;
    // The map is sorted, so the texts come in ascending position whatever the order in which they
    // were set. Positions 0 and 3 with "3.2" and "milled" give "3.2 milled".
    for (const auto& [position, unused] : m_values.Get())
        if (const std::wstring value = GetShownValue(position); !value.empty())
            text += (text.empty() ? L"" : L" ") + KYxFormattedText{.value = value}.GetCurrentValue();
    return text;
}

// Draws beside the tip of the mark, on which that stands. Places are to the right and up, in heights of the letters.
class ZExSurfTXTState::Pen
{
public:
    // One leg of the mark is twice as high as the other.
    static constexpr double kTop = 3, kSlope = std::numbers::inv_sqrt3, kCorner = kTop * kSlope;

    Pen(const ZExSurfTXTState& symbol, VOxDisplayList& list, const PkGePoint3d& tip)
        : m_symbol(symbol), m_list(list), m_tip(tip), m_height(symbol.GetHeight())
    {
    }

    void DrawLine(const std::vector<PkGePoint2d>& places) const
    {
        std::vector<PkGePoint3d> points;
        for (const PkGePoint2d& place : places)
            points.push_back(At(place));
        m_list.Add(TQuRef<VOxDisplayListItem>(new VOxDisplayListPolyLine(std::move(points))));
    }
    void DrawCircle(const PkGePoint2d& center, double radius) const
    {
        m_list.Add(TQuRef<VOxDisplayListItem>(
            new VOxDisplayListCircle(PkGeCircArc3d(At(center), PkGeVector3d::kZAxis, radius * m_height))));
    }
    // Tells how far to the right it reaches.
    double Write(const std::wstring& text, const PkGePoint2d& place, const KYxTextLook& look) const
    {
        const PkGePoint3d point = At(place);
        // The letters get their own list because they are turned about the center of their own
        // box, not about the tip.
        const TQuRef<VOxDisplayList> letters(new VOxDisplayList);
        const BBox box = m_symbol.AddText(*letters, {.value = text}, look, {point.x, point.y});
        AddTwoSided(m_list, letters, box.Center());
        return (box.Max().x - m_tip.x) / m_height;
    }

private:
    PkGePoint3d At(const PkGePoint2d& place) const
    {
        return m_tip + PkGeVector3d{place.x * m_height, place.y * m_height, 0};
    }

    const ZExSurfTXTState& m_symbol;
    VOxDisplayList& m_list;
    const PkGePoint3d m_tip;
    const double m_height;
};

// They stand where the dialog has them: beside the mark, above its line and below it. Empty ones leave no gap.
double ZExSurfTXTState::AddValues(const Pen& pen) const
{
    constexpr double kLine = 1.3;
    double width = 0;
    // The place is a copy, so each call starts a new column, and it moves on only after a value
    // that was written. Only left-aligned values count for the width, as the others stand on the
    // far side of the mark. One that reaches 5 to the right of the tip gives 5 - 1.73 = 3.27.
    const auto write = [&](std::initializer_list<int> positions, PkGePoint2d place, double step, int horizontal,
                           int vertical) {
        for (const int position : positions)
            if (const std::wstring value = GetShownValue(position); !value.empty()) {
                const double right = pen.Write(value, place, {.horizontal = horizontal, .vertical = vertical});
                if (horizontal == KYxTextLook::Left)
                    width = std::max(width, right - Pen::kCorner);
                place.y += step;
            }
    };
    // This column is filled upwards: with all three shown, 2 stands at height 0, 1 at 1.3 and 0 at
    // 2.6.
    write({2, 1, 0}, {-1.5 * Pen::kSlope - 0.3, 0}, kLine, KYxTextLook::Right, KYxTextLook::Bottom);
    write({3, 9}, {Pen::kCorner + 0.3, Pen::kTop + 0.2}, kLine, KYxTextLook::Left, KYxTextLook::Bottom);
    // Filled downwards, so the first one shown is next to the line.
    write({6, 7, 8, 10, 5, 11}, {Pen::kCorner + 0.3, Pen::kTop - 0.2}, -kLine, KYxTextLook::Left, KYxTextLook::Top);
    return width;
}

// Behind the symbol for all surfaces without one of their own: smaller marks in parentheses, those of the other symbols
// or a basic one.
void ZExSurfTXTState::AddOthers(const Pen& pen, double right) const
{
    // Moves the parameter itself on, so that whatever is drawn next starts 0.1 behind the text.
    const auto write = [&](const std::wstring& text) {
        right = pen.Write(text, {right, Pen::kTop}, {.vertical = KYxTextLook::Middle}) + 0.1;
    };
    std::vector<Symbol> others;
    if (ZExSurfaceTextureStyleWrapper(TQuRef<ZExSurfTXTState>(const_cast<ZExSurfTXTState*>(this))).ShowsOtherSymbols())
        others = m_others;
    // One default entry, a basic mark without text, keeps the parentheses from being empty.
    if (others.empty())
        others.emplace_back();
    write(L"(");
    for (const Symbol& other : others) {
        pen.DrawLine({{right, Pen::kTop - 0.1}, {right + 0.2, Pen::kTop - 0.5}, {right + 0.7, Pen::kTop + 0.5}});
        // At this height the right leg is at 0.2 + 0.5 * 0.4 = 0.4, so the bar ends on it and
        // closes the triangle.
        if (other.subType == RemovalRequired)
            pen.DrawLine({{right, Pen::kTop - 0.1}, {right + 0.4, Pen::kTop - 0.1}});
        if (other.subType == RemovalProhibited)
            pen.DrawCircle({right + 0.2, Pen::kTop - 0.2}, 0.15);
        right += 0.8;
        // The stored text has been through GetCurrentValue, whereas Write takes text with codes.
        // Escaping keeps its characters from being read as such.
        if (!other.text.empty())
            write(QOBxBaseUtil::EscapeSpecialChars(other.text));
    }
    write(L")");
}

namespace {
// Seen from behind it is turned over, but never upside down: it would get into the part.
class MarkOnEdgeAttr : public VOxTwoSidedPrimAttr
{
public:
    using VOxTwoSidedPrimAttr::VOxTwoSidedPrimAttr;

    PkGeMatrix3d GetMatrix(const JOxViewTransform& view, const PkGeMatrix3d& toScene) const override
    {
        // The base's matrix only tells which side is seen; its own turn isn't used. Half a turn
        // about the vertical axis through the anchor swaps left and right and leaves up as it is.
        const bool isBehind = (VOxTwoSidedPrimAttr::GetMatrix(view, toScene) * PkGeVector3d::kZAxis).z < 0;
        return isBehind ? PkGeMatrix3d().setToRotation(M_PI, PkGeVector3d::kYAxis, m_anchor) : PkGeMatrix3d();
    }
};
} // namespace

void ZExSurfTXTState::BuildDisplayList(VOxDisplayList& list, const ZEx3daPlace& place) const
{
    const PkGePoint3d& tip = place.textPoint;
    const TQuRef<VOxDisplayList> symbol(new VOxDisplayList);
    const Pen pen(*this, *symbol, tip);
    // The values come first because the line has to be as long as they need. It is at least 1
    // long, which is what a forced tail without values gets.
    const double width = AddValues(pen), end = Pen::kCorner + std::max(width, 1.0), beside = 1.5 * Pen::kSlope;
    std::vector<PkGePoint2d> mark{{-beside, 1.5}, {0, 0}, {Pen::kCorner, Pen::kTop}};
    // Values to the left of the mark don't add to the width, so they alone bring no line.
    if (width > 0 || m_hasTail)
        mark.push_back({end, Pen::kTop});
    pen.DrawLine(mark);
    static constexpr const wchar_t* kLays[] = {L"", L"=", L"\u22A5", L"X", L"M", L"C", L"R", L"P"};
    // 0 and numbers beyond the table draw nothing.
    if (m_lay > 0 && m_lay < int(std::size(kLays)))
        pen.Write(kLays[m_lay], {0.9, 0}, {.vertical = KYxTextLook::Bottom});
    const ZExSurfaceTextureStyleWrapper style(TQuRef<ZExSurfTXTState>(const_cast<ZExSurfTXTState*>(this)));
    const bool isNewest = style.GetDraftingStandard() == ZExSurfaceTextureStyleWrapper::kNewestIso;
    // 0 switches off all three direction marks below, for older standards as well as for kinds
    // without a lay.
    const int profileDirection = isNewest && IsShown(ZExSurfTXTValue::Lay) ? m_profileDirection.Get() : 0;
    if (isNewest)
        pen.DrawLine({{-0.6, 2.2}, {0.6, 2.2}});
    // One stroke: it returns to the tip of the arrow to draw the second barb.
    if (profileDirection == 1) // an arrow along the lay, or across it
        pen.DrawLine({{0.9, -0.7}, {1.7, -0.7}, {1.5, -0.5}, {1.7, -0.7}, {1.5, -0.9}});
    else if (profileDirection == 2)
        pen.DrawLine({{1.3, -0.3}, {1.3, -1.1}, {1.1, -0.9}, {1.3, -1.1}, {1.5, -0.9}});
    // The right leg is at 1.5 * kSlope, which is beside, at this height, so the bar closes the
    // triangle.
    if (m_subType == RemovalRequired)
        pen.DrawLine({{-beside, 1.5}, {beside, 1.5}});
    // Both legs rise at 60 degrees, so they pass the center at 1 * cos 60° = 0.5, the radius: the
    // circle touches both.
    if (m_subType == RemovalProhibited)
        pen.DrawCircle({0, 1}, 0.5);
    if (m_isAllAround)
        pen.DrawCircle({Pen::kCorner, Pen::kTop}, 0.25);
    if (profileDirection == 3)
        pen.DrawCircle({1.3, -0.7}, 0.4);
    if (m_isMajority)
        AddOthers(pen, end + 0.3);
    // Without a leader that is longer than its letters are high.
    const bool standsOnEdge =
        !place.edge.isZeroLength() && std::ranges::any_of(place.anchors, [&](const PkGePoint3d& anchor) {
            return anchor.distanceTo(tip) < GetHeight();
        });
    // On an edge the whole symbol turns about the tip, which therefore stays on the edge.
    if (standsOnEdge) {
        symbol->PushAttribute(MakeCounted<MarkOnEdgeAttr>(tip));
        list.Add(symbol);
    } else {
        AddTwoSided(list, symbol, tip);
    }
    // These go into the outer list, so they don't turn with the symbol.
    AddLeader(list, place, {tip, tip});
    AddFootLine(list, place);
}

void ZExSurfTXTState::ReplaceFonts(const std::function<int(int font)>& replace)
{
    std::map<int, std::wstring> values = m_values;
    for (auto& [position, value] : values)
        value = QOBxParser::ReplaceFonts(value, replace);
    m_values = values;
}

void ZExSurfTXTState::Describe(KYxDescription& description) const
{
    static constexpr const wchar_t* kSubTypes[] = {L"basic", L"removal required", L"removal prohibited"};
    // The clamp keeps the index within the three names, whatever number the subtype holds.
    description.Add(L"high", GetHeight()).AddText(L"symbol", kSubTypes[std::clamp(int(m_subType), 0, 2)]);
    if (m_lay)
        description.Add(L"lay", m_lay);
    if (m_profileDirection)
        description.Add(L"profile", m_profileDirection);
    for (const auto& [isOn, name] :
         {std::pair(m_isAllAround.Get(), L"all around"), {m_hasTail.Get(), L"tail"}, {m_isMajority.Get(), L"majority"}})
        if (isOn)
            description.AddText(L"with", name);
}
