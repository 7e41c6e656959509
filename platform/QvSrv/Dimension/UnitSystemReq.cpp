/*
 * Changes a document's units together with the way it writes dimensions and parameters. The units
 * arrive as texts, which are first all checked against the units that the document has now, and
 * only then applied as one system. Precisions and display modes follow, and each is written only
 * if it differs from what is there. Numbers out of range don't make the request fail: precisions
 * are cut to the maximum, unknown display modes are ignored.
 */
#include "QvSrv/Dimension/UnitSystemReq.h"

#include "QvSrv/Dimension/Resources.h"
#include "QvSrv/Text/TextProperties.h"
#include "WyKernel/Fragment.h"
#include "ZOSrv/RequestArguments.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Component/Component.h"
#include "ky/Component/DimensionSettings.h"

IMPLEMENT_CHANGE_REQUEST(SetUnitSystemReq, ZOxChangeRequest, L"UnitSystem")

namespace {
constexpr uint32_t kMaxUnitPrecision = 8;

// An empty text leaves the unit as it is. False: there is no such unit of that kind.
bool ReadUnit(const std::wstring& text, KYxUnitSimple& unit)
{
    if (text.empty())
        return true;
    const KYxUnitSimple read = KYxUnitSimple::FromText(text);
    // The unit passed in must already hold the present one, because its dimension tells which kind
    // is wanted: "mm" read for a mass is refused. On failure it keeps its old value.
    if (!read || read.Dimension() != unit.Dimension())
        return false;
    unit = read;
    return true;
}
} // namespace

SetUnitSystemReq::SetUnitSystemReq() : ZOxChangeRequest(MSG_QV_UNITS, TQU_CHANGES_MODEL) {}

// The narrow arguments widen into 32-bit members, which ExchangeArguments can also fill with
// larger numbers. That is why _Execute limits them again.
SetUnitSystemReq::SetUnitSystemReq(UnitSystemData units, uint8_t linearPrecision, uint8_t angularPrecision,
                                   uint16_t dimensionDisplay, uint16_t parameterDisplay)
    : ZOxChangeRequest(MSG_QV_UNITS, TQU_CHANGES_MODEL), m_units(std::move(units)), m_linearPrecision(linearPrecision),
      m_angularPrecision(angularPrecision), m_dimensionDisplay(dimensionDisplay), m_parameterDisplay(parameterDisplay)
{
}

JAxResult SetUnitSystemReq::_Execute(ZOxSceneDoc* document)
{
    const TQuRef<KYxUnitManager> manager = KYxUnitManager::Of(document->GetTQuDb());
    if (!manager)
        return JAxResult(MSG_QV_NO_DIMENSION_SETTINGS);

    // Start from the present units, so that an empty text ends up setting the unit that is there
    // already.
    KYxUnitSimple length = manager->System().Length(), angle = manager->System().Angle(),
                  mass = manager->System().Mass(), time = manager->System().Time(),
                  temperature = manager->System().Temp();
    // All five are read before anything is written, so one bad text leaves the whole document as
    // it was.
    if (!ReadUnit(m_units.length, length) || !ReadUnit(m_units.angle, angle) || !ReadUnit(m_units.mass, mass) ||
        !ReadUnit(m_units.time, time) || !ReadUnit(m_units.temperature, temperature))
        return JAxResult(MSG_QV_NO_SUCH_UNIT);
    KYxUnitSystem system = manager->System();
    system.SetLength(length);
    system.SetAngle(angle);
    system.SetMass(mass);
    system.SetTime(time);
    system.SetTemp(temperature);
    if (system != manager->System()) {
        // Runs before the system changes, while the manager still has the old units.
        QVxTextProperties::KeepUnits(document->GetTQuDb());
        // With a design unit the change goes through its fragment; the manager is set directly
        // only when there is none.
        if (const TQuRef<KYxDesignUnit> design = KYxDesignUnit::Of(document->GetTQuDb()))
            design->GetFragment()->ChangeUnits(system);
        else
            manager->SetSystem(system);
        if (const TQuRef<KYxComponent> component = KYxComponent::Of(document->GetTQuDb()))
            if (const JAxResult error = component->Update(); error.IsError()) // texts tell masses with their units
                return error;
    }

    KYxUnitDisplaySettings display = manager->DisplaySettings();
    // The members are unsigned, so only the upper end needs a limit: 12 becomes 8.
    display.linearPrecision = uint16_t(std::min(m_linearPrecision, kMaxUnitPrecision));
    display.angularPrecision = uint16_t(std::min(m_angularPrecision, kMaxUnitPrecision));
    if (display != manager->DisplaySettings())
        manager->SetDisplaySettings(display);
    if (const auto shown = KYxUnitManager::EParameterDisplay(m_parameterDisplay);
        shown != manager->GetParameterDisplay() && shown <= KYxUnitManager::Expression)
        manager->SetParameterDisplay(shown);
    const TQuRef<KYxDimensionSettings> dimensions = KYxDimensionSettings::Of(document->GetTQuDb());
    // The null test stands before the calls on dimensions, and its order matters: a document
    // without dimension settings just skips this step.
    if (const auto shown = KYxDimensionSettings::EDisplay(m_dimensionDisplay);
        dimensions && shown != dimensions->GetDisplay() && shown >= KYxDimensionSettings::Value &&
        shown <= KYxDimensionSettings::PreciseValue)
        dimensions->SetDisplay(shown);
    return {};
}

void SetUnitSystemReq::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"Length", m_units.length);
    arguments(L"Angle", m_units.angle);
    arguments(L"Mass", m_units.mass);
    arguments(L"Time", m_units.time);
    arguments(L"Temperature", m_units.temperature);
    arguments(L"LinearPrecision", m_linearPrecision);
    arguments(L"AngularPrecision", m_angularPrecision);
    arguments(L"Dimensions", m_dimensionDisplay);
    arguments(L"Parameters", m_parameterDisplay);
}
