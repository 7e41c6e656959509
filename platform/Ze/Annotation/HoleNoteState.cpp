#include "Ze/Annotation/HoleNoteState.h"

#include "QOBSrv/Parser.h"
#include "WyKernel/UnitUtil.h"
#include "Ze/Annotation/3DAnnotation.h"
#include "Ze/DimensionStyle.h"
#include "ky/Component.h"
#include "ky/Description.h"
#include "tqu/ValueImpl.h"

TQU_META_IMPL(ZExHoleNoteState, ZExSymbolState)
TQU_META_IMPL(ZEx3daHoleNoteState, ZExHoleNoteState)

ZExHoleNoteState::ZExHoleNoteState() = default;
ZEx3daHoleNoteState::ZEx3daHoleNoteState() = default;

namespace {
ZExDimensionStyleWrapper GetStyle(const ZExHoleNoteState& note)
{
    return ZExDimensionStyleWrapper(TQuRef<TQuIDed>(const_cast<ZExHoleNoteState*>(&note)));
}
} // namespace

const ZExNoteSettings& ZExHoleNoteState::GetSettings() const
{
    return m_hasSettings ? m_settings.Get() : GetStyle(*this).GetData().notes;
}

void ZExHoleNoteState::SetSettings(const ZExNoteSettings& settings)
{
    m_settings = settings;
    m_hasSettings = true;
}

ZExUnitUtil::ELengthUnit ZExHoleNoteState::GetLengthUnit() const
{
    return GetStyle(*this).GetLengthUnit();
}

ZExUnitUtil::ELengthUnit ZEx3daHoleNoteState::GetLengthUnit() const
{
    return UsesPartUnits() ? m_lengthUnit.Get() : ZExHoleNoteState::GetLengthUnit();
}

KYxFormattedText ZExHoleNoteState::GetFormattedText() const
{
    using Style = ZExDimensionStyle;
    const ZExDimensionStyleWrapper style = GetStyle(*this);
    const ZExNoteSettings& settings = GetSettings();
    const bool isGlobal = settings.Get(int(ZExNoteSetting::HoleUseGlobalPrecision), m_holeType) != 0;
    KYxUnitContext context(nullptr);
    context.SetDisplaySettings(style.GetUnitDisplaySettings());
    const double factor = ZExUnitUtil::GetTransientDefaultLengthUnit(GetLengthUnit())->InternalFactor();
    const auto write = [&](double size, ZExNoteValue value) {
        const bool isAngle = ZExNoteSettings::IsAngle(value);
        const int own = int(settings.Get(ZExNoteSettings::GetNumber(value, ZExNoteAttribute::Precision), m_holeType));
        const int global = isAngle ? style.GetData().angularPrecision : style.GetData().linearPrecision;
        return KYxUnitUtil::FormatNumeric(context, size / (isAngle ? M_PI / 180 : factor), isGlobal ? global : own) +
               (isAngle ? L"°" : L"");
    };
    const Sizes& sizes = m_sizes;
    const std::pair<std::wstring, std::wstring> values[] = {
        {Style::GetHoleDiaToken(), write(sizes.diameter, ZExNoteValue::HoleDia)},
        {Style::GetHoleDepthToken(), write(sizes.depth, ZExNoteValue::HoleDepth)},
        {Style::GetHoleCBDiaToken(), write(sizes.headDiameter, ZExNoteValue::HoleCBore)},
        {Style::GetHoleCBDepthToken(), write(sizes.headDepth, ZExNoteValue::HoleCBoreDepth)},
        {Style::GetHoleCSDiaToken(), write(sizes.headDiameter, ZExNoteValue::HoleCSink)},
        {Style::GetHoleCSAngleToken(), write(sizes.headAngle, ZExNoteValue::HoleCSinkAngle)},
        {Style::GetHoleCSDepthToken(), write(sizes.headDepth, ZExNoteValue::HoleCSinkDepth)},
        {Style::GetHoleThreadDesignationToken(), sizes.thread},
        {Style::GetHoleThreadDepthToken(), write(sizes.threadDepth, ZExNoteValue::HoleThreadDepth)},
        {Style::GetHoleTapDrillDiaToken(), write(sizes.tapDrillDiameter, ZExNoteValue::HoleTapDrillDia)},
        {Style::GetHoleQuantityToken(), std::to_wstring(sizes.quantity)},
    };
    KYxFormattedText text{.value = m_usesDefault ? Style::GetDefaultHoleFormat(m_holeType) : m_format.Get(),
                          .defaultFont = m_font};
    for (const auto& [token, value] : values)
        for (size_t at = text.value.find(token); at != text.value.npos; at = text.value.find(token, at))
            text.value.replace(at, token.size(), QOBxBaseUtil::EscapeSpecialChars(value));
    return text;
}

void ZExHoleNoteState::BuildDisplayList(VOxDisplayList& list, const KYxFeatureDimInfo& place) const
{
    const PkGePoint2d point{place.textPoint.x, place.textPoint.y};
    AddLeader(list, place, AddText(list, GetFormattedText(), m_look, point));
}

void ZExHoleNoteState::Follow(const ZEx3DAnnotation& annotation)
{
    const TQuRef<KYxFeature> hole = annotation.GetFeature();
    if (!hole)
        return;
    for (const KYxFeatureDimInfo& dimension : hole->GetDimensions())
        if (const auto* values = std::get_if<KYxFeatureHoleDimInfo>(&dimension.note)) {
            const bool hasHead = !values->counterboreDiameter->IsInternalParameter();
            Sizes sizes = m_sizes;
            sizes.diameter = values->diameter->GetValue();
            sizes.depth = values->depth->GetValue();
            sizes.headDiameter = hasHead ? values->counterboreDiameter->GetValue() : 0;
            sizes.headDepth = hasHead ? values->counterboreDepth->GetValue() : 0;
            m_sizes = sizes;
            m_holeType = hasHead ? ZExDimStyle::eBlindCounterbore : ZExDimStyle::eBlindHole;
            return;
        }
}

void ZExHoleNoteState::ReplaceFonts(const std::function<int(int font)>& replace)
{
    m_format = QOBxParser::ReplaceFonts(m_format.Get(), replace);
    for (TQuValue<int>* font : {&m_font, &m_symbolFont})
        if (*font >= 0)
            *font = replace(*font);
}

void ZExHoleNoteState::Describe(KYxDescription& description) const
{
    description.Add(L"high", GetHeight()).Add(L"type", m_holeType);
}
