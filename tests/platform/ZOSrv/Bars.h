// A small model with the request that changes it: bars, each maybe joined to another.
#pragma once

#include "ZOSrv/ChangeRequest.h"
#include "tqu/IDed.h"
#include "tqu/Value.h"

#include <functional>

class Bar : public TQuIDed
{
    TQU_META(Bar)

public:
    TQuValue<double> length{this, 0.0, "length"};
    TQuValue<std::wstring> name{this, L"", "name"};
    TQuValue<TQuRef<Bar>> joined{this, nullptr, "joined"};
};

// Changes a bar, or adds one.
class BarReq : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(BarReq)

public:
    explicit BarReq(std::wstring name = {}, double length = 1, TQuRef<Bar> joined = {});

    std::wstring GetRequestIdentityString() const override { return L"Bar " + name; }
    JAxResult ValidateInputs(ZOxSceneDoc* document) override; // a length is positive
    JAxResult _Execute(ZOxSceneDoc* document) override;       // no bar is longer than 100, which it notices late

    TQuRef<Bar> changed; // empty: a new one
    std::wstring name;
    double length;
    TQuRef<Bar> joined;

    TQuRef<Bar> bar;                   // what came out
    std::function<JAxResult()> andNow; // happens inside the request

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;
};

// "a 1, b 2 -> a": all bars of the document with their lengths and what they are joined to.
std::string Describe(ZOxSceneDoc* document);
std::string DescribeUndoSteps(ZOxSceneDoc* document);
