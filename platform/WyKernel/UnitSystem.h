// The units in which a document shows values, and in which a number without a unit is meant.
#pragma once

#include "WyKernel/Unit.h"

class KYxUnitSystem
{
public:
    const KYxUnitSimple& Length() const { return m_length; }
    const KYxUnitSimple& Angle() const { return m_angle; }
    const KYxUnitSimple& Mass() const { return m_mass; }
    const KYxUnitSimple& Time() const { return m_time; }
    const KYxUnitSimple& Temp() const { return m_temperature; }
    void SetLength(const KYxUnitSimple& unit) { m_length = unit; }
    void SetAngle(const KYxUnitSimple& unit) { m_angle = unit; }
    void SetMass(const KYxUnitSimple& unit) { m_mass = unit; }
    void SetTime(const KYxUnitSimple& unit) { m_time = unit; }
    void SetTemp(const KYxUnitSimple& unit) { m_temperature = unit; }

    KYxUnitPtr InstanceLength() const { return KYxUnitPtr(new KYxUnitComplex(m_length)); }
    KYxUnitPtr InstanceAngle() const { return KYxUnitPtr(new KYxUnitComplex(m_angle)); }

    void Take(const KYxUnitComplex& unit); // each of its units in place of the one of that kind

    // Made of these units; that of plain numbers when there is no dimension.
    KYxUnitComplex UnitOf(const KYxDimension& dimension) const;
    bool operator==(const KYxUnitSystem&) const = default;

private:
    template <class Archive> friend void TQuFields(Archive& archive, KYxUnitSystem& system)
    {
        archive(system.m_length, system.m_angle, system.m_mass, system.m_time, system.m_temperature);
    }

    KYxUnitSimple m_length{KYxUnitSimple::Metre, 0.001};
    KYxUnitSimple m_angle{KYxUnitSimple::Degree};
    KYxUnitSimple m_mass{KYxUnitSimple::Gram, 1000};
    KYxUnitSimple m_time{KYxUnitSimple::Second};
    KYxUnitSimple m_temperature{KYxUnitSimple::Kelvin};
};
