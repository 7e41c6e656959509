// Messages and questions that are known by a key, such as "qi_BOM_READONLY_WARNING".
#pragma once

#include <string_view>

class CWnd;

class ZOxPrompter
{
public:
    // Shows the text of the key with its inserts and answers the id of the pressed button. The text tells the buttons
    // by its beginning: "[YESNO]", "[YESNOCANCEL]" or "[OKCANCEL]"; without one of them there is only OK.
    static int PromptEx(std::wstring_view key, CWnd* parent = nullptr, std::wstring_view first = {},
                        std::wstring_view second = {}, std::wstring_view third = {});
};
