// Parameters that are no numbers: texts, and what is true or false.
#pragma once

#include "WyKernel/Scalar.h"

class KYxSimpleString : public KYxScalar
{
    TQU_META(KYxSimpleString)

public:
    KYxSimpleString();

    // Code that holds only a KYxScalar learns from this number that the value is text, since
    // KYxScalar itself answers RealScalar.
    EScalarType GetScalarType() const override { return TextScalar; }

    const std::wstring& GetValue() const { return m_value; }
    void SetValue(const std::wstring& value);

private:
    TQuValue<std::wstring> m_value{this, {}, "value"};
};

class KYxBool : public KYxScalar
{
    TQU_META(KYxBool)

public:
    KYxBool();

    EScalarType GetScalarType() const override { return BooleanScalar; }

    bool GetValue() const { return m_value; }
    void SetValue(bool value);

private:
    // True is the initial value given here, whereas the text of a KYxSimpleString begins empty.
    TQuValue<bool> m_value{this, true, "value"};
};
