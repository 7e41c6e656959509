#include "Ze/Annotation/FormattedDimBoxState.h"

#include "QOBSrv/Parser.h"
#include "VOData/DisplayList.h"
#include "WyKernel/StandardToleranceTables.h"
#include "WyKernel/UnitUtil.h"
#include "Ze/Annotation/3DAnnotation.h"
#include "Ze/Annotation/DimFrameItem.h"
#include "Ze/Annotation/DimTextItem.h"
#include "Ze/DimState.h"
#include "Ze/DisplayListHotPoint.h"
#include "Ze/DimensionStyle.h"
#include "ky/Component/Component.h"
#include "ky/Component/MassTexts.h"
#include "ky/Sketch/Constraint2.h"
#include "ky/Description.h"
#include "ky/Text/TextField.h"
#include "tqu/ValueImpl.h"

TQU_META_IMPL(ZExFormattedDimBoxState, ZExDimBoxState)
TQU_META_IMPL(ZEx3daAngDimState, ZExFormattedDimBoxState)
TQU_META_IMPL(ZEx3daDiaDimState, ZExFormattedDimBoxState)
TQU_META_IMPL(ZEx3daRadDimState, ZExFormattedDimBoxState)

ZExFormattedDimBoxState::ZExFormattedDimBoxState() : ZExDimBoxState(nullptr) {}
ZEx3daAngDimState::ZEx3daAngDimState() = default;
ZEx3daDiaDimState::ZEx3daDiaDimState() = default;
ZEx3daRadDimState::ZEx3daRadDimState() = default;

// --- Tolerances ------------------------------------------------------------------------------------------------------

void ZExFormattedDimBoxState::SetTolMethod(int method)
{
    m_method = method;
    if (method == ZExDimStyle::eBasic)
        m_boxKind = Basic;
    else if (method == ZExDimStyle::eReference)
        m_boxKind = Reference;
    else if (m_boxKind == Basic || m_boxKind == Reference)
        m_boxKind = Normal;
}

void ZExFormattedDimBoxState::SetTemplateRef(const ZExServiceTemplate& ref)
{
    if (ref.category == ZExServiceTemplate::TolMethods)
        SetTolMethod(ref.index);
}

bool ZExFormattedDimBoxState::IsFit() const
{
    return m_method >= ZExDimStyle::eFitsStacked && m_method <= ZExDimStyle::eFitsTolerance;
}

namespace {
// The only class of a fit stands in the first place, also that of a shaft.
std::optional<KYxStandardToleranceTables::Deviations> FindDeviations(const ZExFormattedDimBoxState& box)
{
    for (const std::wstring& symbol : {box.Get1stTolSymbol(), box.Get2ndTolSymbol()}) {
        if (const auto hole = KYxStandardToleranceTables::GetHoleTolerance(symbol, box.GetValue()))
            return hole;
        if (const auto shaft = KYxStandardToleranceTables::GetShaftTolerance(symbol, box.GetValue()))
            return shaft;
    }
    return {};
}
} // namespace

double ZExFormattedDimBoxState::GetUpperTolerance() const
{
    return IsFit() ? FindDeviations(*this).value_or(KYxStandardToleranceTables::Deviations()).upper : m_upper.Get();
}

double ZExFormattedDimBoxState::GetLowerTolerance() const
{
    return IsFit() ? FindDeviations(*this).value_or(KYxStandardToleranceTables::Deviations()).lower : m_lower.Get();
}

// --- The letters -----------------------------------------------------------------------------------------------------

namespace {
const std::wstring& GetValueCode()
{
    static const std::wstring code = QOBxParser::BuildFieldParamToken(QOBxParser::DimensionValueToken, 1);
    return code;
}
} // namespace

void ZExFormattedDimBoxState::ChangeTexts(const std::function<void(KYxFormattedText&)>& change)
{
    KYxFormattedText text = m_text;
    change(text);
    if (text != m_text.Get())
        m_text = std::move(text);
}

void ZExFormattedDimBoxState::SetTextString(const std::wstring& value)
{
    ChangeTexts([&](KYxFormattedText& text) { text.value = value; });
}

void ZExFormattedDimBoxState::FillString(KYxString& string) const
{
    KYxFormattedText text = m_text;
    if (HasFlag(HideValue) && text.value.starts_with(GetValueCode()))
        text.value.erase(0, GetValueCode().size());
    string.SetFormattedText(text);
    string.SetLook(m_look);
}

void ZExFormattedDimBoxState::TakeString(const KYxString& string)
{
    KYxFormattedText text = string.GetFormattedText();
    if (HasFlag(HideValue))
        text.value.insert(0, GetValueCode());
    m_text = std::move(text);
    m_look = string.GetLook();
}

// --- As it is drawn --------------------------------------------------------------------------------------------------

namespace {
// Writes lengths in the unit of the style, and angles in degrees; in one line, or as it is drawn, with stacks.
class ValueWriter
{
public:
    ValueWriter(const ZExFormattedDimBoxState& box, bool hasStacks)
        : m_box(box), m_hasStacks(hasStacks), m_style(TQuRef<TQuIDed>(const_cast<ZExFormattedDimBoxState*>(&box))),
          m_context(nullptr)
    {
        using Box = ZExFormattedDimBoxState;
        const ZExDimensionStyleData& style = m_style.GetData();
        const auto choose = [&](Box::EFlag flag, int own, int linear, int angular) {
            return box.HasFlag(flag) ? own : box.IsAngular() ? angular : linear;
        };
        m_precision = choose(Box::PrecisionChanged, box.GetPrecision(), style.linearPrecision, style.angularPrecision);
        m_tolPrecision = choose(Box::TolPrecisionChanged, box.GetTolPrecision(), style.linearTolerancePrecision,
                                style.angularTolerancePrecision);
        KYxUnitDisplaySettings settings = m_style.GetUnitDisplaySettings();
        settings.leadingZeros &= box.HasDisplay(Box::LeadingZero);
        settings.trailingZeros &= box.HasDisplay(Box::TrailingZero);
        m_context.SetDisplaySettings(settings);
        m_factor = box.IsAngular() ? M_PI / 180
                                   : ZExUnitUtil::GetTransientDefaultLengthUnit(style.lengthUnit)->InternalFactor();
    }

    std::wstring Write() const
    {
        const std::wstring value = Write(m_box.GetValue(), m_precision);
        const std::wstring &first = m_box.Get1stTolSymbol(), &second = m_box.Get2ndTolSymbol();
        const bool isPair = !first.empty() && !second.empty();
        const std::wstring fit = L" " + first + (isPair ? L"/" : L"") + second;
        // Two classes have two pairs of numbers, and outside of the tables there are none.
        const bool hasNumbers = !isPair && FindDeviations(m_box);
        switch (m_box.GetTolMethod()) {
        case ZExDimStyle::eSymmetric:
            return value + L" ±" + Write(std::abs(m_box.GetUpperTolerance()), m_tolPrecision);
        case ZExDimStyle::eDeviation:
            return value + L" " + Deviations();
        case ZExDimStyle::eLimitsStacked:
            return Limits(m_hasStacks);
        case ZExDimStyle::eLimitsLinear:
            return Limits(false);
        case ZExDimStyle::eMaximum:
            return value + L" MAX";
        case ZExDimStyle::eMinimum:
            return value + L" MIN";
        case ZExDimStyle::eFitsStacked:
            return isPair && m_hasStacks ? value + L" " + ZExDimTextItem::Stack(first, second) : value + fit;
        case ZExDimStyle::eFitsLinear:
            return value + fit;
        case ZExDimStyle::eFitsLimits:
            return value + fit + (hasNumbers ? L" (" + Limits(m_hasStacks) + L")" : L"");
        case ZExDimStyle::eFitsTolerance:
            return value + fit + (hasNumbers ? L" (" + Deviations() + L")" : L"");
        default:
            return value;
        }
    }

private:
    std::wstring Write(double value, int precision) const
    {
        return KYxUnitUtil::FormatNumeric(m_context, value / m_factor, precision) + (m_box.IsAngular() ? L"°" : L"");
    }
    std::wstring Deviations() const
    {
        const auto write = [this](double value) { return (value > 0 ? L"+" : L"") + Write(value, m_tolPrecision); };
        const std::wstring upper = write(m_box.GetUpperTolerance()), lower = write(m_box.GetLowerTolerance());
        return m_hasStacks ? ZExDimTextItem::Stack(upper, lower) : upper + L"/" + lower;
    }
    std::wstring Limits(bool isStacked) const
    {
        const std::wstring upper = Write(m_box.GetValue() + m_box.GetUpperTolerance(), m_tolPrecision),
                           lower = Write(m_box.GetValue() + m_box.GetLowerTolerance(), m_tolPrecision);
        return isStacked ? ZExDimTextItem::Stack(upper, lower) : lower + L" – " + upper;
    }

    const ZExFormattedDimBoxState& m_box;
    const bool m_hasStacks;
    const ZExDimensionStyleWrapper m_style;
    KYxUnitContext m_context;
    int m_precision, m_tolPrecision;
    double m_factor;
};
} // namespace

std::wstring ZExFormattedDimBoxState::GetValueText() const
{
    return ValueWriter(*this, false).Write();
}

std::wstring ZExFormattedDimBoxState::GetText() const
{
    return InsertValue(GetValueText());
}

std::wstring ZExFormattedDimBoxState::InsertValue(const std::wstring& written) const
{
    const auto kind = GetDimensionKind();
    const std::wstring value = (kind == KYxFeatureDimInfo::Diameter ? L"⌀"
                                : kind == KYxFeatureDimInfo::Radius ? L"R"
                                                                    : L"") +
                               written;
    KYxFormattedText shown = m_text;
    if (HasFlag(HideValue) && shown.value.starts_with(GetValueCode()))
        shown.value.erase(0, GetValueCode().size());
    std::wstring text = shown.GetCurrentValue();
    const std::wstring_view mark = KYxTextField::DimValueTokenStr;
    for (size_t at = text.find(mark); at != text.npos; at = text.find(mark, at + value.size()))
        text.replace(at, mark.size(), value);
    return m_boxKind == Reference ? L"(" + text + L")" : text;
}

namespace {
// By which the items of a dimension are known when they are picked. 0: it has none.
struct TagsOfKind
{
    uint32_t line, extension; // the second extension line has the next number
    uint32_t elbow = 0, anchor = 0;
};

const TagsOfKind& GetTags(KYxFeatureDimInfo::EKind kind)
{
    static constexpr TagsOfKind linear{5, 6}, angular{3, 4}, diameter{4, 0, 2, 10}, radius{3, 0, 1, 6};
    return kind == KYxFeatureDimInfo::Angle      ? angular
           : kind == KYxFeatureDimInfo::Diameter ? diameter
           : kind == KYxFeatureDimInfo::Radius   ? radius
                                                 : linear;
}

// Gives a dimension the text that was made for it.
class PlacedText : public ZExDimBoxState
{
public:
    explicit PlacedText(const TQuRef<VOxDisplayListText>& text) : ZExDimBoxState(nullptr), m_text(text) {}

    TQuRef<VOxDisplayListText> MakeTextItem(const std::wstring&, const PkGePoint3d&) const override { return m_text; }

private:
    const TQuRef<VOxDisplayListText> m_text;
};
} // namespace

void ZExFormattedDimBoxState::BuildDisplayList(VOxDisplayList& list, const ZEx3daPlace& place) const
{
    std::vector<std::wstring> parts{InsertValue(ValueWriter(*this, true).Write())};
    if (m_boxKind == Inspection) {
        if (const std::wstring label = KYxFormattedText{m_label}.GetCurrentValue(); !label.empty())
            parts.insert(parts.begin(), label);
        if (const std::wstring rate = KYxFormattedText{m_rate}.GetCurrentValue(); !rate.empty())
            parts.push_back(rate);
    }
    constexpr double kArrow = 12; // pixels
    ZExArrowHeadState arrowHead(ZExArrowHeadUtil::Filled, kArrow * place.scale);
    const TQuRef<ZExDimTextItem> text(new ZExDimTextItem(parts, place.textPoint, m_look->horizontal, place.scale));
    PlacedText box(text);
    const TagsOfKind& tags = GetTags(place.kind);
    const std::unique_ptr<ZExDimState> dimension =
        ZExDimState::Create(place, TQuRef<ZExArrowHeadState>(&arrowHead), TQuRef<ZExDimBoxState>(&box));
    dimension->BuildDisplayList(list, tags.line, tags.extension);
    const auto addHotPoint = [&](const PkGePoint3d& point, uint32_t tag) {
        if (tag)
            list.Add(TQuRef<VOxDisplayListItem>(new ZExDisplayListHotPoint(point, tag)), tag);
    };
    addHotPoint(place.textPoint, tags.elbow);
    addHotPoint(place.anchors.back(), tags.anchor);
    if (m_boxKind != Basic && (m_boxKind != Inspection || m_inspectionShape == NoFrame))
        return;
    const ZExDimFrameItem::EEnds ends = m_boxKind == Basic               ? ZExDimFrameItem::Square
                                        : m_inspectionShape == RoundEnds ? ZExDimFrameItem::Round
                                                                         : ZExDimFrameItem::Pointed;
    list.Add(TQuRef<VOxDisplayListItem>(new ZExDimFrameItem(*text, ends)));
}

void ZExFormattedDimBoxState::Follow(const ZEx3DAnnotation& annotation)
{
    ChangeTexts([&](KYxFormattedText& text) { kyx::UpdateMassText(text, *KYxComponent::Of(annotation)); });
    const ZEx3daLayout layout = annotation.GetLayout();
    const std::vector<PkGePoint3d>& points = layout.points;
    m_isAngular = layout.kind == KYxFeatureDimInfo::Angle;
    m_promoted = annotation.GetPromoted();
    const auto parameter = GetPromotedParameter();
    if (parameter)
        m_modelValue = parameter->GetValue();
    else if (points.empty())
        return;
    else if (m_isAngular && points.size() > 2)
        m_modelValue = (points[1] - points[0]).angleTo(points[2] - points[0]);
    else if (layout.kind == KYxFeatureDimInfo::Diameter || layout.kind == KYxFeatureDimInfo::Radius)
        m_modelValue = points.front().distanceTo(layout.center) * (layout.kind == KYxFeatureDimInfo::Diameter ? 2 : 1);
    else if (points.size() > 1)
        m_modelValue = points[0].distanceTo(points[1]);
}

TQuRef<KYxReal> ZExFormattedDimBoxState::GetPromotedParameter() const
{
    const auto dimension = TQuRefCast<KYxDimensionConstraint2>(m_promoted.Get());
    return dimension ? dimension->GetParameter() : TQuRefCast<KYxReal>(m_promoted.Get());
}

std::vector<TQuRef<KYxNode>> ZExFormattedDimBoxState::GetShown() const
{
    std::vector<TQuRef<KYxNode>> shown;
    for (const KYxEmbeddedParameter& parameter : m_text->parameters)
        shown.push_back(parameter.scalar);
    if (const TQuRef<KYxReal> parameter = GetPromotedParameter())
        shown.push_back(parameter);
    return shown;
}

void ZExFormattedDimBoxState::ReplaceFonts(const std::function<int(int font)>& replace)
{
    ChangeTexts([&](KYxFormattedText& text) {
        text.value = QOBxParser::ReplaceFonts(text.value, replace);
        text.defaultFont = text.defaultFont < 0 ? text.defaultFont : replace(text.defaultFont);
    });
    m_label = QOBxParser::ReplaceFonts(m_label.Get(), replace);
    m_rate = QOBxParser::ReplaceFonts(m_rate.Get(), replace);
}

void ZExFormattedDimBoxState::Describe(KYxDescription& description) const
{
    static constexpr const wchar_t* kMethods[] = {L"plain",
                                                  L"basic",
                                                  L"reference",
                                                  L"symmetric",
                                                  L"deviation",
                                                  L"limits, stacked",
                                                  L"limits, in line",
                                                  L"maximum",
                                                  L"minimum",
                                                  L"fits, stacked",
                                                  L"fits, in line",
                                                  L"fits and limits",
                                                  L"fits and deviations"};
    const size_t method = size_t(m_method.Get());
    description.AddText(L"method", method < std::size(kMethods) ? kMethods[method] : L"?");
    if (method >= ZExDimStyle::eSymmetric && method != ZExDimStyle::eMaximum && method != ZExDimStyle::eMinimum)
        description.Add(L"upper", GetUpperTolerance()).Add(L"lower", GetLowerTolerance());
    if (IsFit())
        description.AddText(L"fit", m_firstSymbol.Get() + L"/" + m_secondSymbol.Get());
    if (HasFlag(ValueOverridden))
        description.Add(L"instead of", m_modelValue);
    if (m_boxKind == Inspection)
        description.AddText(L"label", m_label.Get()).AddText(L"rate", m_rate.Get()).Add(L"shape", m_inspectionShape);
    if (m_boxKind == Basic)
        description.AddText(L"frame", L"basic");
    if (m_look->horizontal || m_look->vertical)
        description.Add(L"aligned", PkGePoint2d{double(m_look->horizontal), double(m_look->vertical)});
}
