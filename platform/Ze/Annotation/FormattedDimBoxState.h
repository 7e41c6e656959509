// The text of a dimension that the user has formatted: a value with its tolerance, the letters around it, and a frame.
// What the flags don't call changed is as the dimension style says. Lengths are centimetres, angles radians.
#pragma once

#include "Ze/Annotation/DimBoxState.h"
#include "Ze/SizeText.h"
#include "ky/Text/String.h"

class ZExFormattedDimBoxState : public ZExDimBoxState
{
    TQU_META(ZExFormattedDimBoxState)

public:
    enum EFlag : uint32_t
    {
        FormattedByDialog = 0x1,
        ValueOverridden = 0x20,
        TextChanged = 0x80,
        HideValue = 0x100,
        PrecisionChanged = 0x200,
        TolPrecisionChanged = 0x1000,
        VerticalJustificationChanged = 0x10000,
        HorizontalJustificationChanged = 0x20000,
        UpperSignChanged = 0x400000,
        LowerSignChanged = 0x800000,
        AltPrecisionChanged = 0x1000000,
        AltTolPrecisionChanged = 0x2000000,
        PrecisionIsFraction = 0x4000000, // see ZExPrecision
        AltPrecisionIsFraction = 0x8000000,
    };
    enum EDisplay : uint32_t
    {
        LeadingZero = 0x1,
        TrailingZero = 0x2,
        UpperSignPlus = 0x4,
        LowerSignPlus = 0x8,
        TolMethodShown = 0x20, // these two once a dialog has said how the tolerance is written
        TolValuesShown = 0x40000,
    };
    enum EBoxKind : int
    {
        Normal = 0,
        Basic = 1,
        Reference = 2,
        Inspection = 4,
    };
    friend constexpr EBoxKind TQuLast(EBoxKind) { return Inspection; }
    enum EInspectionShape : int
    {
        RoundEnds = 0,
        PointedEnds = 1,
        NoFrame = 2,
    };

    ZExFormattedDimBoxState();

    bool HasFlag(EFlag flag) const { return (m_flags & flag) != 0; }
    void SetFlag(EFlag flag, bool on = true) { m_flags = on ? m_flags | flag : m_flags & ~flag; }
    bool HasDisplay(EDisplay display) const { return (m_display & display) != 0; }
    void SetDisplay(EDisplay display, bool on = true) { m_display = on ? m_display | display : m_display & ~display; }

    // --- The value
    double GetModelValue() const { return m_modelValue; }    // the nominal size
    void SetValue(double value) { m_overrideValue = value; } // counts while ValueOverridden is set
    double GetValue() const { return HasFlag(ValueOverridden) ? m_overrideValue : m_modelValue; }
    bool IsAngular() const { return m_isAngular; }

    // --- Its tolerance. Of a fit the classes count, and the tables say what they mean for the value.
    int GetTolMethod() const { return m_method; } // ZExDimStyle::eTolMethod
    void SetTolMethod(int method); // the basic and the reference method have boxes of their own, which end with them
    void SetTemplateRef(const ZExServiceTemplate& ref) override;
    bool IsFit() const;
    bool HasFit() const;              // a class that the standard has for the value
    double GetUpperTolerance() const; // with its sign
    double GetLowerTolerance() const;
    void SetUpperTolerance(double value) { m_upper = value; }
    void SetLowerTolerance(double value) { m_lower = value; }
    const std::wstring& Get1stTolSymbol() const { return m_firstSymbol; } // the hole's class, or the only one
    const std::wstring& Get2ndTolSymbol() const { return m_secondSymbol; }
    void Set1stTolSymbol(const std::wstring& symbol) { m_firstSymbol = symbol; }
    void Set2ndTolSymbol(const std::wstring& symbol) { m_secondSymbol = symbol; }

    // --- Decimals, or fractions when the style has these now; each counts when its flag is set
    int GetPrecision() const { return m_precision; }
    int GetTolPrecision() const { return m_tolPrecision; }
    int GetAltLinearPrecision() const { return m_altPrecision; }
    int GetAltTolPrecision() const { return m_altTolPrecision; }
    void SetPrecision(int precision);
    void SetTolPrecision(int precision) { m_tolPrecision = precision; }
    void SetAltLinearPrecision(int precision);
    void SetAltTolPrecision(int precision) { m_altTolPrecision = precision; }
    ZExPrecision GetPrecision(const ZExDimensionStyleData& style) const; // its own, or else the style's
    ZExPrecision GetAltLinearPrecision(const ZExDimensionStyleData& style) const;

    // --- The frame. Label and rate may have font codes; they stay while there is none.
    EBoxKind GetBoxKind() const { return m_boxKind; }
    void SetBoxKind(EBoxKind kind) { m_boxKind = kind; }
    int GetInspectionShape() const { return m_inspectionShape; }
    void SetInspectionShape(int shape) { m_inspectionShape = shape; }
    const std::wstring& GetCheckDimLabel() const { return m_label; }
    void SetCheckDimLabel(const std::wstring& label) { m_label = label; }
    const std::wstring& GetCheckDimRate() const { return m_rate; }
    void SetCheckDimRate(const std::wstring& rate) { m_rate = rate; }

    // --- The letters. "\Q" stands for the value with its tolerance; the first one isn't drawn while that is hidden.
    const KYxFormattedText& GetFormattedText() const { return m_text; }
    void SetTextString(const std::wstring& value);
    KYxTextLook GetLook() const; // justified as the text style says until somebody has changed that
    void SetLook(const KYxTextLook& look) { m_look = look; }

    // Between the state and the string that a dialog edits beside it. That one lacks the mark of a hidden value.
    void FillString(KYxString& string) const;
    void TakeString(const KYxString& string);

    ZEx3daType GetAnnotationType() const override { return ZEx3daType::LinearDimension; }
    std::optional<KYxFeatureDimInfo::EKind> GetDimensionKind() const override { return KYxFeatureDimInfo::Aligned; }

    // --- As it is drawn
    std::wstring GetText() const override;
    std::wstring GetValueText() const; // the value with its tolerance
    VOxLineLabel AddLabel(VOxDisplayList& list, const std::wstring& prefix, const PkGePoint3d& position) const override;
    void BuildDisplayList(VOxDisplayList& list, const ZEx3daPlace& place) const override;
    void Follow(const ZEx3DAnnotation& annotation) override;
    std::function<void()> ReadNominalSizes() override;
    std::vector<TQuRef<KYxNode>> GetShown() const override;
    void ChangeTexts(const std::function<void(KYxFormattedText&)>& change) override;
    void ReplaceFonts(const std::function<int(int font)>& replace) override;
    void Describe(KYxDescription& description) const override;

    // --- For other modules
    int GetHorizontalJustification() const { return GetLook().horizontal; }
    int GetVerticalJustification() const { return GetLook().vertical; }

private:
    KYxFormattedText InsertValue(const std::wstring& value) const; // with codes, behind what stands for a circle
    // The lines around what the label says, and between its texts.
    std::vector<std::vector<PkGePoint3d>> MakeFrame(const BBox& text, const std::vector<double>& gaps) const;

    TQuRef<KYxReal> GetPromotedParameter() const; // whose value it writes; empty: it measures itself

    TQuValue<uint32_t> m_flags{this, 0, "flags"};
    TQuValue<uint32_t> m_display{this, LeadingZero | TrailingZero | UpperSignPlus, "display"};
    TQuValue<bool> m_isAngular{this, false, "isAngular"};
    TQuValue<double> m_modelValue{this, 0, "modelValue"};
    TQuValue<double> m_overrideValue{this, 0, "overrideValue"};
    TQuValue<int> m_method{this, 0, "method"};
    TQuValue<double> m_upper{this, 0, "upper"};
    TQuValue<double> m_lower{this, 0, "lower"};
    TQuValue<std::wstring> m_firstSymbol{this, {}, "firstSymbol"};
    TQuValue<std::wstring> m_secondSymbol{this, {}, "secondSymbol"};
    TQuValue<int> m_precision{this, 3, "precision"};
    TQuValue<int> m_tolPrecision{this, 3, "tolPrecision"};
    TQuValue<int> m_altPrecision{this, 3, "altPrecision"};
    TQuValue<int> m_altTolPrecision{this, 3, "altTolPrecision"};
    TQuValue<EBoxKind> m_boxKind{this, Normal, "boxKind"};
    TQuValue<int> m_inspectionShape{this, RoundEnds, "inspectionShape"};
    TQuValue<std::wstring> m_label{this, {}, "label"};
    TQuValue<std::wstring> m_rate{this, {}, "rate"};
    TQuValue<KYxFormattedText> m_text{this, {.value = L"\\Q"}, "text"};
    TQuValue<KYxTextLook> m_look{this, {}, "look"};
    TQuValue<TQuRef<KYxNode>> m_promoted{this, {}, "promoted"};
};

// --- What dimensions measure beside distances

class ZEx3daAngDimState : public ZExFormattedDimBoxState
{
    TQU_META(ZEx3daAngDimState)

public:
    ZEx3daAngDimState();

    ZEx3daType GetAnnotationType() const override { return ZEx3daType::AngularDimension; }
    std::optional<KYxFeatureDimInfo::EKind> GetDimensionKind() const override { return KYxFeatureDimInfo::Angle; }
};

class ZEx3daDiaDimState : public ZExFormattedDimBoxState
{
    TQU_META(ZEx3daDiaDimState)

public:
    ZEx3daDiaDimState();

    ZEx3daType GetAnnotationType() const override { return ZEx3daType::DiameterDimension; }
    std::optional<KYxFeatureDimInfo::EKind> GetDimensionKind() const override { return KYxFeatureDimInfo::Diameter; }
};

class ZEx3daRadDimState : public ZExFormattedDimBoxState
{
    TQU_META(ZEx3daRadDimState)

public:
    ZEx3daRadDimState();

    ZEx3daType GetAnnotationType() const override { return ZEx3daType::RadiusDimension; }
    std::optional<KYxFeatureDimInfo::EKind> GetDimensionKind() const override { return KYxFeatureDimInfo::Radius; }
};

class ZExDimBoxStateUtil
{
public:
    // Whether the text says that there is no class of a fit.
    static bool IsNATolDesignationString(std::wstring_view text) { return text.empty() || text == L"N/A"; }
};
