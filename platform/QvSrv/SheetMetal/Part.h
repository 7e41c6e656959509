// Parts of sheet metal: they go by the active one of their sheet-metal rules.
#pragma once

#include "JAx/Result.h"

#include <string>
#include <vector>

class ZOxSceneDoc;

struct ZUxSheetMetalPart
{
    static constexpr wchar_t kDefaultStyle[] = L"Default"; // the rule and the unfold rule of new ones

    // The names of the rules that the part can go by, and of the one by which it goes now. Whoever chooses another one
    // does it in a transaction; the part takes over its values, material and unfold rule.
    enum ERule
    {
        SheetMetalRule,
        UnfoldRule
    };
    static std::vector<std::wstring> GetRules(const ZOxSceneDoc& part, ERule kind);
    static std::wstring GetActiveRule(const ZOxSceneDoc& part, ERule kind);
    static JAxResult ActivateRule(ZOxSceneDoc& part, ERule kind, const std::wstring& name);

    static void Make(ZOxSceneDoc& part); // of a new part, without an undo step
    static bool IsOne(const ZOxSceneDoc& document);
    static bool IsFileOfOne(const std::wstring& file); // without opening it
};
