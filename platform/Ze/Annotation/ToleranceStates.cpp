/*
 * Draws datum letters, datum targets and tolerance frames. Each of them puts its text and outline
 * into a list of its own, passes that to AddTwoSided with the centre of the symbol, and then gives
 * its box to AddLeader, which writes to the final list directly. The tolerance frame also turns
 * its rows and cells into one text and back.
 */
#include "Ze/Annotation/ToleranceStates.h"

#include "QOBSrv/Parser.h"
#include "VOData/DisplayList.h"
#include "VOData/DisplayListItems.h"
#include "ky/Description.h"
#include "tqu/ValueImpl.h"

#include <algorithm>

TQU_META_IMPL(ZExDatumIdState, ZExSymbolState)
TQU_META_IMPL(ZExDatumTargetState, ZExSymbolState)
TQU_META_IMPL(ZExGDTState, ZExSymbolState)

ZExDatumIdState::ZExDatumIdState() = default;
ZExDatumTargetState::ZExDatumTargetState() = default;
ZExGDTState::ZExGDTState() = default;

namespace {
KYxFormattedText Plain(const std::wstring& text)
{
    // Labels are typed as plain text. Escaping keeps characters that have a meaning in formatted
    // text from being read as codes.
    return {.value = QOBxBaseUtil::EscapeSpecialChars(text)};
}

constexpr KYxTextLook kCentered{.horizontal = KYxTextLook::Center, .vertical = KYxTextLook::Middle};
constexpr double kRowHeight = 2; // in heights of its letters
// A single character above this one counts as a symbol, such as ⌖ (U+2316), and is drawn larger.
constexpr wchar_t kLastLetter = L'\u1FFF';
} // namespace

void ZExDatumIdState::BuildDisplayList(VOxDisplayList& list, const ZEx3daPlace& place) const
{
    const PkGePoint3d& middle = place.textPoint;
    const TQuRef<VOxDisplayList> symbol(new VOxDisplayList);
    const BBox text = AddText(*symbol, Plain(m_label), kCentered, {middle.x, middle.y});
    // The frame is never narrower than high. With letters of height 4, a text reaching 1.5 from
    // the middle gives 3.5, so 4 is used and the frame is 8 by 8; one reaching 5 gives a width of
    // 14.
    const double up = GetHeight() * kRowHeight / 2, right = std::max(text.Max().x - middle.x + GetHeight() / 2, up);
    const BBox frame({middle.x - right, middle.y - up, 0}, {middle.x + right, middle.y + up, 0});
    AddFrame(*symbol, frame);
    AddTwoSided(list, symbol, middle);
    AddLeader(list, place, frame, ELeader::Datum);
}

void ZExDatumTargetState::BuildDisplayList(VOxDisplayList& list, const ZEx3daPlace& place) const
{
    const PkGePoint3d& middle = place.textPoint;
    // In letter heights, so the circle grows with the text. At height 10 the radius is 18, and
    // size and label are centred 8.5 above and below the dividing line.
    const double radius = GetHeight() * 1.8, off = GetHeight() * 0.85;
    const TQuRef<VOxDisplayList> symbol(new VOxDisplayList);
    AddText(*symbol, Plain(m_size), kCentered, {middle.x, middle.y + off});
    AddText(*symbol, Plain(m_label), kCentered, {middle.x, middle.y - off});
    const PkGeCircArc3d circle(middle, PkGeVector3d::kZAxis, radius);
    symbol->Add(TQuRef<VOxDisplayListItem>(new VOxDisplayListCircle(circle)));
    const PkGeVector3d right{radius, 0, 0};
    symbol->Add(TQuRef<VOxDisplayListItem>(new VOxDisplayListLine(middle - right, middle + right)));
    AddTwoSided(list, symbol, middle);
    // The square touches the circle at the middle of its sides, which is where a leader without a
    // landing of its own begins, so it meets the circle exactly.
    const PkGeVector3d corner{radius, radius, 0};
    AddLeader(list, place, BBox(middle - corner, middle + corner));
}

void ZExDatumTargetState::Describe(KYxDescription& description) const
{
    if (!m_size->empty())
        description.AddText(L"size", m_size.Get());
}

std::wstring ZExGDTState::GetText() const
{
    std::wstring text;
    for (const Row& row : m_rows.Get()) {
        text += text.empty() ? L"" : L"\n";
        for (size_t i = 0; i < row.size(); ++i)
            text += (i > 0 ? L"|" : L"") + row[i];
    }
    return text;
}

void ZExGDTState::SetText(const std::wstring& text)
{
    // An empty text leaves the present rows as they are, so the frame doesn't lose its cells.
    if (text.empty())
        return;
    // There is always a last row with a last cell for the next letter. "⌖|0.1|A" gives three
    // cells, "a||b" has an empty one in the middle, and a line break starts a row with one empty
    // cell.
    std::vector<Row> rows{{L""}};
    for (const wchar_t letter : text)
        if (letter == L'\n')
            rows.push_back({L""});
        else if (letter == L'|')
            rows.back().emplace_back();
        else
            rows.back().back() += letter;
    m_rows = std::move(rows);
}

void ZExGDTState::BuildDisplayList(VOxDisplayList& list, const ZEx3daPlace& place) const
{
    const double height = GetHeight() * kRowHeight;
    const std::vector<Row>& rows = m_rows;
    const TQuRef<VOxDisplayList> frames(new VOxDisplayList);
    BBox whole(place.textPoint, place.textPoint);
    // The text point is in the middle of the left side.
    double top = place.textPoint.y + height * double(rows.size()) / 2;
    for (const Row& row : rows) {
        double left = place.textPoint.x;
        for (const std::wstring& cell : row) {
            // Fonts have the symbols of what is tolerated smaller than letters.
            const double scale = cell.size() == 1 && cell.front() > kLastLetter ? 1.5 : 1;
            // The list is only for measuring: the width must be known before the text can be
            // centred in its cell. The cell gets half a letter height on both sides but is at
            // least as wide as high. At height 5, a text 12 wide needs 17, one 3 wide gets 10.
            const TQuRef<VOxDisplayList> measured(new VOxDisplayList);
            const BBox text = AddText(*measured, Plain(cell), kCentered, {}, scale);
            const double right = left + std::max(text.Max().x - text.Min().x + GetHeight(), height);
            AddText(*frames, Plain(cell), kCentered, {(left + right) / 2, top - height / 2}, scale);
            const BBox frame({left, top - height, 0}, {right, top, 0});
            AddFrame(*frames, frame);
            whole.Extend(frame);
            // Cells follow each other within their row only, so columns of different rows needn't
            // line up.
            left = right;
        }
        top -= height;
    }
    AddTwoSided(list, frames, whole.Center());
    AddLeader(list, place, whole);
}

void ZExGDTState::Describe(KYxDescription& description) const
{
    if (m_isAllOver)
        description.AddText(L"with", L"all over");
}
