// Texts that say what an object tells of itself: its name, and for the clipboard everything.
#pragma once

#include "Windows/Drawing/Gdi.h"
#include "tqu/DumpRef.h"

#include <functional>
#include <optional>

struct QVxDumpTextFormat
{
    COLORREF color = 0;
    bool isBold = false;
};

// The name, without the codes of its format. The format is empty when there are none.
std::wstring JoinDumpNames(const std::vector<std::wstring>& names, std::optional<QVxDumpTextFormat>* format = nullptr);
std::wstring GetDumpName(const TQuDumpRef& object, std::optional<QVxDumpTextFormat>* format = nullptr); // or "[NULL]"

// Name, attributes and neighbours as plain text, with the children when they are asked for.
void DumpObjectText(const TQuDumpRef& object, std::wstring& text, bool withChildren, int indent = 0);

// A line for a rich edit: the codes in it become colours, bold text and tables. Columns are as wide as their texts.
std::wstring ConvertDumpToRtf(std::wstring_view line, const std::function<int(const std::wstring&)>& getTextWidth);
