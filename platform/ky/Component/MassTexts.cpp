/*
 * Writes masses, volumes, areas and lengths as texts with units, and refreshes the notes and
 * sketch texts of a model that show such values or parameters of components. A refresh starts at
 * UpdateMassTexts, takes a formatted copy of each text, brings first the embedded parameters and
 * then the properties in it up to date, and writes the copy back only when something differs.
 * Components are found by an occurrence path together with births, so that the same path in
 * another subassembly isn't taken for the old target. A component that can't be reached for now
 * leaves the last value standing, while a lost one empties it.
 */
#include "ky/Component/MassTexts.h"

#include "WyKernel/QuantityText.h"
#include "WyKernel/UnitConversion.h"
#include "WyKernel/UnitUtil.h"
#include "ky/Assembly/Assembly.h"
#include "ky/Assembly/OccurrenceNode.h"
#include "ky/Resources.h"
#include "ky/Sketch/SketchUtil.h"
#include "ky/Text/Notes.h"

#include <cmath>

KYxMassPropTexts::KYxMassPropTexts(const TQuRef<KYxUnitManager>& units, int precision)
    : m_context(units), m_precision(precision)
{
    // A precision of 0 or more turns trailing zeros on, so that 1.5 with two decimals becomes
    // 1.50. With −1 the setting stays as it was, since |= can't turn it off.
    if (KYxUnitDisplaySettings* const settings = m_context.DisplaySettings())
        settings->trailingZeros |= precision >= 0;
}

std::wstring KYxMassPropTexts::Length(double centimetres) const
{
    // The precision is passed on even when it is −1, which here means the decimals of the
    // document. Tell has to treat −1 as a case of its own.
    return KYxUnitUtil::ConvertAndDisplayDouble(m_context, nullptr, m_context.System().Length(), centimetres,
                                                m_precision);
}

std::wstring KYxMassPropTexts::Tell(double value, const KYxUnitComplex& unit) const
{
    // Who asks for two decimals doesn't mean that a screw of 4 g weighs "0.00 kg".
    const bool isNothing =
        std::abs(KYxUnitConversion::FromInternal(unit, value)) < 0.5 * std::pow(10, -m_precision) && value != 0;
    // The limit is half of the last decimal in the displayed unit. With two decimals it is 0.005:
    // 4 g are 0.004 kg, lie below it and get the digits that they need, while 6 g become 0.01 kg.
    // A value of exactly 0 keeps the chosen decimals.
    return m_precision < 0 || isNothing
               ? KYxUnitUtil::DisplayQuantity(m_context, unit, value)
               : KYxUnitUtil::ConvertAndDisplayDouble(m_context, nullptr, unit, value, m_precision);
}

std::wstring KYxMassPropTexts::TellPower(double value, int powerOfLength) const
{
    KYxUnitComplex unit;
    // Power 2 makes an area of the document's length unit, 3 a volume.
    unit.Combine(m_context.System().Length(), powerOfLength);
    return Tell(value, unit);
}

std::wstring KYxMassPropTexts::TellMass(double value, KYxUnitComplex unit, int powerOfLength) const
{
    constexpr double kKilograms = 0.001; // which masses are for the units
    // The unit was passed by value, so the caller's stays as it is. The power is 0 for a mass and
    // 2 for a moment.
    unit.Combine(m_context.System().Length(), powerOfLength);
    // Only the mass part is scaled, 4 g to 0.004; the length part stays in centimetres.
    return Tell(value * kKilograms, unit);
}

// In the document's units it would be one of those small numbers that nobody knows.
std::wstring KYxMassPropTexts::Density(double value) const
{
    KYxUnitComplex unit(KYxUnitSimple::Gram);
    unit.Combine(KYxUnitSimple(KYxUnitSimple::Metre, 0.01), -3);
    // The power is 0 because the unit has its length part already.
    return TellMass(value, unit, 0);
}

bool kyx::IsOfModel(const QVxTextParameter& parameter)
{
    // GetPhysicalProperty gives an empty text for all other kinds, so a new kind that follows the
    // model must be added here as well.
    return parameter.kind == QVxTextParameter::PhysicalProperty ||
           parameter.kind == QVxTextParameter::SheetMetalProperty;
}

// Empty when the component isn't of sheet metal. Flat patterns have no size yet.
static std::wstring GetSheetMetalProperty(const KYxComponent& component, int index, const KYxMassPropTexts& texts)
{
    constexpr int kThickness = 4; // texts hold the number
    const auto thickness = TQuRefCast<KYxReal>(component.GetFragment()->FindVariable(L"Thickness"));
    // Another index, a missing variable or one that is no document parameter gives an empty text.
    return index == kThickness && thickness && thickness->IsDocumentParameter() ? texts.Length(thickness->GetValue())
                                                                                : std::wstring();
}

static KYxOccurrencePath GetPlace(const KYxComponent& component, const YAZxPassiveOccPath& path)
{
    // The path is read from the component that KYxComponent::Of gives for the database, whichever
    // component of it was passed in.
    return KYxOccurrenceUtil::GetPath(KYxComponent::Of(*component.GetSegment()->GetDatabase()), path);
}

// What stands there now. In another subassembly than before the same numbers lead elsewhere.
template <class Parameter>
static TQuRef<KYxComponent> FindShownComponent(const KYxComponent& component, const Parameter& parameter)
{
    const KYxOccurrencePath place = GetPlace(component, parameter.path);
    // Null has two causes, other births or no component at the place. Callers that must tell a
    // lost component from one that isn't loaded ask HasLostComponent too.
    return KYxOccurrenceNode::HasBirths(place, 0, parameter.births) ? KYxOccurrenceUtil::GetComponent(place) : nullptr;
}

// Walks down the path, one instance id for each level, and tells a deleted instance from a
// component that just isn't loaded.
template <class Parameter> static bool HasLostComponent(const Parameter& parameter, const KYxComponent& component)
{
    TQuRef<KYxComponent> parent = KYxComponent::Of(*component.GetSegment()->GetDatabase());
    for (const uint32_t id : parameter.path.GetInstanceIds()) {
        // Below a component that isn't loaded nothing can be known, so it doesn't count as lost.
        if (!parent)
            return false;
        const auto instance = TQuRefCast<KYxComponentInstance>(parent->GetFragment()->GetNode(id));
        // The parent is loaded and has no such instance: it is gone.
        if (!instance)
            return true;
        parent = instance->GetComponent();
    }
    // All ids were found, but they may lead to another subassembly, which the births show. Whether
    // the last component is loaded doesn't matter here.
    return !KYxOccurrenceNode::HasBirths(GetPlace(component, parameter.path), 0, parameter.births);
}

TQuRef<KYxComponent> kyx::FindShown(const QVxTextParameter& parameter, const KYxComponent& component)
{
    return FindShownComponent(component, parameter);
}

bool kyx::HasLostShown(const QVxTextParameter& parameter, const KYxComponent& component)
{
    return HasLostComponent(parameter, component);
}

std::wstring kyx::GetPhysicalProperty(const KYxComponent& component, const QVxTextParameter& parameter)
{
    if (!IsOfModel(parameter))
        return {};
    // An empty path stands for the component that has the text. Null is therefore a failure only
    // together with a path, which the next test checks.
    const TQuRef<KYxComponent> other = parameter.path.IsEmpty() ? nullptr : FindShownComponent(component, parameter);
    if (!other && !parameter.path.IsEmpty())
        return {};
    const KYxComponent& shown = other ? *other : component;
    enum EProperty : int // texts hold the numbers
    {
        Mass = 1,
        Volume = 2,
        Area = 3,
        Density = 4,
    };
    const KYxMassPropTexts texts(component.GetUnitManager(), parameter.GetPrecision()); // the text has its own units
    // Answered before the mass is measured, as a thickness needs neither that nor all parts.
    if (parameter.kind == QVxTextParameter::SheetMetalProperty)
        return GetSheetMetalProperty(shown, parameter.index, texts);
    // The empty text makes UpdateMassText keep the last value, so a partial sum doesn't replace a
    // complete one.
    if (LacksParts(shown))
        return {};
    const VYxMassPropState state = MeasureMass(shown);
    using State = VYxMassPropState;
    // Density takes the last case, since it is divided by the volume.
    const State::EValid needed = parameter.index == Mass   ? State::Mass
                                 : parameter.index == Area ? State::Area
                                                           : State::Volume;
    // One unweighed entry is enough to refuse every property, even an area. The message isn't
    // empty, so unlike a missing part it does replace the last value.
    if (!state.unweighed.empty() || !state.Has(needed))
        return JAxResult::GetStringFromId(MSG_KY_UNKNOWN_MASS);
    switch (parameter.index) {
    case Mass:
        return texts.Mass(state.mass);
    case Volume:
        return texts.Volume(state.volume);
    case Area:
        return texts.Area(state.area);
    case Density:
        // 785 g in 100 cm³ give 7.85. Without a volume there is nothing to divide by.
        return state.volume > 0 ? texts.Density(state.mass / state.volume) : std::wstring();
    default:
        return {};
    }
}

TQuRef<KYxScalar> kyx::FindShownParameter(const KYxComponent& component, const KYxEmbeddedParameter& parameter)
{
    const TQuRef<KYxComponent> shown = FindShownComponent(component, parameter);
    if (!shown)
        return nullptr;
    // The births are compared once more, now with the node. The id can be relied on only if they
    // match; in another part the same id may belong to something else, so there the name decides.
    const bool isSame =
        KYxOccurrenceNode::HasBirths(GetPlace(component, parameter.path), parameter.nodeId, parameter.births);
    return isSame ? TQuRefCast<KYxScalar>(shown->GetFragment()->GetNode(parameter.nodeId))
                  : shown->GetFragment()->FindVariable(parameter.name); // another part stands there
}

bool kyx::UpdateShownParameters(KYxFormattedText& text, const KYxComponent& component)
{
    bool hasChanged = false;
    for (KYxEmbeddedParameter& parameter : text.parameters) {
        // A component that isn't loaded keeps the last value. One that has lost the parameter, or is lost, has none.
        if (parameter.path.IsEmpty() ||
            (!FindShownComponent(component, parameter) && !HasLostComponent(parameter, component)))
            continue;
        // The changes go into a copy, so that the old state remains for the comparison at the end.
        KYxEmbeddedParameter now = parameter;
        now.value.clear();
        now.scalar = FindShownParameter(component, parameter);
        if (now.scalar) {
            now.value = now.GetValueText();
            now.name = now.GetName();
            const KYxOccurrencePath place = GetPlace(component, now.path);
            // It was found by name in another part. Taking over the id and births from there lets
            // the next update find it by id, even after it is renamed.
            if (!KYxOccurrenceNode::HasBirths(place, now.nodeId, now.births)) { // which it follows from now on
                now.nodeId = now.scalar->GetNodeId();
                now.births = KYxOccurrenceNode::GetBirths(place, now.nodeId);
            }
        }
        // Reset before the copy is compared and stored, so that the text keeps no reference to the
        // scalar.
        now.scalar = {};
        hasChanged |= now != parameter;
        parameter = now;
    }
    return hasChanged;
}

bool kyx::UpdateMassText(KYxFormattedText& text, const KYxComponent& component)
{
    bool hasChanged = UpdateShownParameters(text, component);
    // An empty value means that nothing could be told, and is written only if the component is
    // lost. An equal value isn't assigned, so it reports no change.
    for (QVxTextParameter& parameter : text.textParameters)
        if (const std::wstring value = GetPhysicalProperty(component, parameter);
            (!value.empty() || HasLostComponent(parameter, component)) && value != parameter.value) {
            parameter.value = value;
            hasChanged = true;
        }
    return hasChanged;
}

namespace {
bool UpdateText(KYxString& text, const KYxComponent& component)
{
    // Texts that can't show anything of the model are left before a formatted copy is made of
    // them.
    if (!text.HasTextParameters() && text.GetParaList().empty())
        return false;
    KYxFormattedText changed = text.GetFormattedText();
    if (!kyx::UpdateMassText(changed, component))
        return false;
    text.SetFormattedText(changed);
    return true;
}
} // namespace

bool kyx::UpdateMassTexts(const KYxComponent& component)
{
    bool hasChanged = false;
    // Only parts are asked for notes, while the sketches below are searched in every kind of
    // component. The |= has no short circuit, so all texts are updated even after one has changed.
    if (const auto* part = dynamic_cast<const KYxPart*>(&component))
        for (const TQuRef<KYxString>& note : KYxNotes::GetAll(*part))
            hasChanged |= UpdateText(*note, component);
    for (const TQuRef<KYxFeature>& feature : component.GetAllFeatures())
        if (const auto sketch = TQuRefCast<KYxPlanarSketch>(feature))
            for (const TQuRef<KYxString>& text : KYxSketchUtil::GetText(*sketch))
                hasChanged |= UpdateText(*text, component);
    return hasChanged;
}
