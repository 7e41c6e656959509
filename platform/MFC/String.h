// The class library's text: a wide string with the operations that dialogs and commands are used to.
#pragma once

#include "Windows/Text/Format.h"
#include "Windows/Types.h"

#include <functional>

class CString : public std::wstring
{
public:
    using std::wstring::wstring;
    CString() = default;
    CString(const std::wstring& text) : std::wstring(text) {}
    CString(std::wstring&& text) noexcept : std::wstring(std::move(text)) {}
    CString(std::wstring_view text) : std::wstring(text) {}
    CString(const wchar_t* text) : std::wstring(text ? text : L"") {}
    explicit CString(wchar_t character, int count = 1) : std::wstring(count, character) {}
    explicit CString(const char* text) : std::wstring(FromUtf8(text ? text : "")) {}

    const wchar_t* GetString() const { return c_str(); }
    int GetLength() const { return int(size()); }
    bool IsEmpty() const { return empty(); }
    void Empty() { clear(); }
    wchar_t GetAt(int index) const { return at(index); }
    void SetAt(int index, wchar_t character) { at(index) = character; }

    // For functions that write into a buffer of at least `length` characters; -1: up to the first zero.
    wchar_t* GetBuffer(int length = 0);

    CString Left(int count) const;
    CString Right(int count) const;
    CString Mid(int first) const;
    CString Mid(int first, int count) const;
    CString Tokenize(std::wstring_view separators, int& start) const; // start becomes -1 when there is none

    int Find(std::wstring_view text, int start = 0) const; // -1: not there
    int Find(wchar_t character, int start = 0) const;
    int ReverseFind(wchar_t character) const;
    int FindOneOf(std::wstring_view set) const;

    int Compare(std::wstring_view other) const { return compare(other); }
    int CompareNoCase(std::wstring_view other) const;
    int Collate(std::wstring_view other) const; // as a person would sort them
    int CollateNoCase(std::wstring_view other) const;

    int Replace(std::wstring_view old, std::wstring_view replacement); // how many were replaced
    int Replace(wchar_t old, wchar_t replacement);
    int Remove(wchar_t character);
    int Insert(int index, std::wstring_view text); // the new length
    int Delete(int index, int count = 1);
    CString& Append(std::wstring_view text);
    CString& MakeLower();
    CString& Trim(std::wstring_view set = L" \t\r\n\v\f");
    CString& TrimLeft(std::wstring_view set = L" \t\r\n\v\f");
    CString& TrimRight(std::wstring_view set = L" \t\r\n\v\f");

    // See Windows/Text/Format.h. The form with an id takes the format from the string resources.
    template <class... Arguments> void Format(const wchar_t* format, const Arguments&... arguments)
    {
        assign(FormatText(format, {FormatArgument(arguments)...}));
    }
    template <class... Arguments> void Format(UINT formatId, const Arguments&... arguments)
    {
        CString format;
        format.LoadString(formatId);
        assign(FormatText(format, {FormatArgument(arguments)...}));
    }
    template <class... Arguments> void AppendFormat(const wchar_t* format, const Arguments&... arguments)
    {
        append(FormatText(format, {FormatArgument(arguments)...}));
    }

    BOOL LoadString(UINT id); // from the module that has it; false, and empty, when none does
    BOOL LoadString(HINSTANCE module, UINT id);
};

template <> struct std::hash<CString> : std::hash<std::wstring>
{
};
