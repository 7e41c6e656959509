// What a weld says of itself, as texts.
#pragma once

#include "Fusari/WeldFeature.h"
#include "WyKernel/UnitManager.h"

#include <map>

class KYxWeldData
{
public:
    explicit KYxWeldData(const TQuRef<KYxUnitManager>& units);
    // Otherwise they are those of the document.
    void SetLengthUnit(const KYxUnitSimple& unit) { m_system.SetLength(unit); }
    void SetPrecision(int decimals) { m_precision = decimals; }
    // Whether a letter says if the size of a fillet is its leg or its throat. Otherwise it is always the leg.
    void SetNamesSize(bool on) { m_namesSize = on; }

    const TQuRef<KYxUnitManager>& GetUnitManager() const { return m_units; }
    KYxWeldDefinition::EKind GetType() const { return m_type; }
    // A second leg that was left empty is that of the first.
    const std::wstring& GetText(KYxWeldValue value) const { return m_texts[size_t(value)]; }
    // The first leg, or the throat, as symbols show it. The user may have written another letter in front of it.
    std::wstring GetSize(bool hasPrefix) const
    {
        const std::wstring& size = GetText(KYxWeldValue::SmallLeg);
        return hasPrefix || size.empty() ? size : m_sizeLetter + size;
    }
    KYxWeldContourEnum::KYxWeldContourEnumValue GetContour() const { return m_contour; }
    bool IsIntermittent() const;

private:
    friend class KYxWeldmentUtil;

    TQuRef<KYxUnitManager> m_units;
    KYxUnitSystem m_system;
    int m_precision = -1;
    bool m_namesSize = false;
    KYxWeldDefinition::EKind m_type{};
    KYxWeldDefinition::Values m_texts{};
    std::wstring m_sizeLetter;
    KYxWeldContourEnum::KYxWeldContourEnumValue m_contour = KYxWeldContourEnum::Blank;
};

class KYxWeldmentUtil
{
public:
    using BodyMap = std::map<TQuRef<KYxNode>, VYxBODY>; // of the welded components; empty: as they are

    // An error, and unchanged data, for a weld that is gone.
    static JAxResult GetWeldFeatureData(const TQuRef<KYxWeldFeature>& weld, KYxWeldData& data, const BodyMap& bodies);
    // Whether it has offsets at both ends and a direction. All fillets that we make do.
    static bool IsR14FilletWeldFeature(const KYxWeldSide& side);
};
