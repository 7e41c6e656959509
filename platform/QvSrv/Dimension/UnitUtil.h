// Values as texts that read back as the same value; lengths in inches and feet.
#pragma once

#include "WyKernel/UnitContext.h"

class KYxReal;
class ZOxSceneDoc;

class QVxUnitUtil
{
public:
    // What a component's quantity can be counted in. Lengths serve for volumes too: "mm^3".
    enum EUnitType : int
    {
        VolumeUnit = 0,
        LengthUnit = 1,
        MassUnit = 2,
        AnyUnit = 3,
    };
    static EUnitType
    GetUnitType(const TQuRef<KYxReal>& parameter); // any when there is none, or it measures another thing

    static std::wstring GetParameterValue(const ZOxSceneDoc& document, const TQuRef<KYxReal>& parameter); // "25 mm"

    // With the document's precision, and more digits only where the text would differ by more than the resolution.
    static std::wstring WriteExactly(KYxUnitContext units, double value, const KYxUnitComplex& unit, double resolution,
                                     bool withoutUnit = false);

    static bool IsImperialUnit(const KYxUnitComplex& unit); // of length
    static bool IsImperialCurrentUnitSystem(const KYxUnitContext& units);

    // The length, given as it is inside, written in the way that is wanted. The text reads back as the same length, so
    // what is no fraction of 128ths keeps its decimals.
    static std::wstring ConvertValueFormat(KYxUnitContext units, double value, KYxUnit::EnglishLengthDisplay display);
};

// Tells whether a component can be counted by a parameter: its length, its volume or its mass.
class QVxBOMValidUnits
{
public:
    bool ValidateParameter(const TQuRef<KYxReal>& parameter) const
    {
        return QVxUnitUtil::GetUnitType(parameter) != QVxUnitUtil::AnyUnit;
    }
};
