// The text of a transcript line: the number of a document, the name of a request, named values, and an end mark:
//     1 "Offset Plane" Distance="10 mm" Face=1:23 ;
// Words are quoted unless they are plain, and characters that could break a line are written as numbers.
#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace transcript {

void AppendWord(std::wstring& line, std::wstring_view word);
void AppendArgument(std::wstring& line, std::wstring_view name, std::wstring_view value);
void Complete(std::wstring& line);
bool IsComplete(std::wstring_view line); // false for one that a crash has cut off

struct LineHead
{
    int document = 0;
    std::wstring name;
};
std::optional<LineHead> ReadHead(std::wstring_view line);
std::optional<std::wstring> FindArgument(std::wstring_view line, std::wstring_view name);

std::wstring JoinList(const std::vector<std::wstring>& values);
bool SplitList(std::wstring_view text, std::vector<std::wstring>& values);

// Numbers read back exactly as they were.
std::wstring FormatNumber(int32_t value);
std::wstring FormatNumber(uint32_t value);
std::wstring FormatNumber(float value);
std::wstring FormatNumber(double value);
bool ParseNumber(std::wstring_view text, int32_t& value); // the whole text; the value stays when it is no number
bool ParseNumber(std::wstring_view text, uint32_t& value);
bool ParseNumber(std::wstring_view text, double& value);

} // namespace transcript
