/*
 * Turns a size, its tolerance and the letters around it into the text of a dimension, and draws
 * that with frame, lines and hot points. Follow takes the model's size from the promoted parameter
 * or measures it between the attached points. WriteValue writes the box's value with the
 * precisions of the box or, where it has none, of the style. InsertValue puts the result in place
 * of the value code in the stored text, for GetText as well as for AddLabel. BuildDisplayList
 * passes the state to a ZExDimState as its label, then styles the lines that this has added.
 */
#include "Ze/Annotation/FormattedDimBoxState.h"

#include "QOBSrv/Parser.h"
#include "VOData/DisplayList.h"
#include "VOData/DisplayListLabelledLine.h"
#include "VOData/PrimAttr.h"
#include "WyKernel/StandardToleranceTables.h"
#include "Ze/Annotation/3DAnnotation.h"
#include "Ze/DimState.h"
#include "Ze/DimensionStyle.h"
#include "Ze/DisplayListHotPoint.h"
#include "Ze/SymbolStyles.h"
#include "Ze/TextStyleUtil.h"
#include "ky/Component/Component.h"
#include "ky/Description.h"
#include "ky/Sketch/Constraint2.h"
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
    // Basic and reference bring their own kind of box, and leaving them falls back to Normal. An
    // Inspection box survives a change from symmetric to limits, but after a detour through basic
    // it ends as Normal.
    if (method == ZExDimStyle::eBasic)
        m_boxKind = Basic;
    else if (method == ZExDimStyle::eReference)
        m_boxKind = Reference;
    else if (m_boxKind == Basic || m_boxKind == Reference)
        m_boxKind = Normal;
}

// A fraction that is set again stays one while the style has decimals.
void ZExFormattedDimBoxState::SetPrecision(int precision)
{
    const bool isFraction = ZExDimensionStyleWrapper(TQuRef<TQuIDed>(this)).GetFractionalFormat();
    // The test needs the old m_precision, so it comes before the assignment. While the style has
    // decimals, a stored 3 that is a fraction stays one when 3 is set again, but setting 2 clears
    // the flag.
    if (isFraction || precision != m_precision)
        SetFlag(PrecisionIsFraction, isFraction);
    m_precision = precision;
}

void ZExFormattedDimBoxState::SetAltLinearPrecision(int precision)
{
    const bool isFraction = ZExDimensionStyleWrapper(TQuRef<TQuIDed>(this)).GetAltFractionalFormat();
    // As in SetPrecision, the flag is settled before the number is overwritten, here by the format
    // of the alternate unit.
    if (isFraction || precision != m_altPrecision)
        SetFlag(AltPrecisionIsFraction, isFraction);
    m_altPrecision = precision;
}

ZExPrecision ZExFormattedDimBoxState::GetPrecision(const ZExDimensionStyleData& style) const
{
    // The box's own number counts only with PrecisionChanged. The style's angular precision comes
    // without a fraction flag, whereas an own precision carries its flag for angles too.
    return HasFlag(PrecisionChanged) ? ZExPrecision{m_precision, HasFlag(PrecisionIsFraction)}
           : IsAngular()             ? ZExPrecision{style.angularPrecision}
                                     : ZExPrecision{style.linearPrecision, style.isLinearPrecisionFraction};
}

ZExPrecision ZExFormattedDimBoxState::GetAltLinearPrecision(const ZExDimensionStyleData& style) const
{
    return HasFlag(AltPrecisionChanged) ? ZExPrecision{m_altPrecision, HasFlag(AltPrecisionIsFraction)}
                                        : ZExPrecision{style.alternatePrecision, style.isAlternatePrecisionFraction};
}

void ZExFormattedDimBoxState::SetTemplateRef(const ZExServiceTemplate& ref)
{
    // References of other categories are passed over without a change.
    if (ref.category == ZExServiceTemplate::TolMethods)
        SetTolMethod(ref.index);
}

bool ZExFormattedDimBoxState::IsFit() const
{
    // This tests a range, so whatever method is numbered between these two counts as a fit and
    // takes its deviations from the tables.
    return m_method >= ZExDimStyle::eFitsStacked && m_method <= ZExDimStyle::eFitsTolerance;
}

namespace {
// The only class of a fit stands in the first place, also that of a shaft.
std::optional<KYxStandardToleranceTables::Deviations> FindDeviations(const ZExFormattedDimBoxState& box)
{
    // The first match wins, and each symbol is tried as a hole before it is tried as a shaft. The
    // second symbol therefore counts only where the first gives neither at this size. The result
    // is empty when nothing matches, which HasFit reports as having no fit.
    for (const std::wstring& symbol : {box.Get1stTolSymbol(), box.Get2ndTolSymbol()}) {
        if (const auto hole = KYxStandardToleranceTables::GetHoleTolerance(symbol, box.GetValue()))
            return hole;
        if (const auto shaft = KYxStandardToleranceTables::GetShaftTolerance(symbol, box.GetValue()))
            return shaft;
    }
    return {};
}
} // namespace

bool ZExFormattedDimBoxState::HasFit() const
{
    return IsFit() && FindDeviations(*this);
}

double ZExFormattedDimBoxState::GetUpperTolerance() const
{
    // A fit ignores m_upper: its deviation is looked up for the present value on each call, so it
    // follows the size. Where nothing is found, default Deviations stand in; HasFit tells the two
    // apart.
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
    // The function works on a copy, and the member is written only if that came out different, so
    // a change that alters nothing leaves the state untouched.
    if (text != m_text.Get())
        m_text = std::move(text);
}

void ZExFormattedDimBoxState::SetTextString(const std::wstring& value)
{
    ChangeTexts([&](KYxFormattedText& text) { text.value = value; });
}

void ZExFormattedDimBoxState::FillString(KYxString& string) const
{
    // While the value is hidden, its leading code stays out of the string, and TakeString puts it
    // back. HideValue must be the same at both calls: filled while hidden and taken while shown,
    // the code is lost; the other way round it stands there twice.
    KYxFormattedText text = m_text;
    if (HasFlag(HideValue) && text.value.starts_with(GetValueCode()))
        text.value.erase(0, GetValueCode().size());
    string.SetFormattedText(text);
    string.SetLook(GetLook());
}

void ZExFormattedDimBoxState::TakeString(const KYxString& string)
{
    KYxFormattedText text = string.GetFormattedText();
    if (HasFlag(HideValue))
        text.value.insert(0, GetValueCode());
    m_text = std::move(text);
    KYxTextLook look = string.GetLook();
    // FillString hands out GetLook, into which the style's justification is mixed. Without the
    // flag that is not the state's own, so the stored value is kept; otherwise the style's would
    // be frozen into this state.
    if (!HasFlag(HorizontalJustificationChanged))
        look.horizontal = m_look->horizontal;
    if (!HasFlag(VerticalJustificationChanged))
        look.vertical = m_look->vertical;
    m_look = look;
}

KYxTextLook ZExFormattedDimBoxState::GetLook() const
{
    // Only the justification is settled here. Colour and line spacing stay as stored, because
    // AddText fills them in from the style for a text without a font of its own.
    const KYxTextLook ofStyle = ZExTextStyleUtil::GetLook(GetTextStyle()->GetData());
    KYxTextLook look = m_look;
    if (!HasFlag(HorizontalJustificationChanged))
        look.horizontal = ofStyle.horizontal;
    if (!HasFlag(VerticalJustificationChanged))
        look.vertical = ofStyle.vertical;
    return look;
}

// --- As it is drawn --------------------------------------------------------------------------------------------------

namespace {
// With codes for what stands above each other.
std::wstring StackTolerance(const std::wstring& upper, const std::wstring& lower)
{
    constexpr int kMiddle = 1; // of the line
    // Both parts go in as one text divided by ^: 0.1 above -0.2 becomes 0.1^-0.2.
    return QOBxParser::BuildStackedCharToken({.text = upper + L"^" + lower, .scale = 0.75}, false,
                                             QOBxParser::StackCode, kMiddle);
}

// In one line, or with a stack as it is drawn.
std::wstring WriteValue(const ZExFormattedDimBoxState& box, const ZExToleranceText::Stack& stack = {})
{
    using Box = ZExFormattedDimBoxState;
    const ZExDimensionStyleWrapper wrapper(TQuRef<TQuIDed>(const_cast<Box*>(&box)));
    const ZExDimensionStyleData& style = wrapper.GetData();
    const std::wstring &first = box.Get1stTolSymbol(), &second = box.Get2ndTolSymbol();
    ZExTolerance tolerance{.method = box.GetTolMethod(), .fit = first, .secondFit = second};
    // Without a fit the box's own deviations count, and with a single class those of the tables.
    // With two classes, such as H7 and g6, deviations stays unset.
    if (!box.IsFit())
        tolerance.deviations = {box.GetUpperTolerance(), box.GetLowerTolerance()};
    else if (first.empty() || second.empty()) // two classes have two pairs of numbers
        tolerance.deviations = FindDeviations(box);
    KYxUnitDisplaySettings settings = wrapper.GetUnitDisplaySettings();
    // The box can only take zeros away: where the settings already drop them, &= leaves false
    // whatever the box says.
    settings.leadingZeros &= box.HasDisplay(Box::LeadingZero);
    settings.trailingZeros &= box.HasDisplay(Box::TrailingZero);
    // The unit is one shown unit in internal ones. Angles are in radians, so a value of pi / 2
    // with a unit of M_PI / 180 stands for 90 degrees.
    return ZExWriteSize(
        {.value = box.GetValue(),
         .unit = box.IsAngular() ? M_PI / 180
                                 : ZExUnitUtil::GetTransientDefaultLengthUnit(style.lengthUnit)->InternalFactor(),
         .isAngle = box.IsAngular(),
         .tolerance = std::move(tolerance),
         .precision = box.GetPrecision(style),
         .tolerancePrecision = box.HasFlag(Box::TolPrecisionChanged) ? box.GetTolPrecision()
                               : box.IsAngular()                     ? style.angularTolerancePrecision
                                                                     : style.linearTolerancePrecision,
         .alternatePrecision = box.GetAltLinearPrecision(style),
         .alternateTolerancePrecision =
             box.HasFlag(Box::AltTolPrecisionChanged) ? box.GetAltTolPrecision() : style.alternateTolerancePrecision},
        style, settings, stack);
}
} // namespace

std::wstring ZExFormattedDimBoxState::GetValueText() const
{
    return WriteValue(*this);
}

std::wstring ZExFormattedDimBoxState::GetText() const
{
    // The value is escaped because it lands among codes and GetCurrentValue has to read it as
    // plain letters. AddLabel leaves this out, since the stack in its value is itself a code.
    return InsertValue(QOBxBaseUtil::EscapeSpecialChars(GetValueText())).GetCurrentValue();
}

KYxFormattedText ZExFormattedDimBoxState::InsertValue(const std::wstring& written) const
{
    // The kind is dereferenced without a test, so the class of the state must answer one;
    // GetDimensionKind of the base class is empty.
    const std::wstring value = ZExGetSignOfSize(*GetDimensionKind()) + written;
    KYxFormattedText shown = m_text;
    std::wstring& text = shown.value;
    if (HasFlag(HideValue) && text.starts_with(GetValueCode()))
        text.erase(0, GetValueCode().size());
    // Going on behind the inserted value keeps its own codes from being scanned. The step of 2
    // keeps the second of two backslashes from being taken for the start of a code. After a lone
    // backslash at the end, at lies past the text and find answers npos.
    for (size_t at = 0; (at = text.find(L'\\', at)) != text.npos;) {
        const bool isValue = text.compare(at, GetValueCode().size(), GetValueCode()) == 0;
        if (isValue)
            text.replace(at, GetValueCode().size(), value);
        at += isValue ? value.size() : 2; // behind an escaped character
    }
    // The parentheses come last, so that they enclose the letters beside the value too, as in (2x
    // 12).
    if (m_boxKind == Reference)
        text = L"(" + text + L")";
    return shown;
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
    // Within a kind the numbers must differ, counting the one after extension: linear takes 5, 6
    // and 7, angular 3, 4 and 5. Kinds that aren't asked for below get those of linear.
    static constexpr TagsOfKind linear{5, 6}, angular{3, 4}, diameter{4, 0, 2, 10}, radius{3, 0, 1, 6};
    return kind == KYxFeatureDimInfo::Angle      ? angular
           : kind == KYxFeatureDimInfo::Diameter ? diameter
           : kind == KYxFeatureDimInfo::Radius   ? radius
                                                 : linear;
}
} // namespace

VOxLineLabel ZExFormattedDimBoxState::AddLabel(VOxDisplayList& list, const std::wstring&,
                                               const PkGePoint3d& position) const
{
    // The prefix goes unused, because InsertValue puts the sign of the size in front itself.
    std::vector<KYxFormattedText> texts{InsertValue(WriteValue(*this, StackTolerance))};
    if (m_boxKind == Inspection) {
        if (const KYxFormattedText label{m_label}; !label.GetCurrentValue().empty())
            texts.insert(texts.begin(), label);
        if (const KYxFormattedText rate{m_rate}; !rate.GetCurrentValue().empty())
            texts.push_back(rate);
    }

    // They stand side by side about the position, and face the viewer.
    const TQuRef<VOxDisplayList> label(new VOxDisplayList);
    // Parts and frame all go under this one label, so that they turn to the viewer together.
    label->PushAttribute(MakeCounted<VOxBillboardPrimAttr>(position));
    list.Add(label);
    const double height = GetHeight(), margin = height / 4;
    const KYxTextLook look = GetLook();
    std::vector<TQuRef<VOxDisplayList>> parts;
    std::vector<BBox> boxes;
    double width = 0;
    // This round builds and measures the parts, since centring them needs the whole width. Parts 2
    // and 3 wide with a height of 0.5 make 2 + 3 + 0.5 = 5.5, so the row starts at -2.75.
    for (const KYxFormattedText& text : texts) {
        parts.emplace_back(new VOxDisplayList);
        label->Add(parts.back());
        boxes.push_back(AddText(*parts.back(), text, look, {}));
        width += boxes.back().Max().x - boxes.back().Min().x + (parts.size() > 1 ? height : 0);
    }
    BBox whole;
    std::vector<double> gaps;
    double right = -width / 2;
    // With the same numbers the first part runs from -2.75 to -0.75, the line in the gap stands at
    // -0.5, and the second part runs from -0.25 to 2.75.
    for (size_t i = 0; i < parts.size(); ++i) {
        const BBox& box = boxes[i];
        const std::wstring letters = texts[i].GetCurrentValue();
        // The dimension line is at the height of the first line, of the last one, or of the middle.
        const double line = (box.Max().y - box.Min().y) / double(std::ranges::count(letters, L'\n') + 1) / 2;
        // Here line is half the height of one line: a box 1.5 high with two line breaks gives 1.5
        // / 3 / 2 = 0.25. With Top, the level 0.25 below the upper edge then comes to the height
        // of the position.
        const double middle = look.vertical == KYxTextLook::Top      ? box.Max().y - line
                              : look.vertical == KYxTextLook::Bottom ? box.Min().y + line
                                                                     : box.Center().y;
        const PkGeVector3d way{right - box.Min().x, -middle, 0};
        // Only the transform contains the position. The boxes, the gaps and the frame from
        // MakeFrame are relative to it, which is why it is added to the points of the frame
        // further down.
        parts[i]->SetTransform(PkGeMatrix3d().setToTranslation(position.asVector() + way));
        whole.Extend(BBox(box.Min() + way, box.Max() + way));
        right = whole.Max().x + height;
        if (i + 1 < parts.size())
            gaps.push_back(whole.Max().x + height / 2);
    }
    // The returned box includes this margin even when no frame is drawn.
    const PkGeVector3d around{margin, margin, 0};
    whole = BBox(whole.Min() - around, whole.Max() + around);
    for (std::vector<PkGePoint3d>& line : MakeFrame(whole, gaps)) {
        for (PkGePoint3d& point : line)
            point += position.asVector();
        const TQuRef<VOxDisplayListItem> item(new VOxDisplayListPolyLine(std::move(line)));
        item->PushAttribute(MakeCounted<VOxSelectablePrimAttr>(false));
        label->Add(item);
    }
    return {position, whole};
}

std::vector<std::vector<PkGePoint3d>> ZExFormattedDimBoxState::MakeFrame(const BBox& text,
                                                                         const std::vector<double>& gaps) const
{
    // Without a frame the lines in the gaps are left out too, though AddLabel still keeps the
    // parts apart.
    if (m_boxKind != Basic && (m_boxKind != Inspection || m_inspectionShape == NoFrame))
        return {};
    const PkGePoint3d &low = text.Min(), &high = text.Max(), middle = text.Center();
    const double up = high.y - middle.y;
    std::vector<PkGePoint3d> outline;
    // Here y grows upwards, unlike in device pixels. With a frame 1 high, up is 0.5, and a pointed
    // or round end reaches 0.5 beyond x, outside the box that AddLabel returns.
    for (const int side : {1, -1}) { // from the top of one end to the bottom, and up at the other
        constexpr int kPieces = 12;
        const double x = side > 0 ? high.x : low.x;
        outline.push_back({x, middle.y + side * up, 0});
        if (m_boxKind == Inspection && m_inspectionShape == PointedEnds)
            outline.push_back({x + side * up, middle.y, 0});
        // Steps of 15 degrees; i starts at 1 and stops before 12 because the corners are added
        // around this loop.
        for (int i = 1; m_boxKind == Inspection && m_inspectionShape == RoundEnds && i < kPieces; ++i) {
            const double angle = M_PI * i / kPieces;
            outline.push_back({x + side * up * std::sin(angle), middle.y + side * up * std::cos(angle), 0});
        }
        outline.push_back({x, middle.y - side * up, 0});
    }
    outline.push_back(outline.front());
    std::vector<std::vector<PkGePoint3d>> lines{outline};
    for (const double gap : gaps)
        lines.push_back({{gap, low.y, 0}, {gap, high.y, 0}});
    return lines;
}

void ZExFormattedDimBoxState::BuildDisplayList(VOxDisplayList& list, const ZEx3daPlace& place) const
{
    const ZExLeaderStyleData style = GetLeaderStyle();
    ZExArrowHeadState arrowHead(style.arrowHead, style.arrowLength, style.arrowHeight);
    const TagsOfKind& tags = GetTags(place.kind);
    // The dimension is given a reference to arrowHead, which lives on the stack. Declared after
    // it, the dimension is destroyed first; keep this order.
    const std::unique_ptr<ZExDimState> dimension =
        ZExDimState::Create(place, TQuRef<ZExArrowHeadState>(&arrowHead),
                            TQuRef<ZExDimBoxState>(const_cast<ZExFormattedDimBoxState*>(this)));
    dimension->BuildDisplayList(list, tags.line, tags.extension);
    // This relies on the label having come into the list first, so the list must be empty on
    // entry. The label keeps the colours of its text, while the other items take the leader style.
    // Hot points are added after the loop and so stay without it.
    for (const TQuRef<VOxDisplayListItem>& item : list)
        if (item != list.GetItemAt(0)) // the label
            ApplyLeaderStyle(*item);
    const auto addHotPoint = [&](const PkGePoint3d& point, uint32_t tag) {
        if (tag)
            list.Add(TQuRef<VOxDisplayListItem>(new ZExDisplayListHotPoint(point, tag)), tag);
    };
    addHotPoint(place.textPoint, tags.elbow);
    // There must be at least one anchor, also for kinds without a tag for it, since back() is
    // evaluated before the tag is tested.
    addHotPoint(place.anchors.back(), tags.anchor);
}

void ZExFormattedDimBoxState::Follow(const ZEx3DAnnotation& annotation)
{
    const ZEx3daLayout layout = annotation.GetLayout();
    const std::vector<PkGePoint3d>& points = layout.points;
    m_isAngular = layout.kind == KYxFeatureDimInfo::Angle;
    m_promoted = annotation.GetPromoted();
    // This reads m_promoted, which must be set before. A parameter goes before what the points
    // measure, and without either the last m_modelValue stays. If the first point is 3 away from
    // the centre, a radius becomes 3 and a diameter 6; for an angle, points[0] is the vertex.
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

std::function<void()> ZExFormattedDimBoxState::ReadNominalSizes()
{
    // The size is copied now and written back when the function runs, whatever Follow has stored
    // in between. The function holds a bare this, so the state must still exist then.
    return [this, size = m_modelValue.Get()] { m_modelValue = size; };
}

TQuRef<KYxReal> ZExFormattedDimBoxState::GetPromotedParameter() const
{
    // A sketch dimension stands for its parameter; another node is taken as the parameter itself.
    // The result can be null, which Follow and GetShown test.
    const auto dimension = TQuRefCast<KYxDimensionConstraint2>(m_promoted.Get());
    return dimension ? dimension->GetParameter() : TQuRefCast<KYxReal>(m_promoted.Get());
}

std::vector<TQuRef<KYxNode>> ZExFormattedDimBoxState::GetShown() const
{
    std::vector<TQuRef<KYxNode>> shown;
    for (const KYxEmbeddedParameter& parameter : m_text->parameters)
        shown.push_back(parameter.scalar);
    // A promoted parameter that the text also names is listed twice.
    if (const TQuRef<KYxReal> parameter = GetPromotedParameter())
        shown.push_back(parameter);
    return shown;
}

void ZExFormattedDimBoxState::ReplaceFonts(const std::function<int(int font)>& replace)
{
    // A negative defaultFont is kept and not passed to the function.
    ChangeTexts([&](KYxFormattedText& text) {
        text.value = QOBxParser::ReplaceFonts(text.value, replace);
        text.defaultFont = text.defaultFont < 0 ? text.defaultFont : replace(text.defaultFont);
    });
    m_label = QOBxParser::ReplaceFonts(m_label.Get(), replace);
    m_rate = QOBxParser::ReplaceFonts(m_rate.Get(), replace);
}

void ZExFormattedDimBoxState::Describe(KYxDescription& description) const
{
    // The method's number is the index, so the order here must be that of the methods in
    // ZExDimStyle: 3 reads as symmetric.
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
    // A negative method turns into a huge number here and ends at the question mark, like one
    // behind the table.
    const size_t method = size_t(m_method.Get());
    description.AddText(L"method", method < std::size(kMethods) ? kMethods[method] : L"?");
    // Maximum and minimum lie among the methods with two deviations but are left out. For a fit,
    // the numbers come from the tables.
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
    // This reads the stored look and not GetLook, so a justification that comes from the style
    // isn't reported.
    if (m_look->horizontal || m_look->vertical)
        description.Add(L"aligned", PkGePoint2d{double(m_look->horizontal), double(m_look->vertical)});
}
