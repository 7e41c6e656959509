/*
 * Draws weld symbols and gives their texts. Each sub-welding gets a horizontal line of its own,
 * with the text of one side above it, that of the other below and the notes behind its end;
 * further ones are stacked upwards from the text point. Drawing, text, font replacement and
 * description all work from m_subWeldings. The texts keep their formatting codes until they are
 * shown or read.
 */
#include "Ze/Annotation/WeldState.h"

#include "QOBSrv/Parser.h"
#include "VOData/DisplayList.h"
#include "VOData/DisplayListItems.h"
#include "ky/Description.h"
#include "tqu/ValueImpl.h"

TQU_META_IMPL(ZExWeldState, ZExSymbolState)

ZExWeldState::ZExWeldState() = default;

namespace {
std::wstring Join(const ZExWeldData& weld) // with codes
{
    // Empty values leave no double spaces: prefix "a5" with the values "" and "100" gives "a5
    // 100".
    std::wstring text = weld.prefix;
    for (const auto& [place, value] : weld.values)
        text += (text.empty() || value.empty() ? L"" : L" ") + value;
    return text;
}

template <class Change> void ForEachText(ZExSubWeldingData& data, const Change& change)
{
    // The texts are passed by reference so that change can rewrite them. A text added to the data
    // has to be visited here too, or ReplaceFonts would miss its codes.
    for (ZExWeldData* weld : {&data.arrowSide, &data.arrowSideSecond, &data.otherSide, &data.otherSideSecond}) {
        change(weld->prefix);
        for (auto& [place, value] : weld->values)
            change(value);
    }
    change(data.notes);
}
} // namespace

std::wstring ZExWeldState::GetText() const
{
    std::wstring text;
    // The order is arrow side, other side, then notes, with the second weld of a side right after
    // its first. Empty parts are skipped, and the current value is taken of the others because
    // Join leaves the codes in.
    for (const ZExSubWeldingData& data : m_subWeldings.Get())
        for (const std::wstring& each : {Join(data.arrowSide), Join(data.arrowSideSecond), Join(data.otherSide),
                                         Join(data.otherSideSecond), data.notes})
            if (!each.empty())
                text += (text.empty() ? L"" : L" ") + KYxFormattedText{.value = each}.GetCurrentValue();
    return text;
}

void ZExWeldState::BuildDisplayList(VOxDisplayList& list, const KYxFeatureDimInfo& place) const
{
    // All measures are multiples of the letter height. At height 5 the lines are 30 long, and
    // their starts lie 0, 20 and 40 above the text point.
    const double height = GetHeight(), length = 6 * height, distance = 4 * height;
    BBox line(place.textPoint, place.textPoint);
    for (size_t i = 0; i < m_subWeldings->size(); ++i) {
        const ZExSubWeldingData& data = m_subWeldings.Get()[i];
        const PkGePoint3d start = place.textPoint + PkGeVector3d{0, distance * double(i), 0};
        const PkGePoint3d end = start + PkGeVector3d{length, 0, 0};
        list.Add(TQuRef<VOxDisplayListItem>(new VOxDisplayListLine(start, end)));
        // The offsets right and up count in letter heights from the start of this line.
        const auto addText = [&](const std::wstring& text, double right, double up, int vertical) {
            if (!text.empty())
                AddText(list, {.value = text}, {.vertical = vertical},
                        {start.x + right * height, start.y + up * height});
        };
        // Position 1 puts the arrow side below the line, any other value above it. Describe()
        // makes the same test, and the two must agree.
        const bool isArrowBelow = data.arrowSidePosition == 1;
        // The lower text hangs from 0.2 heights below the line and the upper one stands 0.2 above
        // it, so neither touches it. The notes begin half a height behind the end, at 6.5 heights.
        addText(Join(isArrowBelow ? data.arrowSide : data.otherSide), 0.5, -0.2, KYxTextLook::Top);
        addText(Join(isArrowBelow ? data.otherSide : data.arrowSide), 0.5, 0.2, KYxTextLook::Bottom);
        addText(data.notes, length / height + 0.5, 0, KYxTextLook::Middle);
    }
    AddLeader(list, place, line);
}

void ZExWeldState::ReplaceFonts(const std::function<int(int font)>& replace)
{
    // The fonts are replaced in a copy, which is then assigned as a whole, so the member is set
    // once and not text by text.
    std::vector<ZExSubWeldingData> weldings = m_subWeldings;
    for (ZExSubWeldingData& data : weldings)
        ForEachText(data, [&](std::wstring& text) { text = QOBxParser::ReplaceFonts(text, replace); });
    m_subWeldings = weldings;
}

void ZExWeldState::Describe(KYxDescription& description) const
{
    description.Add(L"high", GetHeight());
    for (const ZExSubWeldingData& data : m_subWeldings.Get()) {
        const bool isArrowBelow = data.arrowSidePosition == 1;
        const ZExWeldData &below = isArrowBelow ? data.arrowSide : data.otherSide,
                          &above = isArrowBelow ? data.otherSide : data.arrowSide;
        description.Add(L"above", above.type).Add(L"below", below.type);
        // An area of zero is left out of the description.
        if (data.area)
            description.Add(L"around", data.area);
    }
}
