// What is asked about parts of sheet metal.
#pragma once

#include "Windows/Guid.h"
#include "WyKernel/Real.h"

class KYxBody;
class KYxPart;
class ZUxSheetMetalRuleStyle;
class ZUxUserSettingsAttribute;

// The kinds of features that the module of sheet metal makes, each of several steps.
struct ZUxBend
{
    static constexpr JAxGUID g_guid = JAxGUID::FromName("ZUxBend");
};
struct ZUxFlangeCorner
{
    static constexpr JAxGUID g_guid = JAxGUID::FromName("ZUxFlangeCorner");
};

class ZUxUtil
{
public:
    // The parameter of a part of sheet metal that has the value of that name of its rule; empty: there is none.
    static TQuRef<KYxReal> FindRuleParameter(const KYxPart& part, const std::wstring& name);
    // Whether the parameter repeats the thickness of the sheet, and the user can't give it another value.
    static bool IsThicknessReferenceParameter(const TQuRef<KYxReal>& parameter);
    static TQuRef<ZUxUserSettingsAttribute> GetMetalBendSettings(const KYxPart& part); // empty: it isn't of sheet metal
    static TQuRef<KYxBody> GetParameterBody(const TQuRef<KYxScalar>& parameter);       // that a feature with it makes
    static TQuRef<ZUxSheetMetalRuleStyle> GetBodySheetMetalStyleOverride(const KYxBody& body);  // empty: the document's
    static TQuRef<ZUxSheetMetalRuleStyle> GetPrivateParameterStyle(const KYxScalar& parameter); // or empty
    // The same expression for the parameter, with document parameters for what it names of the rules that only the body
    // has. Those that aren't there are made.
    static std::wstring TakeRulesOfBody(const TQuRef<KYxReal>& parameter, std::wstring_view expression);
    // Whether the steps of a feature of that kind can be picked by themselves too.
    static bool HasPickableSteps(const JAxGUID& kind)
    {
        return kind == ZUxBend::g_guid || kind == ZUxFlangeCorner::g_guid;
    }
};
