// What the texts of a triad are worth, within which limits, and the steps in which they change.
#include "Command/Triad/TriadModifierImpl.h"
#include "JAxShared/XmlElement.h"
#include "QvSrv/Dimension/UnitUtil.h"
#include "Scene/Edit/SnapSteps.h"
#include "VO/SceneUtil.h"
#include "VOData/DataUtil.h"
#include "VOData/GraphicsContext.h"
#include "Vy-Qoj/Geometry.h"
#include "WyKernel/UnitUtil.h"

#include <algorithm>
#include <cmath>

using T = WAxTriadTypes;

// --- Texts and numbers -----------------------------------------------------------------------------------------------

QVxTriadModifierImpl::Measure QVxTriadModifierImpl::GetMeasure(EHotZone zone) const
{
    // The zone tests run in this order: rotations take the angle unit, scales and eFollowEdge take
    // a plain number, and whatever is left counts as a length. The factor belongs to the text: a
    // displayed value is the inner value times the factor.
    if (zone & T::kRotations)
        return {m_place.GetUnits().Angle(), m_angleFactor};
    if (zone & (T::kScales | T::eFollowEdge))
        return {KYxUnitSimple::Constant, 1};
    if (zone == T::Custom)
        return {m_customUnit ? *m_customUnit : KYxUnitComplex(), 1};
    return {m_place.GetUnits().Length(), m_distanceFactor};
}

double QVxTriadModifierImpl::Evaluate(const std::wstring& text, const Measure& measure, EHotZone zone,
                                      bool* isValid) const
{
    if (isValid)
        *isValid = true;
    // An empty text, or a measure without a unit, counts as 0 and as valid. A caller that has to
    // tell "nothing entered" from a typed 0 must look at the text itself.
    if (text.empty() || measure.unit.IsEmpty())
        return 0;
    double value = 0;
    KYxUnitComplex unit;
    // A zone with a unit context of its own is read in that context; the others use the units and
    // parameters of the triad's place.
    const KYxUnitContext* context = UnitContextForHotZone(zone);
    const bool isRead =
        context ? KYxUnitUtil::IsValidEqn(text, value, *context, &measure.unit, &unit, true)
                : KYxUnitUtil::IsValidEqn(text, value, m_place.units, m_place.parameters, &measure.unit, &unit, true);
    // Reading alone isn't enough: the result must be of the kind that the zone measures, so a
    // length typed where an angle is due is refused.
    const bool fits = isRead && unit.BaseType() == measure.unit.BaseType();
    if (isValid)
        *isValid = fits;
    // The text holds the displayed value, so dividing by the factor gives the inner one: with
    // factor 2 a text worth 10 yields 5. A text that doesn't fit also yields 0, and only isValid
    // tells it from a real 0.
    return fits ? value / measure.factor : 0;
}

double QVxTriadModifierImpl::LinearStringToDouble(const std::wstring& text, bool* isValid, EHotZone zone) const
{
    // DragX stands here for lengths in general and selects unit and factor. The caller's zone only
    // decides in which unit context the text is read.
    return Evaluate(text, GetMeasure(T::DragX), zone, isValid);
}

double QVxTriadModifierImpl::AngularStringToDouble(const std::wstring& text, bool* isValid, EHotZone zone) const
{
    return Evaluate(text, GetMeasure(T::RotateX), zone, isValid);
}

double QVxTriadModifierImpl::UnitlessStringToDouble(const std::wstring& text, bool* isValid, EHotZone zone) const
{
    return Evaluate(text, GetMeasure(T::Scale), zone, isValid);
}

std::wstring QVxTriadModifierImpl::ValueToString(double value, const KYxUnitComplex& unit) const
{
    const double resolution = vyx::get_resabs();
    // Values nearer to zero than the resolution are written as 0, so that the tiny remainder of a
    // calculation doesn't turn up in a field.
    return QVxUnitUtil::WriteExactly(KYxUnitContext(m_place.units), std::abs(value) < resolution ? 0 : value, unit,
                                     resolution);
}

std::wstring QVxTriadModifierImpl::DistanceToString(double value) const
{
    // The counterpart to the division in Evaluate: an inner 5 with factor 2 is written as 10.
    return ValueToString(value * m_distanceFactor, m_place.GetUnits().Length());
}

std::wstring QVxTriadModifierImpl::AngleToString(double value) const
{
    return ValueToString(value * m_angleFactor, m_place.GetUnits().Angle());
}

std::wstring QVxTriadModifierImpl::UnitlessToString(double value)
{
    // This bypasses units and resolution: std::to_wstring gives six decimals, so 1.5 becomes
    // "1.500000".
    return std::to_wstring(value);
}

std::wstring QVxTriadModifierImpl::GetEquation(EHotZone zone) const
{
    // Two kinds of nothing are kept apart: a zone that has no text gives an empty string, a zone
    // whose equation is still empty gives its default.
    const QVxTriadValueText* text = m_now.texts.Find(zone);
    if (!text)
        return {};
    return text->equation.empty() ? QVxTriadValueTexts::GetDefault(zone) : text->equation;
}

std::wstring QVxTriadModifierImpl::GetRotateSphereEquation() const
{
    // This returns what was entered, not the accepted equation, so it can be a text that
    // ValidateValueText refused.
    const std::wstring& text = m_now.texts[T::RotateSphere].entered;
    return text.empty() ? QVxTriadValueTexts::GetDefault(T::RotateSphere) : text;
}

double QVxTriadModifierImpl::GetValue(EHotZone zone) const
{
    // The validity is dropped here: a zone without a text and a text that can't be read both give
    // 0.
    return m_now.texts.Find(zone) ? Evaluate(GetEquation(zone), GetMeasure(zone), zone, nullptr) : 0;
}

// --- What the user sees of a value -----------------------------------------------------------------------------------

void QVxTriadModifierImpl::Rescale(double& factor, double newFactor, std::initializer_list<EHotZone> zones)
{
    // The parameter refers to the very member that GetMeasure reads, so the ratio must be taken
    // before the assignment, and the loop below already evaluates with the new factor. From factor
    // 1 to 2 the text "10" reads as 5, times ratio 2 and factor 2 makes 20; the inner value stays
    // 10.
    const double ratio = newFactor / factor;
    factor = newFactor;
    // All three sets are rewritten, because a text left in the old scale would be read with the
    // new factor later. An equation becomes a plain number in the process, while empty texts stay
    // empty and keep standing for their default.
    for (QVxTriadValueTexts* texts : {&m_now.texts, &m_beforeDrag.texts, &m_committed})
        for (const EHotZone zone : zones)
            for (std::wstring* text : {&(*texts)[zone].equation, &(*texts)[zone].entered})
                if (const Measure measure = GetMeasure(zone); !text->empty())
                    *text =
                        ValueToString(Evaluate(*text, measure, zone, nullptr) * ratio * measure.factor, measure.unit);
}

void QVxTriadModifierImpl::DragScaleFactorForDistance(double factor)
{
    // Evaluate divides by the factor, so 0 is ignored. An unchanged factor is ignored too, as
    // rescaling would needlessly turn the user's equations into numbers.
    if (factor == 0 || factor == m_distanceFactor)
        return;
    Rescale(m_distanceFactor, factor, {T::DragX, T::DragY, T::DragZ, T::eDragRadius});
    UpdateTranslation(true);
}

void QVxTriadModifierImpl::DragScaleFactorForAngle(double factor)
{
    if (factor == 0 || factor == m_angleFactor)
        return;
    // The scope shrinks as the factor grows, so their product keeps its size: from factor 1 to 2
    // the scope is halved. This has to come before Rescale, which overwrites m_angleFactor.
    m_angleScope *= std::abs(m_angleFactor / factor);
    // The applied rotation isn't among the texts that Rescale converts. It is read with the old
    // factor here and written with the new one below, unless it was empty.
    const double applied = AngularStringToDouble(m_now.appliedRotation);
    Rescale(m_angleFactor, factor, {T::RotateSphere});
    if (!m_now.appliedRotation.empty())
        m_now.appliedRotation = AngleToString(applied);
}

// --- Limits ----------------------------------------------------------------------------------------------------------

void QVxTriadModifierImpl::RestrictDragTo(EHotZone zone, WAx::ERelation relation1, const std::wstring& equation1,
                                          WAx::ERelation relation2, const std::wstring& equation2,
                                          WAxTriadValueRestriction::EType type)
{
    // The first relation decides whether there is a limit at all; a second one given alone is not
    // stored.
    if (relation1 == WAx::NoRelation)
        return;
    auto restriction = std::make_unique<WAxTriadValueRestriction>(zone, relation1, equation1, type);
    if (relation2 != WAx::NoRelation) {
        restriction->Relation2(relation2);
        restriction->Equation2(equation2);
    }
    // An earlier limit of the same zone is not replaced by this; IsRangeRestricted goes through
    // whatever it finds for the zone.
    m_restrictions.emplace(zone, std::move(restriction));
}

void QVxTriadModifierImpl::RestoreTriadValueRestriction(std::unique_ptr<WAxTriadValueRestriction> restriction)
{
    if (!restriction)
        return;
    // The restriction names its own zone, which becomes the key under which IsRangeRestricted
    // looks it up.
    const EHotZone zone = restriction->HotZone();
    m_restrictions.emplace(zone, std::move(restriction));
}

void QVxTriadModifierImpl::DescribeUsingXml(KUxXmlElement& element) const
{
    // Without limits the description gets no Restrictions element, not an empty one.
    if (m_restrictions.empty())
        return;
    KUxXmlElement& list = element.push_back(KUxXmlElement(L"Restrictions"));
    for (const auto& [zone, restriction] : m_restrictions) {
        KUxXmlElement& entry = list.push_back(KUxXmlElement(L"Restriction"));
        // Zone and relations are written as the numbers of their enumerators, so renumbering those
        // would change what a written description means.
        entry[L"HotZone"] = std::to_wstring(zone);
        entry[L"Relation1"] = std::to_wstring(restriction->Relation1());
        entry[L"Equation1"] = restriction->Equation1();
        entry[L"Relation2"] = std::to_wstring(restriction->Relation2());
        entry[L"Equation2"] = restriction->Equation2();
    }
}

namespace {
bool Holds(double value, WAx::ERelation relation, double bound)
{
    // The comparison is exact, without tolerance. With a bound of 10, the value 10 passes NotLess
    // and NotGreater but neither Greater nor Less.
    switch (relation) {
    case WAx::Greater:
        return value > bound;
    case WAx::NotLess:
        return value >= bound;
    case WAx::Less:
        return value < bound;
    case WAx::NotGreater:
        return value <= bound;
    case WAx::NoRelation:
        break;
    }
    return true;
}
} // namespace

// One limit that isn't kept refuses the value, and so does one that can't be evaluated.
bool QVxTriadModifierImpl::IsRangeRestricted(EHotZone zone, double displayedValue,
                                             WAxTriadValueRestriction::EType test) const
{
    const Measure measure = GetMeasure(zone);
    const auto isKept = [&](WAx::ERelation relation, const std::wstring& equation) {
        if (relation == WAx::NoRelation)
            return true;
        bool isValid = false;
        // Multiplying by the factor undoes the division in Evaluate, because limits apply to what
        // the user sees: with factor 2 a bound of 10 is compared as 10, not as 5.
        const double bound = Evaluate(equation, measure, zone, &isValid) * measure.factor;
        return isValid && Holds(displayedValue, relation, bound);
    };
    const auto [first, last] = m_restrictions.equal_range(zone);
    return std::any_of(first, last, [&](const auto& entry) {
        const WAxTriadValueRestriction& limit = *entry.second;
        // Limits of the type Always count in every test, the others only in a test of their own
        // type.
        const bool counts = limit.Type() == WAxTriadValueRestriction::Always || limit.Type() == test;
        return counts &&
               !(isKept(limit.Relation1(), limit.Equation1()) && isKept(limit.Relation2(), limit.Equation2()));
    });
}

bool QVxTriadModifierImpl::ValidateValueText(EHotZone zone, const std::wstring& text,
                                             WAxTriadValueRestriction::EType test, bool store)
{
    // The result is true when the text is refused. A zone without a text is refused at once; only
    // DragSphere is still checked without one, and then there is nowhere to store anything.
    QVxTriadValueText* place = m_now.texts.Find(zone);
    if (!place && zone != T::DragSphere)
        return true;
    const Measure measure = GetMeasure(zone);
    bool isValid = false;
    double value = Evaluate(text, measure, zone, &isValid) * measure.factor;
    // A scale of 0 is held against the limits as 1. Only the number for the test changes; a stored
    // text stays as it was typed.
    if (zone & T::kScales && std::abs(value) < vyx::get_resabs())
        value = 1;
    const bool isRejected = !isValid || IsRangeRestricted(zone, value, test);
    const KYxUnitContext* units = UnitContextForHotZone(zone);
    // A context that edits the value for a curve equation takes even a refused text, but the
    // caller is still told of the refusal.
    const bool isTaken = !isRejected || (units && units->EditValueForCurveEquation());
    // GetValue calculates with the equation, so a refused text that only reaches "entered" leaves
    // the triad at its last accepted value.
    if (store && place) {
        if (isTaken)
            place->equation = text;
        // The user sees again what was typed, but not a place to which the mouse can't drag.
        if (isTaken || !m_isDragging || m_isByProgram)
            place->entered = text;
    }
    return isRejected;
}

bool QVxTriadModifierImpl::TryEquation(EHotZone zone, const std::wstring& text, bool store)
{
    return ValidateValueText(zone, text, TestType(), store);
}

bool QVxTriadModifierImpl::EvaluateDragTexts(QVxTriadValues& values, WAxTriadValueRestriction::EType test)
{
    const Measure measure = GetMeasure(m_zone.hotZone);
    bool isValid = true;
    // Only a free or planar drag uses more than the first text. The loop stops at the first one
    // that can't be read, and values not reached keep what they held.
    for (size_t i = 0; i < values.texts.size() && isValid; ++i)
        if (i == 0 || m_zone.action == T::FreeDrag || m_zone.action == T::PlanarDrag)
            values.values[i] = Evaluate(values.texts[i], measure, m_zone.hotZone, &isValid);
    // As in ValidateValueText, true means refused. Each component is checked against the limits of
    // its own zone rather than of the dragged one, and nothing is stored, so this can be called
    // just to try a position.
    return !isValid || std::ranges::any_of(ComponentsOf(m_zone.hotZone), [&](const Component& part) {
        return ValidateValueText(part.zone, values.texts[part.text], test, false);
    });
}

bool QVxTriadModifierImpl::GetValueState(EHotZone zone) const
{
    // A zone for which no state was recorded counts as valid, which matches AllValuesValid on an
    // empty map.
    const auto found = m_valueStates.find(zone);
    return found == m_valueStates.end() || found->second;
}

bool QVxTriadModifierImpl::AllValuesValid() const
{
    return std::ranges::all_of(m_valueStates, [](const auto& state) { return state.second; });
}

// --- Steps and ruler -------------------------------------------------------------------------------------------------

double QVxTriadModifierImpl::GetPixelLength(double pixels) const
{
    const VOxGraphicsContext* context = VOxSceneUtil::GetActiveGraphicsContext();
    const JOxDrawTarget* target = context ? context->GetDrawTarget() : nullptr;
    // The length of a pixel can depend on the depth in the view, so it is measured at the triad's
    // pending place, brought into scene coordinates first. Without an active view the result is 0,
    // and callers must test for that.
    const PkGePoint3d place = m_place.EditedToScene() * (PkGePoint3d::kOrigin + m_now.pending.translation());
    return target ? VOxDataUtil::DeviceToWorldAtPoint(*target, pixels, place) : 0;
}

void QVxTriadModifierImpl::ComputeDragIncrements()
{
    const QVxSnapSteps steps = GetSnapSteps(m_place.settings, GetUsualSnapSteps());
    m_ruler.distanceIncrement = steps.distance;
    m_ruler.angleIncrement = steps.angle;
    // Zoomed in, the step shrinks to what can still be seen: a snap step of 1 and a visible length
    // of 0.2 give 0.2. Zoomed out, the snap step stays. A length of 0 means that there is no view
    // and must not become the step. Angles are not adapted.
    if (const double visible = GetPixelLength(kVisiblePixels); m_isIncrementAdaptive && visible > 0)
        m_ruler.distanceIncrement = std::min(m_ruler.distanceIncrement, visible);
}

// The marks of the ruler are round numbers of the user's unit, and never too close to read.
void QVxTriadModifierImpl::ComputeRuler()
{
    // Without a view the value of the last call is kept.
    if (const double length = GetPixelLength(kVisiblePixels); length > 0)
        m_ruler.pixelsPerUnit = 1 / length;
    // The increments must be up to date before the second loop below, which compares with
    // distanceIncrement.
    ComputeDragIncrements();

    const bool isMetric = !QVxUnitUtil::IsImperialUnit(m_place.GetUnits().Length());
    // An inch is 2.54 cm, so this is the ruler's unit expressed in centimetres.
    const double unit = isMetric ? 1 : 2.54;
    m_ruler.unitLabel = isMetric ? L"cm" : L"in";
    double pixels = m_ruler.pixelsPerUnit;
    m_ruler.multiplier = 1;
    m_ruler.decimals = 0;
    // Marks that would be too close are spread by powers of ten: 0.5 pixels go to 5 and then 50,
    // with multiplier 100. The loop needs a start value above 0 to end.
    for (; pixels < 10; pixels *= 10)
        m_ruler.multiplier *= 10;
    // Marks that are too far apart are refined, but not below the drag step: 5000 pixels become
    // 500 with multiplier 0.1 and one decimal if the step is 0.1, while a step of 0.5 stops this
    // at multiplier 1.
    for (; pixels > 1000 && m_ruler.multiplier * unit >= 10 * m_ruler.distanceIncrement; pixels /= 10) {
        m_ruler.multiplier /= 10;
        ++m_ruler.decimals;
    }
    m_ruler.unitMultiplier = m_ruler.multiplier * unit;
    m_ruler.isShown = m_ruler.pixelsPerUnit > 15;
    // This looks at the unscaled pixelsPerUnit, not at the value changed by the loops: 40 gives
    // ten subdivisions, 20 gives two, and 15 or less hides the ruler.
    m_ruler.subdivisions = !m_ruler.isShown ? 0 : m_ruler.pixelsPerUnit > 30 ? 10 : 2;
}
