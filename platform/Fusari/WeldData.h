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

    const TQuRef<KYxUnitManager>& GetUnitManager() const { return m_units; }
    KYxWeldDefinition::EKind GetType() const { return m_type; }
    // A second leg that was left empty is that of the first.
    const std::wstring& GetText(KYxWeldValue value) const { return m_texts[size_t(value)]; }
    KYxWeldContourEnum::KYxWeldContourEnumValue GetContour() const { return m_contour; }
    bool IsIntermittent() const;

private:
    friend class KYxWeldmentUtil;

    TQuRef<KYxUnitManager> m_units;
    KYxUnitSystem m_system;
    int m_precision = -1;
    KYxWeldDefinition::EKind m_type{};
    KYxWeldDefinition::Values m_texts{};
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
