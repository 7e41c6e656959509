// Messages and questions that are known by a key, such as "qi_BOM_READONLY_WARNING".
#pragma once

#include <string_view>

class CWnd;

class ZOxPrompter
{
public:
    // Shows the text of the key with the inserts in its places %1, %2 and %3. Answers the id of the pressed button. What
    // buttons there are is told by the first word of the text: "[OKCANCEL]", "[YESNO]", "[YESNOCANCEL]"; without it OK.
    static int PromptEx(std::wstring_view key, CWnd* parent = nullptr, std::wstring_view first = {},
                        std::wstring_view second = {}, std::wstring_view third = {});
};
