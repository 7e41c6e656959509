#include "Ze/Annotation/SurfaceTextureState.h"

#include "QOBSrv/Parser.h"
#include "VOData/DisplayList.h"
#include "VOData/DisplayListItems.h"
#include "Ze/Annotation/3DAnnotation.h"
#include "Ze/Annotation/SurfaceTextureValues.h"
#include "ky/Component/Component.h"
#include "ky/Description.h"
#include "tqu/ValueImpl.h"

TQU_META_IMPL(ZExSurfTXTState, ZExSymbolState)

ZExSurfTXTState::ZExSurfTXTState() = default;

std::wstring ZExSurfTXTState::GetValue(int position) const
{
    const auto found = m_values->find(position);
    return found == m_values->end() ? std::wstring() : found->second;
}

void ZExSurfTXTState::SetValue(int position, const std::wstring& value)
{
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
    return style ? style->GetData() : ZExSymbolState::GetLeaderStyle();
}

void ZExSurfTXTState::Follow(const ZEx3DAnnotation& annotation)
{
    std::vector<Symbol> others;
    if (m_isMajority)
        for (const TQuRef<ZEx3DAnnotation>& each : KYxComponent::Of(annotation)->GetFollowers<ZEx3DAnnotation>())
            if (const auto other = each->GetState<ZExSurfTXTState>(); other && other.get() != this)
                if (const Symbol symbol{other->GetSubType(), other->GetText()}; !std::ranges::count(others, symbol))
                    others.push_back(symbol);
    if (others != m_others.Get())
        m_others = std::move(others);
}

std::wstring ZExSurfTXTState::GetText() const
{
    std::wstring text;
    for (const auto& [position, unused] : m_values.Get())
        if (const std::wstring value = GetShownValue(position); !value.empty())
            text += (text.empty() ? L"" : L" ") + KYxFormattedText{.value = value}.GetCurrentValue();
    return text;
}

void ZExSurfTXTState::BuildDisplayList(VOxDisplayList& list, const ZEx3daPlace& place) const
{
    // The mark stands on its tip, with one leg twice as high as the other.
    const PkGePoint3d tip = place.textPoint;
    const double height = GetHeight(), slope = 1 / std::sqrt(3.0);
    const auto at = [&](double right, double up) { return tip + PkGeVector3d{right * height, up * height, 0}; };
    const auto draw = [&](std::vector<PkGePoint3d> points) {
        list.Add(TQuRef<VOxDisplayListItem>(new VOxDisplayListPolyLine(std::move(points))));
    };
    // Values stand where the dialog has them: beside the mark, above its line and below it. Empty ones leave no gap.
    constexpr double kTop = 3, kLine = 1.3;
    const double corner = kTop * slope;
    double width = 0;
    const auto write = [&](std::initializer_list<int> positions, double right, double up, double step, int horizontal,
                           int vertical) {
        for (const int position : positions)
            if (const std::wstring value = GetShownValue(position); !value.empty()) {
                const PkGePoint3d point = at(right, up);
                const BBox box = AddText(list, {.value = value}, {.horizontal = horizontal, .vertical = vertical},
                                         {point.x, point.y});
                if (horizontal == KYxTextLook::Left)
                    width = std::max(width, (box.Max().x - tip.x) / height - corner);
                up += step;
            }
    };
    write({2, 1, 0}, -1.5 * slope - 0.3, 0, kLine, KYxTextLook::Right, KYxTextLook::Bottom);
    write({3, 9}, corner + 0.3, kTop + 0.2, kLine, KYxTextLook::Left, KYxTextLook::Bottom);
    write({6, 7, 8, 10, 5, 11}, corner + 0.3, kTop - 0.2, -kLine, KYxTextLook::Left, KYxTextLook::Top);

    std::vector<PkGePoint3d> mark{at(-1.5 * slope, 1.5), tip, at(corner, kTop)};
    if (width > 0 || m_hasTail)
        mark.push_back(at(corner + std::max(width, 1.0), kTop));
    draw(std::move(mark));
    static constexpr const wchar_t* kLays[] = {L"", L"=", L"\u22A5", L"X", L"M", L"C", L"R", L"P"};
    if (m_lay > 0 && m_lay < int(std::size(kLays))) {
        const PkGePoint3d point = at(0.9, 0);
        AddText(list, {.value = kLays[m_lay]}, {.vertical = KYxTextLook::Bottom}, {point.x, point.y});
    }
    const ZExSurfaceTextureStyleWrapper style(TQuRef<ZExSurfTXTState>(const_cast<ZExSurfTXTState*>(this)));
    const bool isNewest = style.GetDraftingStandard() == ZExSurfaceTextureStyleWrapper::kNewestIso;
    const int profileDirection = isNewest && IsShown(ZExSurfTXTValue::Lay) ? m_profileDirection.Get() : 0;
    if (isNewest) {
        draw({at(-0.6, 2.2), at(0.6, 2.2)});
        if (profileDirection == 1) // an arrow along the lay, or across it
            draw({at(0.9, -0.7), at(1.7, -0.7), at(1.5, -0.5), at(1.7, -0.7), at(1.5, -0.9)});
        else if (profileDirection == 2)
            draw({at(1.3, -0.3), at(1.3, -1.1), at(1.1, -0.9), at(1.3, -1.1), at(1.5, -0.9)});
    }
    if (m_subType == RemovalRequired)
        draw({at(-1.5 * slope, 1.5), at(1.5 * slope, 1.5)});
    const auto drawCircle = [&](const PkGePoint3d& center, double radius) {
        list.Add(TQuRef<VOxDisplayListItem>(
            new VOxDisplayListCircle(PkGeCircArc3d(center, PkGeVector3d::kZAxis, radius * height))));
    };
    if (m_subType == RemovalProhibited)
        drawCircle(at(0, 1), 0.5);
    if (m_isAllAround)
        drawCircle(at(corner, kTop), 0.25);
    if (profileDirection == 3)
        drawCircle(at(1.3, -0.7), 0.4);
    if (m_isMajority) { // behind it smaller marks in parentheses: a basic one, or those of the other symbols
        double right = corner + std::max(width, 1.0) + 0.3;
        const auto add = [&](const std::wstring& text) {
            const PkGePoint3d point = at(right, kTop);
            const BBox box = AddText(list, {.value = text}, {.vertical = KYxTextLook::Middle}, {point.x, point.y});
            right = (box.Max().x - tip.x) / height + 0.1;
        };
        std::vector<Symbol> others;
        if (style.ShowsOtherSymbols())
            others = m_others;
        if (others.empty())
            others.emplace_back();
        add(L"(");
        for (const Symbol& other : others) {
            draw({at(right, kTop - 0.1), at(right + 0.2, kTop - 0.5), at(right + 0.7, kTop + 0.5)});
            if (other.subType == RemovalRequired)
                draw({at(right, kTop - 0.1), at(right + 0.4, kTop - 0.1)});
            if (other.subType == RemovalProhibited)
                drawCircle(at(right + 0.2, kTop - 0.2), 0.15);
            right += 0.8;
            if (!other.text.empty())
                add(QOBxBaseUtil::EscapeSpecialChars(other.text));
        }
        add(L")");
    }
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
