// A parameter as its row shows it, and as the text command lists it: texts in the document's units, and what is wrong.
#pragma once

#include "MFC/String.h"
#include "WyKernel/Real.h"

#include <map>

struct EqnElementCtx
{
    CString name;
    CString equation; // "Width / 2"; the value itself where there is no expression
    CString unit;     // of a text or a true/false value the name of that kind
    CString consumers;
    std::wstring comment;
    std::wstring appearance; // of the finish whose text this is; empty: it is none

    // Of a number, in its unit. Another kind of parameter has none.
    TQuRef<KYxReal> real;
    double displayedNominalValue = 0;
    double displayedValue = 0;   // with which the model is built
    bool isEquationValid = true; // it comes to a value that fits the parameter's unit
};

// For parameters of some features the text tells who uses them, whatever depends on them; by the parameters' node ids.
using ParamConsumerOverrides = std::map<uint32_t, std::wstring>;

EqnElementCtx BuildEqnElementCtx(const TQuRef<KYxScalar>& parameter, const ParamConsumerOverrides& overrides = {});

// Whether the text comes to a value that fits the parameter's unit.
bool IsValidEquationFor(const TQuRef<KYxReal>& parameter, const std::wstring& equation);
