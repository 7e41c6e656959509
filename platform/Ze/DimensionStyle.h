// The style of dimensions and of the notes of features.
#pragma once

#include "Ze/NoteSettings.h"
#include "Ze/TextStyle.h"
#include "Ze/UnitUtil.h"

class KUxXmlElement;

struct ZExDimensionStyleData
{
    KUxStyleLink textStyle{KUxStylesManager::c_TextStyleCollection, {}};

    ZExUnitUtil::ELengthUnit lengthUnit = ZExUnitUtil::Millimeter;
    int linearPrecision = 3;                // that of notes too, as long as they use the global one
    bool isLinearPrecisionFraction = false; // see ZExPrecision
    int angularPrecision = 2;
    int linearTolerancePrecision = 3;
    int angularTolerancePrecision = 2;
    bool isLinearFractional = false;
    bool isAngularDecimal = true; // otherwise degrees, minutes and seconds
    bool hasLeadingZeros = true;
    bool hasTrailingZeros = true;

    bool showsAlternateUnits = false;
    ZExUnitUtil::ELengthUnit alternateUnit = ZExUnitUtil::Inch;
    int alternatePrecision = 3;
    bool isAlternatePrecisionFraction = false;
    int alternateTolerancePrecision = 3;
    bool isAlternateFractional = false;

    ZExNoteSettings notes{};

    bool operator==(const ZExDimensionStyleData&) const = default;
    template <class Fields> friend void KUxStyleFields(Fields& fields, ZExDimensionStyleData& data)
    {
        fields(L"TextStyle", data.textStyle);
        fields(L"LengthUnit", data.lengthUnit);
        fields(L"LinearPrecision", data.linearPrecision);
        fields(L"LinearPrecisionIsFraction", data.isLinearPrecisionFraction);
        fields(L"AngularPrecision", data.angularPrecision);
        fields(L"LinearTolerancePrecision", data.linearTolerancePrecision);
        fields(L"AngularTolerancePrecision", data.angularTolerancePrecision);
        fields(L"LinearFractional", data.isLinearFractional);
        fields(L"AngularDecimal", data.isAngularDecimal);
        fields(L"LeadingZeros", data.hasLeadingZeros);
        fields(L"TrailingZeros", data.hasTrailingZeros);
        fields(L"AlternateUnits", data.showsAlternateUnits);
        fields(L"AlternateUnit", data.alternateUnit);
        fields(L"AlternatePrecision", data.alternatePrecision);
        fields(L"AlternatePrecisionIsFraction", data.isAlternatePrecisionFraction);
        fields(L"AlternateTolerancePrecision", data.alternateTolerancePrecision);
        fields(L"AlternateFractional", data.isAlternateFractional);
        fields(L"Notes", data.notes);
    }
};

class ZExDimensionStyle : public KUxStyleOf<ZExDimensionStyleData>
{
    TQU_META(ZExDimensionStyle)

public:
    ZExDimensionStyle();
    ~ZExDimensionStyle() override;

    static const char* GetInternalStylesCollectionNameStatic() { return "DimensionStyles"; }
    const char* GetCollectionName() const override { return GetInternalStylesCollectionNameStatic(); }

    // What the format of a note has in the place of a value.
    static std::wstring GetHoleDiaToken() { return L"<DIA>"; }
    static std::wstring GetHoleDepthToken() { return L"<DEPTH>"; }
    static std::wstring GetHoleCBDiaToken() { return L"<CBDIA>"; }
    static std::wstring GetHoleCBDepthToken() { return L"<CBDEPTH>"; }
    static std::wstring GetHoleCSDiaToken() { return L"<CSDIA>"; }
    static std::wstring GetHoleCSAngleToken() { return L"<CSANGLE>"; }
    static std::wstring GetHoleCSDepthToken() { return L"<CSDEPTH>"; }
    static std::wstring GetHoleThreadDesignationToken() { return L"<THREAD>"; }
    static std::wstring GetHoleThreadPitchToken() { return L"<PITCH>"; }
    static std::wstring GetHoleThreadCustomDesignationToken() { return L"<CUSTOMTHREAD>"; }
    static std::wstring GetHoleThreadClassToken() { return L"<THREADCLASS>"; }
    static std::wstring GetHoleThreadDepthToken() { return L"<THREADDEPTH>"; }
    static std::wstring GetHoleThreadDirectionToken() { return L"<THREADDIRECTION>"; }
    static std::wstring GetHoleTapDrillDiaToken() { return L"<DRILLDIA>"; }
    static std::wstring GetHoleDrillPointToken() { return L"<DRILLPOINT>"; }
    static std::wstring GetHoleFastenerTypeToken() { return L"<FASTENER>"; }
    static std::wstring GetHoleFastenerSizeToken() { return L"<FASTENERSIZE>"; }
    static std::wstring GetHoleFastenerFitToken() { return L"<FASTENERFIT>"; }
    static std::wstring GetHoleQuantityNoteToken() { return L"<QTYNOTE>"; }
    static std::wstring GetHoleQuantityToken() { return L"<QTY>"; } // in the quantity note
    static std::wstring GetPunchNoteQuantityToken() { return L"<PUNCHQTY>"; }
    static std::wstring GetSlotWidthToken() { return L"<WIDTH>"; }
    static std::wstring GetSlotLengthToken() { return L"<LENGTH>"; }
    static std::wstring GetSlotCBWidthToken() { return L"<CBWIDTH>"; }
    static std::wstring GetSlotCBLengthToken() { return L"<CBLENGTH>"; }
    static std::wstring GetSlotCSWidthToken() { return L"<CSWIDTH>"; }
    static std::wstring GetSlotCSLengthToken() { return L"<CSLENGTH>"; }

    // The usual formats: every size that the type has, a line for what lies deeper or wider.
    static std::wstring GetDefaultHoleFormat(ZExDimStyle::eHoleType type);
    static std::wstring GetDefaultSlotFormat(ZExDimStyle::eSlotType type);

protected:
    bool ReadFields(const KUxStyleValues& values) override;
};

// How an annotation is drawn: as its own state says, and where that says nothing, as the document's style does. What is
// set goes into the state alone.
class ZExStyleWrapper : public CountedObj
{
public:
    const TQuRef<TQuIDed>& GetState() const { return m_state; }

    std::wstring GetStyleName() const; // empty when the document has no style for it
    void SaveAttributes(KUxXmlElement& element) const;

protected:
    virtual TQuRef<ZOxStyle> GetNamedStyle() const = 0; // may be empty

    explicit ZExStyleWrapper(TQuRef<TQuIDed> state) : m_state(std::move(state)) {}

private:
    TQuRef<TQuIDed> m_state;
};

class ZExDimensionStyleWrapper : public ZExStyleWrapper
{
public:
    // Without a style it is that of the document's standard, or the usual one.
    explicit ZExDimensionStyleWrapper(const TQuRef<TQuIDed>& state, const TQuRef<ZExDimensionStyle>& style = {});

    const ZExDimensionStyleData& GetData() const;
    const TQuRef<ZExDimensionStyle>& GetStyle() const { return m_style; } // may be empty

    TQuRef<ZExTextStyle> GetTextStyle() const; // never empty while the document lives
    ZExUnitUtil::ELengthUnit GetLengthUnit() const { return GetData().lengthUnit; }
    bool GetDecimalFormat() const { return GetData().isAngularDecimal; } // of angles
    bool GetFractionalFormat() const { return GetData().isLinearFractional; }
    bool GetAltFractionalFormat() const { return GetData().isAlternateFractional; }
    bool GetDisplayDimAlternateUnits() const { return GetData().showsAlternateUnits; }
    // How it writes lengths and angles, and their tolerances.
    KYxUnitDisplaySettings GetUnitDisplaySettings() const;
    KYxUnitDisplaySettings GetToleranceUnitDisplaySettings() const;

protected:
    TQuRef<ZOxStyle> GetNamedStyle() const override { return m_style; }

private:
    TQuRef<ZExDimensionStyle> m_style;
};
