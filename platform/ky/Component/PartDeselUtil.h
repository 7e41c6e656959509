// What the columns of a family's table are about, told by their labels, and the words in its cells.
#pragma once

#include "ky/Component/Component.h"

class KYxPartDeselUtil
{
public:
    enum EWord : int // of LIxManager
    {
        Suppressed = 1001,
        Unsuppressed = 1002,
        Included = 1003,
        Excluded = 1004,
        Grounded = 1212,
        Ungrounded = 1213,
        Adaptive = 1214,
        NonAdaptive = 1216,
        Flexible = 1217,
        StructureOverride = 1218,
        StructureDefault = 1219,
    };
    static bool IsWord(const std::wstring& text, EWord word); // also in other languages, and short forms

    // --- Words, in the language of the user
    static std::wstring GetSuppressStr();
    static std::wstring GetUnSuppressStr();
    static std::wstring GetIncludeStr();
    static std::wstring GetExcludeStr();
    static std::wstring GetUngroundedStr();
    static std::wstring GetNonAdaptiveStr();
    static std::wstring GetBomOverrideDefaultStr();
    static bool IsSuppress(const std::wstring& text) { return IsWord(text, Suppressed); }
    static bool IsUnSuppress(const std::wstring& text) { return IsWord(text, Unsuppressed); }
    static bool IsInclude(const std::wstring& text) { return IsWord(text, Included); }
    static bool IsExclude(const std::wstring& text) { return IsWord(text, Excluded); }

    // --- Columns. Empty, or false, when the label means something else.
    static TQuRef<KYxScalar> IsParameter(const TQuRef<KYxFragment>& fragment, const std::wstring& label);
    static TQuRef<KYxFeature> IsWorkFeature(const TQuRef<KYxFragment>& fragment, const std::wstring& label);
    // A step of the history that makes or changes bodies, or a sketch.
    static TQuRef<KYxNode> GetNodeWithBrowserLabel(const TQuRef<KYxFragment>& fragment, const std::wstring& label);
    // It chooses a row of the table that a placed feature template has, such as "screw1:Size".
    static bool IsTooformTableReplace(const TQuRef<KYxFragment>& fragment, const std::wstring& label);
    // It chooses the rule by which a part of sheet metal is made, or the one by which it unfolds. No column chooses
    // flat patterns, other representations or finishes.
    static bool IsSheetMetalRule(const std::wstring& label) { return label == L"Sheet Metal Rule"; }
    static bool IsSheetMetalUnfold(const std::wstring& label) { return label == L"Unfold Rule"; }

    // --- Values of parameters, as cells hold them
    static std::wstring GetParameterText(const KYxScalar& parameter);
    static JAxResult SetParameterText(KYxScalar& parameter, const std::wstring& text);
    // Several at once, which may name each other, in any order.
    using ParameterTexts = std::vector<std::pair<TQuRef<KYxScalar>, std::wstring>>;
    static JAxResult SetParameters(ParameterTexts texts);
    static JAxResult ChangeParameters(ParameterTexts texts); // the same for the user, who may not change all of them
    static bool IsValue(const KYxScalar& parameter, const std::wstring& text); // that it can have
    // What the text comes to as a value of the parameter; false when it is none.
    static bool GetNumber(const KYxReal& parameter, const std::wstring& text, double& value);
    // Whether both come to the same value of the parameter: 4 cm is 40 mm.
    static bool IsSameValue(const KYxScalar& parameter, const std::wstring& text, const std::wstring& other);
};
