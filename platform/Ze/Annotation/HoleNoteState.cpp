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
    m_hasSettings = settings != GetStyle(*this).GetData().notes;
    m_settings = m_hasSettings ? settings : ZExNoteSettings();
}

ZExUnitUtil::ELengthUnit ZExHoleNoteState::GetLengthUnit() const
{
    return GetStyle(*this).GetLengthUnit();
}

ZExUnitUtil::ELengthUnit ZEx3daHoleNoteState::GetLengthUnit() const
{
    return UsesPartUnits() ? m_lengthUnit.Get() : ZExHoleNoteState::GetLengthUnit();
}

namespace {
// Writes sizes with their tolerances, as the settings want those of a type.
class SizeWriter
{
public:
    SizeWriter(const ZExDimensionStyleWrapper& style, const ZExNoteSettings& settings, int type,
               ZExUnitUtil::ELengthUnit unit)
        : m_style(style.GetData()), m_settings(settings), m_type(type), m_context(nullptr),
          m_length(ZExUnitUtil::GetTransientDefaultLengthUnit(unit)->InternalFactor())
    {
        m_context.SetDisplaySettings(style.GetUnitDisplaySettings());
    }

    std::wstring Write(double size, ZExNoteValue value) const
    {
        const bool isAngle = ZExNoteSettings::IsAngle(value);
        const auto get = [&](ZExNoteAttribute attribute) {
            return m_settings.Get(ZExNoteSettings::GetNumber(value, attribute), m_type);
        };
        const auto number = [&](double each, int precision) {
            return KYxUnitUtil::FormatNumeric(m_context, each / (isAngle ? M_PI / 180 : m_length), precision) +
                   (isAngle ? L"°" : L"");
        };
        const bool isGlobal = m_settings.Get(int(ZExNoteSetting::HoleUseGlobalPrecision), m_type) != 0;
        const int global = isAngle ? m_style.angularPrecision : m_style.linearPrecision;
        const std::wstring text = number(size, isGlobal ? global : int(get(ZExNoteAttribute::Precision)));
        if (!get(ZExNoteAttribute::HasTolerance))
            return text;

        const double upper = get(ZExNoteAttribute::Upper), lower = get(ZExNoteAttribute::Lower);
        const auto exact = [&](double each) { return number(each, int(get(ZExNoteAttribute::TolPrecision))); };
        const auto deviation = [&](double each) { return (each > 0 ? L"+" : L"") + exact(each); };
        switch (int(get(ZExNoteAttribute::TolMethod))) {
        case ZExDimStyle::eSymmetric:
            return text + L" ±" + exact(std::abs(upper));
        case ZExDimStyle::eDeviation:
            return text + L" " + deviation(upper) + L"/" + deviation(lower);
        case ZExDimStyle::eLimitsStacked:
            return exact(size + lower) + L" – " + exact(size + upper);
        case ZExDimStyle::eMaximum:
            return text + L" MAX";
        case ZExDimStyle::eMinimum:
            return text + L" MIN";
        default:
            return text;
        }
    }

private:
    const ZExDimensionStyleData& m_style;
    const ZExNoteSettings& m_settings;
    const int m_type;
    KYxUnitContext m_context;
    const double m_length; // of the unit
};

void ReplaceAll(std::wstring& text, const std::wstring& token, const std::wstring& value)
{
    for (size_t at = text.find(token); at != text.npos; at = text.find(token, at + value.size()))
        text.replace(at, token.size(), value);
}
} // namespace

KYxFormattedText ZExHoleNoteState::GetFormattedText() const
{
    using Style = ZExDimensionStyle;
    const ZExNoteSettings& settings = GetSettings();
    const ZExDimensionStyleWrapper style = GetStyle(*this);
    const SizeWriter writer(style, settings, m_holeType, GetLengthUnit());
    const auto write = [&](double size, ZExNoteValue value) { return writer.Write(size, value); };
    const Sizes& sizes = m_sizes;
    // What our holes don't have is left out.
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
        {Style::GetHoleThreadPitchToken(), {}},
        {Style::GetHoleThreadCustomDesignationToken(), {}},
        {Style::GetHoleThreadClassToken(), {}},
        {Style::GetHoleThreadDirectionToken(), {}},
        {Style::GetHoleDrillPointToken(), {}},
        {Style::GetHoleFastenerTypeToken(), {}},
        {Style::GetHoleFastenerSizeToken(), {}},
        {Style::GetHoleFastenerFitToken(), {}},
    };
    const bool isUsual = m_usesDefault || m_format->empty(); // or nobody could find the note again
    KYxFormattedText text{.value = isUsual ? Style::GetDefaultHoleFormat(m_holeType) : m_format.Get(),
                          .defaultFont = m_font};
    ReplaceAll(text.value, Style::GetHoleQuantityNoteToken(), settings.GetText(ZExNoteSetting::HoleQuantityNoteStr, 0));
    for (const auto& [token, value] : values)
        ReplaceAll(text.value, token, QOBxBaseUtil::EscapeSpecialChars(value));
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
    ZExNoteSettings settings = m_settings;
    for (const auto text : {ZExNoteSetting::HoleQuantityNoteStr, ZExNoteSetting::SlotQuantityNoteStr})
        settings.SetText(text, 0, QOBxParser::ReplaceFonts(settings.GetText(text, 0), replace));
    m_settings = settings;
    for (TQuValue<int>* font : {&m_font, &m_symbolFont})
        if (*font >= 0)
            *font = replace(*font);
}

void ZExHoleNoteState::Describe(KYxDescription& description) const
{
    description.Add(L"high", GetHeight()).Add(L"type", m_holeType);
}
