#include "Ze/DimensionStyle.h"

#include "KU/StyleRecords.h"
#include "ZOSrv/DocUtil.h"
#include "Ze/CharDesc.h"
#include "Ze/Resources.h"
#include "Ze/StandardStyle.h"
#include "Ze/TextStyleUtil.h"
#include "tqu/ValueImpl.h"

TQU_META_IMPL(ZExDimensionStyle, ZOxStyle)

namespace {

const KUxStyleClassFor<ZExDimensionStyle> s_dimensionStyles(IDS_ZE_DIMENSION_STYLES);

std::wstring WithSymbol(WIxCharDesc::ECharType symbol, const std::wstring& token)
{
    return WIxCharDesc::GetText(symbol) + token;
}

std::wstring Depth(const std::wstring& token)
{
    return L" " + WithSymbol(WIxCharDesc::Depth, token);
}

KYxUnitDisplaySettings MakeSettings(const ZExDimensionStyleData& data, int linearPrecision, int angularPrecision)
{
    return {.linearPrecision = uint16_t(linearPrecision),
            .angularPrecision = uint16_t(angularPrecision),
            .leadingZeros = data.hasLeadingZeros,
            .trailingZeros = data.hasTrailingZeros};
}

} // namespace

ZExDimensionStyle::ZExDimensionStyle() = default;

ZExDimensionStyle::~ZExDimensionStyle() = default;

// Who gives a style with fractions a precision means one, unless he says otherwise.
bool ZExDimensionStyle::ReadFields(const KUxStyleValues& values)
{
    if (!KUxStyleOf::ReadFields(values))
        return false;
    // Files that were written before styles told it name every field, whether somebody has chosen it or not.
    if (values.contains(L"Notes"))
        return true;
    ZExDimensionStyleData data = GetData();
    const auto tell = [&](const std::wstring& precision, bool isFractional, bool& isFraction) {
        if (values.contains(precision) && !values.contains(precision + L"IsFraction"))
            isFraction = isFractional;
    };
    tell(L"LinearPrecision", data.isLinearFractional, data.isLinearPrecisionFraction);
    tell(L"AlternatePrecision", data.isAlternateFractional, data.isAlternatePrecisionFraction);
    SetData(data);
    return true;
}

std::wstring ZExDimensionStyle::GetDefaultHoleFormat(ZExDimStyle::eHoleType type)
{
    const ZExDimStyle::HoleForm form = ZExDimStyle::GetHoleForm(type);
    const auto diameter = [](const std::wstring& token) { return WithSymbol(WIxCharDesc::Diameter, token); };
    const std::wstring depth = form.isBlind ? Depth(GetHoleDepthToken()) : L"";
    std::wstring format;
    if (form.isThreaded) {
        if (form.showsTapDrill)
            format = diameter(GetHoleTapDrillDiaToken()) + depth + L"\n";
        format += GetHoleThreadDesignationToken();
        if (form.hasThreadDepth)
            format += Depth(GetHoleThreadDepthToken());
        else if (!form.showsTapDrill)
            format += depth;
    } else
        format = diameter(GetHoleDiaToken()) + depth;

    if (form.head == ZExDimStyle::Countersink)
        format += L"\n" + WithSymbol(WIxCharDesc::Countersink, diameter(GetHoleCSDiaToken())) + L" " +
                  WithSymbol(WIxCharDesc::Times, L" " + GetHoleCSAngleToken());
    else if (form.head != ZExDimStyle::NoHead)
        format +=
            L"\n" + WithSymbol(WIxCharDesc::Counterbore, diameter(GetHoleCBDiaToken())) + Depth(GetHoleCBDepthToken());
    return format;
}

std::wstring ZExDimensionStyle::GetDefaultSlotFormat(ZExDimStyle::eSlotType type)
{
    const ZExDimStyle::SlotForm form = ZExDimStyle::GetSlotForm(type);
    const auto area = [](const std::wstring& width, const std::wstring& length) {
        return width + L" " + WithSymbol(WIxCharDesc::Times, L" " + length);
    };
    std::wstring format = area(GetSlotWidthToken(), GetSlotLengthToken());
    if (form.isBlind)
        format += Depth(GetHoleDepthToken());
    if (form.head == ZExDimStyle::Countersink)
        format += L"\n" + WithSymbol(WIxCharDesc::Countersink, area(GetSlotCSWidthToken(), GetSlotCSLengthToken())) +
                  L" " + WithSymbol(WIxCharDesc::Times, L" " + GetHoleCSAngleToken());
    else if (form.head != ZExDimStyle::NoHead)
        format += L"\n" + WithSymbol(WIxCharDesc::Counterbore, area(GetSlotCBWidthToken(), GetSlotCBLengthToken())) +
                  Depth(GetHoleCBDepthToken());
    return format;
}

std::wstring ZExStyleWrapper::GetStyleName() const
{
    const TQuRef<ZOxStyle> style = GetNamedStyle();
    return style ? style->GetStyleName() : std::wstring();
}

void ZExStyleWrapper::SaveAttributes(KUxXmlElement& element) const
{
    if (const TQuRef<ZOxStyle> style = GetNamedStyle())
        KUxStyleRecord(*style).SaveTo(element);
}

ZExDimensionStyleWrapper::ZExDimensionStyleWrapper(const TQuRef<TQuIDed>& state, const TQuRef<ZExDimensionStyle>& style)
    : ZExStyleWrapper(state), m_style(style)
{
    if (const ZOxSceneDoc* const document = m_style ? nullptr : KAxDocUtil::DocumentOf(state))
        if (const TQuRef<ZExStandardStyle> standard = ZExStandardManager::GetCurrentStandardStyle(*document))
            m_style = standard->GetDimensionStyle();
}

const ZExDimensionStyleData& ZExDimensionStyleWrapper::GetData() const
{
    static const ZExDimensionStyleData usual;
    return m_style ? m_style->GetData() : usual;
}

TQuRef<ZExTextStyle> ZExDimensionStyleWrapper::GetTextStyle() const
{
    const ZOxSceneDoc* const document = KAxDocUtil::DocumentOf(GetState() ? GetState() : TQuRef<TQuIDed>(m_style));
    const TQuRef<ZExTextStyle> style = ZExTextStyleUtil::GetTextStyle(GetData().textStyle.name, document);
    return style ? style : ZExTextStyleUtil::GetDefaultTextStyle(document);
}

KYxUnitDisplaySettings ZExDimensionStyleWrapper::GetUnitDisplaySettings() const
{
    return MakeSettings(GetData(), GetData().linearPrecision, GetData().angularPrecision);
}

KYxUnitDisplaySettings ZExDimensionStyleWrapper::GetToleranceUnitDisplaySettings() const
{
    return MakeSettings(GetData(), GetData().linearTolerancePrecision, GetData().angularTolerancePrecision);
}
