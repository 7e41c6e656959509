// Parameters. A real one has an expression, a unit and a value, and follows the parameters that it names.
#pragma once

#include "WyKernel/ExprTree.h"
#include "WyKernel/Node.h"

class KYxScalar : public KYxNode
{
    TQU_META(KYxScalar)

public:
    KYxScalar();

    bool IsUserParameter() const { return m_byUser; } // otherwise it is a dimension of a feature
    bool IsRenamed() const;                           // a dimension with a name of the user's

    // The user never sees it: its feature goes without the value.
    bool IsInternalParameter() const { return m_isInternal; }
    void SetInternal(bool isInternal) { m_isInternal = isInternal; }

    // Parameters of other kinds don't exist yet.
    bool IsLinkedParameter() const { return false; }   // it comes from another file
    bool IsBrokenParameter() const { return false; }   // and that file doesn't have it any more
    bool IsDocumentParameter() const { return false; } // it belongs to a style of the document
    bool HasValueList() const { return false; }        // the user chooses among values

    // Expressions that name the parameter follow. A name that is taken, or that none can have, is refused.
    JAxResult Rename(const std::wstring& name) override;

protected:
    JAxResult CheckName(const std::wstring& name) const; // whether Rename takes it

private:
    friend class KYxFragment;

    TQuValue<bool> m_byUser{this, false, "byUser"};
    TQuValue<bool> m_isInternal{this, false, "internal"};
};

// By how much a parameter's value may be missed, and how drawings show that.
struct KYxRealToleranceInfo
{
    enum EToleranceDisplayType : int
    {
        Default = 1,
        Symmetric = 2,
        Deviation = 3,
        LimitsStacked = 4,
        LimitsLinear = 5,
        Maximum = 6,
        Minimum = 7,
        FitsStacked = 8,
        FitsLinear = 9,
        FitsLimits = 10,
        FitsTolerance = 11,
        Basic = 12,
    };
    enum EComputeType : int // which value of the range the model is built with
    {
        Nominal = 0,
        Lower = 1,
        Upper = 2,
        Median = 3,
    };

    EToleranceDisplayType type = Default;
    EComputeType setting = Nominal;
    std::wstring upper; // values of the parameter's unit
    std::wstring lower;
    std::wstring holeClass; // of the standard fits
    std::wstring shaftClass;
    int precision = -1; // decimals; −1: as in the document

    bool operator==(const KYxRealToleranceInfo&) const = default;
};

template <class Archive> void TQuFields(Archive& archive, KYxRealToleranceInfo& info)
{
    archive(info.type, info.setting, info.upper, info.lower, info.holeClass, info.shaftClass, info.precision);
}

class KYxReal : public KYxScalar
{
    TQU_META(KYxReal)

public:
    using EToleranceDisplayType = KYxRealToleranceInfo::EToleranceDisplayType;
    using EComputeType = KYxRealToleranceInfo::EComputeType;

    explicit KYxReal(const KYxUnitComplex& unit = {});

    double GetValue() const { return m_value; } // centimetres, radians
    const KYxUnitComplex& GetUnit() const { return m_unit; }
    const std::wstring& GetEquation() const { return m_equation; }

    // "name = expression" renames the parameter too. What depends on it is computed anew; features when their part is
    // updated. Refused, with nothing changed, when the text isn't a value of the parameter's unit, the parameter would
    // depend on itself, or it can't have the name.
    JAxResult SetEquation(std::wstring_view text);
    JAxResult SetValue(double value); // as a number in the parameter's unit

    const KYxRealToleranceInfo& GetTolerance() const { return m_tolerance; }
    void SetTolerance(const KYxRealToleranceInfo& tolerance) { m_tolerance = tolerance; }

    // How its dimension is written where lengths are in inches and feet.
    KYxUnit::EnglishLengthDisplay GetLengthDisplay() const { return m_lengthDisplay; }
    void SetLengthDisplay(KYxUnit::EnglishLengthDisplay display) { m_lengthDisplay = display; }

protected:
    void OnDependencyChanged() override {} // SetEquation goes through them in order

private:
    friend class KYxScalar;

    JAxResult Evaluate(std::wstring_view text, double& value, std::wstring& equation,
                       std::vector<TQuRef<KYxNode>>& named) const;
    JAxResult ChangeValue(double value, const std::vector<TQuRef<KYxNode>>& followers);

    TQuValue<KYxUnitComplex> m_unit{this, {}, "unit"};
    TQuValue<std::wstring> m_equation{this, {}, "equation"};
    TQuValue<double> m_value{this, 0, "value"};
    TQuValue<KYxRealToleranceInfo> m_tolerance{this, {}, "tolerance"};
    TQuValue<KYxUnit::EnglishLengthDisplay> m_lengthDisplay{this, KYxUnit::AsInDocument, "lengthDisplay"};
};
