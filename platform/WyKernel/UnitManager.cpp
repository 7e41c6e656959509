/*
 * Ties a document's unit settings to the code that reads and shows values. KYxUnitContext copies
 * them from the manager when it is made.
 */
#include "WyKernel/UnitManager.h"

#include "WyKernel/UnitContext.h"
#include "tqu/ValueImpl.h"

TQU_META_IMPL(KYxUnitManager, TQuIDed)

KYxUnitManager::KYxUnitManager() = default;

TQuRef<KYxUnitManager> KYxUnitManager::Of(const TQuDatabase& database)
{
    return database.MainSegment().FindFirst<KYxUnitManager>();
}

void KYxUnitSystem::Take(const KYxUnitComplex& unit)
{
    // Exponents play no part: "kg/m^3" sets mass to kg and length to m. The kinds that the unit
    // lacks stay.
    for (const KYxUnitComplex::Power& power : unit.GetPowers())
        for (KYxUnitSimple* const own : {&m_length, &m_angle, &m_mass, &m_time, &m_temperature})
            if (own->Dimension() == power.unit.Dimension())
                *own = power.unit;
}

KYxUnitComplex KYxUnitSystem::UnitOf(const KYxDimension& dimension) const
{
    // i indexes both, so the order has to be that of the exponents in KYxDimension.
    const KYxUnitSimple bases[] = {m_length, m_mass, m_time, m_temperature, m_angle, KYxUnitSimple::Ampere};
    KYxUnitComplex unit;
    for (size_t i = 0; i < dimension.size(); ++i)
        if (dimension[i])
            unit.Combine(bases[i], dimension[i]);
    return unit.IsEmpty() ? KYxUnitComplex(KYxUnitSimple::Constant) : unit;
}

KYxUnitContext::KYxUnitContext(const TQuRef<KYxUnitManager>& manager)
{
    if (!manager)
        return;
    m_system = manager->System();
    m_display = manager->DisplaySettings();
}
