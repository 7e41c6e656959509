// What a text of a model shows beside its letters: values of parameters, properties and links.
#pragma once

#include "Windows/Guid.h"
#include "WyKernel/Real.h"
#include "tqu/PassiveOccPath.h"

#include <string>

// A parameter's value: a number without its unit, a text, or whether it is true.
struct KYxEmbeddedParameter
{
    TQuRef<KYxScalar> scalar; // empty when it was deleted
    std::wstring name;        // under which it was inserted
    int precision = 2;        // decimals
    bool decimalComma = false;
    bool leadingZeros = true;
    bool trailingZeros = true;

    // Of a component's parameter. Objects of other documents aren't kept, so there is no scalar.
    YAZxPassiveOccPath path{}; // to the component; empty: it is one of the text's own document
    uint32_t nodeId = 0;       // there
    std::wstring value{};      // that it last had

    // Of a number. It stays when the parameter gets another one, as letters beside it may name it. Empty: that is it.
    KYxUnitComplex unit{};

    std::vector<JAxGUID> births{}; // of a component's parameter, see KYxOccurrenceNode

    std::wstring GetName() const { return scalar ? scalar->GetName() : name; }
    std::wstring GetValueText() const; // the error token when there is no value

    // What stands for a parameter that has no value: its name in angle brackets.
    std::wstring GenerateErrorToken() const { return L"<" + GetName() + L">"; }
    static std::wstring ExtractParamNameFromErrorToken(std::wstring_view token);

    bool operator==(const KYxEmbeddedParameter&) const = default;
};

template <class Archive> void TQuFields(Archive& archive, KYxEmbeddedParameter& parameter)
{
    archive(parameter.scalar, parameter.name, parameter.precision, parameter.decimalComma, parameter.leadingZeros,
            parameter.trailingZeros, parameter.path, parameter.nodeId, parameter.value, parameter.unit,
            parameter.births);
}

// A property of a document, or a text that the user is to give.
struct QVxTextParameter
{
    enum EKind : int
    {
        ValueText = 7,         // the text of the string itself
        PhysicalProperty = 10, // numbers: their text says the precision
        SheetMetalProperty = 11,
    };

    int kind = 0;
    std::wstring name;
    int index = 0;      // of the property
    std::wstring text;  // "Title"; "Mass\P2;" has two decimals
    std::wstring value; // that the text last had; empty when it is not known

    YAZxPassiveOccPath path;     // to the component that has the property; empty: the text's own
    std::vector<JAxGUID> births; // of the way there, see KYxOccurrenceNode

    // A column of a parts list, for the kind that shows one.
    uint64_t partsList = 0;
    std::wstring row, columnSet, columnName, columnKey;

    int GetPrecision() const;          // −1: none is given
    std::wstring GetPlainText() const; // without the precision
    std::wstring GetLocalizedPlaceholderStr() const { return L"<" + GetPlainText() + L">"; }
    std::wstring GetShownText() const { return value.empty() ? GetLocalizedPlaceholderStr() : value; }

    bool operator==(const QVxTextParameter&) const = default;
};

template <class Archive> void TQuFields(Archive& archive, QVxTextParameter& parameter)
{
    archive(parameter.kind, parameter.name, parameter.index, parameter.text, parameter.value, parameter.partsList,
            parameter.row, parameter.columnSet, parameter.columnName, parameter.columnKey, parameter.path,
            parameter.births);
}

struct KYxHyperlinkParameter
{
    std::wstring first;  // the text that is seen
    std::wstring second; // the address

    bool operator==(const KYxHyperlinkParameter&) const = default;
};

template <class Archive> void TQuFields(Archive& archive, KYxHyperlinkParameter& parameter)
{
    archive(parameter.first, parameter.second);
}
