// Units of measure. Inside, lengths are centimetres, angles radians, masses kilograms and times seconds.
#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

class KYxUnitContext;

// The powers of length, mass, time, temperature, angle and current. Values can be added when theirs are equal.
using KYxDimension = std::array<int8_t, 6>;

struct KYxUnit
{
    // How a length in inches and feet is written.
    enum EnglishLengthDisplay : int
    {
        Decimal = 0,       // 14.5 in
        Fractional = 1,    // 14 1/2 in
        FeetAndInches = 2, // 1' 2 1/2"
        AsInDocument = 12,
    };
    friend constexpr EnglishLengthDisplay TQuLast(EnglishLengthDisplay) { return AsInDocument; }
};

// One unit with a name, such as the millimetre: a metre with the factor 0.001.
class KYxUnitSimple
{
public:
    // The thousands tell what a unit measures.
    enum ECode : uint16_t
    {
        None = 0,
        Length = 3000,
        Metre = 3002,
        Micron = 3003,
        Inch = 3004,
        Foot = 3005,
        Yard = 3006,
        Mile = 3007,
        NauticalMile = 3008,
        Mass = 4000,
        Gram = 4002,
        PoundMass = 4003,
        Slug = 4004,
        Time = 5000,
        Second = 5002,
        Minute = 5003,
        Hour = 5004,
        Angle = 6000,
        Radian = 6002,
        Degree = 6003,
        Gradian = 6004,
        Temperature = 7000,
        Kelvin = 7002,
        Current = 8000,
        Ampere = 8002,
        Force = 9000,
        Newton = 9002,
        PoundForce = 9003,
        Pressure = 11000,
        Pascal = 11002,
        PoundPerSquareInch = 11003,
        Energy = 12000,
        Joule = 12002,
        Power = 13000,
        Watt = 13002,
        Constant = 26000, // plain numbers
    };
    friend constexpr ECode TQuLast(ECode) { return Constant; }

    enum UnitDisplayMode : int
    {
        ValueWithUnit = 0,
        ValueOnly = 1,
        UnitOnly = 2,
    };

    KYxUnitSimple() = default;
    KYxUnitSimple(ECode code, double factor = 1) : m_code(code), m_factor(factor) {}

    // "mm", "inch", "°"; a unit of the code None when the text names none.
    static KYxUnitSimple FromText(std::wstring_view text);

    explicit operator bool() const { return m_code != None; }
    ECode Code() const { return m_code; }
    ECode Type() const { return ECode(m_code / 1000 * 1000); }
    bool IsImperialLength() const { return m_code >= Inch && m_code <= Mile; }
    double Factor() const { return m_factor; } // of the prefix: 0.001 for the millimetre
    double InternalFactor() const;             // how much one of it is inside: 0.1 for the millimetre
    KYxDimension Dimension() const;
    std::wstring GetText() const;
    bool operator==(const KYxUnitSimple&) const = default;

private:
    template <class Archive> friend void TQuFields(Archive& archive, KYxUnitSimple& unit)
    {
        archive(unit.m_code, unit.m_factor);
    }

    ECode m_code = None;
    double m_factor = 1;
};

// A product of powers of units: "mm", "kg / m^3". An empty one is no unit at all, not even that of plain numbers.
class KYxUnitComplex
{
public:
    struct Power
    {
        KYxUnitSimple unit;
        int8_t exponent = 1;

        bool operator==(const Power&) const = default;
    };

    KYxUnitComplex() = default;
    KYxUnitComplex(const KYxUnitSimple& unit) : m_powers{{unit, 1}} {}
    KYxUnitComplex(KYxUnitSimple::ECode code) : KYxUnitComplex(KYxUnitSimple(code)) {}

    bool IsEmpty() const { return m_powers.empty(); }
    bool IsSimpleUnit() const { return m_powers.size() == 1 && m_powers[0].exponent == 1; }
    KYxUnitSimple GetSimpleUnit() const { return IsSimpleUnit() ? m_powers[0].unit : KYxUnitSimple(); }
    const std::vector<Power>& GetPowers() const { return m_powers; }
    bool ContainsAngularUnits() const;

    // Units fit each other when theirs are equal.
    KYxDimension BaseType() const;
    double InternalFactor() const;

    void AddToNumerator(const KYxUnitSimple& unit) { Combine(unit, 1); }
    void Combine(const KYxUnitComplex& other, int exponent = 1); // multiplies by a power of the other

    // A value of this unit, given as it is inside, as text that reads back; see UnitDisplayMode.
    std::wstring ReconstructString(const KYxUnitContext& context, double value, int mode) const;
    std::wstring GetText() const;
    bool operator==(const KYxUnitComplex&) const = default;

private:
    template <class Archive> friend void TQuFields(Archive& archive, KYxUnitComplex& unit) { archive(unit.m_powers); }
    template <class Archive> friend void TQuFields(Archive& archive, Power& power)
    {
        archive(power.unit, power.exponent);
    }

    std::vector<Power> m_powers;
};

// A unit that is owned or only lent.
struct KYxUnit_deleter
{
    bool owns = true;

    void operator()(KYxUnitComplex* unit) const
    {
        if (owns)
            delete unit;
    }
};
using KYxUnitPtr = std::unique_ptr<KYxUnitComplex, KYxUnit_deleter>;
