/*
 * Translates between the length units of drawing standards and those of the kernel, and finds the
 * unit for dialog fields. kLengthUnits serves both directions: from an ELengthUnit to a kernel
 * unit, and from a document's length unit back. The display functions look up the active document
 * anew and keep nothing between calls.
 */
#include "Ze/UnitUtil.h"

#include "JAx/Message.h"
#include "KU/Document.h"
#include "WyKernel/UnitManager.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "Ze/Resources.h"
#include "Ze/StandardStyle.h"

namespace {

constexpr struct
{
    ZExUnitUtil::ELengthUnit unit;
    KYxUnitSimple::ECode code;
    // How many of the code's units make one of this unit: a centimetre is 0.01 Metre, a kilometre
    // 1000.
    double factor;
} kLengthUnits[] = {
    {ZExUnitUtil::Centimeter, KYxUnitSimple::Metre, 0.01}, {ZExUnitUtil::Millimeter, KYxUnitSimple::Metre, 0.001},
    {ZExUnitUtil::Meter, KYxUnitSimple::Metre, 1},         {ZExUnitUtil::Inch, KYxUnitSimple::Inch, 1},
    {ZExUnitUtil::Foot, KYxUnitSimple::Foot, 1},           {ZExUnitUtil::Yard, KYxUnitSimple::Yard, 1},
    {ZExUnitUtil::Mile, KYxUnitSimple::Mile, 1},           {ZExUnitUtil::Micron, KYxUnitSimple::Micron, 1},
    {ZExUnitUtil::Kilometer, KYxUnitSimple::Metre, 1000},
};

TQuRef<ZExStandardStyle> GetStandardOfActiveDrawing()
{
    const ZOxSceneDoc* document = KAxDocUtil::GetActiveServerDocument();
    const bool isDrawing = document && document->GetDocumentType() == QOxDocument::DrawingDocument;
    return isDrawing ? ZExStandardManager::GetCurrentStandardStyle(*document) : nullptr;
}

TQuRef<KYxUnitManager> GetActiveUnits()
{
    ZOxSceneDoc* document = KAxDocUtil::GetActiveServerDocument();
    return document ? KYxUnitManager::Of(document->GetTQuDb()) : nullptr;
}

} // namespace

std::wstring ZExUnitUtil::GetUnitString(ELengthUnit unit)
{
    // Needs the string ids in the enum's order without gaps: Inch is 3, so its text is at
    // IDS_ZE_CENTIMETER + 3.
    return JAxUtil::LoadJAxMessage(IDS_ZE_CENTIMETER + uint32_t(unit));
}

KYxUnitPtr ZExUnitUtil::GetTransientDefaultLengthUnit(ELengthUnit unit)
{
    for (const auto& each : kLengthUnits)
        if (each.unit == unit)
            return KYxUnitPtr(new KYxUnitComplex(KYxUnitSimple(each.code, each.factor)));
    // Ends after one more call because the table has a row for Centimeter; without that row it
    // would recurse forever.
    return GetTransientDefaultLengthUnit(Centimeter);
}

ZExUnitUtil::ELengthUnit ZExUIUnitUtil::GetUIDisplayUnits()
{
    if (const TQuRef<ZExStandardStyle> standard = GetStandardOfActiveDrawing())
        return standard->GetData().lengthUnit;
    // Reached when no active drawing has a standard. A length unit that matches no row ends as
    // Centimeter.
    if (const TQuRef<KYxUnitManager> units = GetActiveUnits())
        for (const auto& each : kLengthUnits)
            if (units->System().Length() == KYxUnitSimple(each.code, each.factor))
                return each.unit;
    return ZExUnitUtil::Centimeter;
}

std::optional<KYxUnitDisplaySettings> ZExUIUnitUtil::GetUIDisplaySettings()
{
    const TQuRef<KYxUnitManager> units = GetActiveUnits();
    return units ? std::optional(units->DisplaySettings()) : std::nullopt;
}
