/*
 * Adds int positions and lengths to a std::wstring. Starts and counts outside the text are mostly
 * clamped where std::wstring would throw, and a search that fails gives -1 through IndexOf. The
 * methods that take parts return new strings, the changing ones work in place. Comparing without
 * case goes through lowered copies, while collating leaves the order to CompareText.
 */
#include "MFC/String.h"

#include "MFC/ExtensionModule.h"
#include "Windows/Controls/Control.h"
#include "Windows/System/Resource.h"

#include <cwctype>

wchar_t* CString::GetBuffer(int length)
{
    // Only grows: a smaller or negative length leaves the text as it is. Added characters are
    // zeros and count in GetLength.
    if (length > GetLength())
        resize(size_t(length));
    return data();
}

// --- Parts ---------------------------------------------------------------------------------------------------------

CString CString::Left(int count) const
{
    return substr(0, size_t(std::max(count, 0)));
}

CString CString::Right(int count) const
{
    // "abcd" with 2 starts at 4 - 2 = 2 and gives "cd"; a count above the length gives the whole
    // text.
    return substr(size() - std::min(size(), size_t(std::max(count, 0))));
}

CString CString::Mid(int first) const
{
    // substr throws when it starts past the end, so the start stops at size() and the result is
    // empty.
    return substr(std::min(size(), size_t(std::max(first, 0))));
}

CString CString::Mid(int first, int count) const
{
    return Mid(first).Left(count);
}

CString CString::Tokenize(std::wstring_view separators, int& start) const
{
    // Leading separators are skipped, so there are no empty tokens. With "a,b" and a comma, start
    // goes from 0 to 2 for "a", to 3 for "b", and then to -1. A negative start finds nothing, so
    // calling again after the end does no harm.
    const size_t first = start < 0 ? npos : find_first_not_of(separators, size_t(start));
    if (first == npos) {
        start = -1;
        return {};
    }
    // The last token has no separator after it; npos becomes the text's end.
    const size_t end = std::min(find_first_of(separators, first), size());
    start = int(std::min(end + 1, size()));
    return substr(first, end - first);
}

// --- Searching and comparing ---------------------------------------------------------------------------------------

namespace {

int IndexOf(size_t position)
{
    return position == std::wstring::npos ? -1 : int(position);
}

std::wstring Lower(std::wstring_view text)
{
    std::wstring lower(text);
    std::ranges::transform(lower, lower.begin(), [](wchar_t c) { return wchar_t(std::towlower(c)); });
    return lower;
}

} // namespace

int CString::Find(std::wstring_view text, int start) const
{
    return IndexOf(find(text, size_t(std::max(start, 0))));
}

int CString::Find(wchar_t character, int start) const
{
    return IndexOf(find(character, size_t(std::max(start, 0))));
}

int CString::ReverseFind(wchar_t character) const
{
    return IndexOf(rfind(character));
}

int CString::FindOneOf(std::wstring_view set) const
{
    return IndexOf(find_first_of(set));
}

int CString::CompareNoCase(std::wstring_view other) const
{
    return Lower(*this).compare(Lower(other));
}

// Letters are in the order of the alphabet, lower case before upper case where nothing else differs.
int CString::Collate(std::wstring_view other) const
{
    const int order = CollateNoCase(other);
    // Reached when the texts differ at most in ways that CollateNoCase ignores. 'a' has a higher
    // code than 'A', so the sign is turned to put lower case first.
    return order ? order : -compare(other);
}

int CString::CollateNoCase(std::wstring_view other) const
{
    return CompareText(*this, other);
}

// --- Changing ------------------------------------------------------------------------------------------------------

int CString::Replace(std::wstring_view old, std::wstring_view replacement)
{
    // An empty text is found at every position, so the loop would never end.
    if (old.empty())
        return 0;
    int count = 0;
    // Goes on behind the replacement, which is not searched again: "a" to "aa" in "aba" gives
    // "aabaa" and 2.
    for (size_t at = find(old); at != npos; at = find(old, at + replacement.size())) {
        replace(at, old.size(), replacement);
        ++count;
    }
    return count;
}

int CString::Replace(wchar_t old, wchar_t replacement)
{
    // Counted first, as the old characters are gone afterwards.
    const auto count = std::ranges::count(*this, old);
    std::ranges::replace(*this, old, replacement);
    return int(count);
}

int CString::Remove(wchar_t character)
{
    return int(std::erase(static_cast<std::wstring&>(*this), character));
}

int CString::Insert(int index, std::wstring_view text)
{
    // A negative index inserts at the front, one past the end appends.
    insert(std::min(size(), size_t(std::max(index, 0))), text);
    return GetLength();
}

int CString::Delete(int index, int count)
{
    // An index outside the text changes nothing; a count that is too large ends at the text's end.
    if (index >= 0 && index < GetLength() && count > 0)
        erase(size_t(index), size_t(count));
    return GetLength();
}

CString& CString::Append(std::wstring_view text)
{
    append(text);
    return *this;
}

CString& CString::MakeLower()
{
    return *this = Lower(*this);
}

CString& CString::Trim(std::wstring_view set)
{
    return TrimRight(set).TrimLeft(set);
}

CString& CString::TrimLeft(std::wstring_view set)
{
    erase(0, std::min(find_first_not_of(set), size()));
    return *this;
}

CString& CString::TrimRight(std::wstring_view set)
{
    // If all characters are in the set, npos + 1 wraps to 0 and everything is erased.
    erase(find_last_not_of(set) + 1);
    return *this;
}

// --- Resources -----------------------------------------------------------------------------------------------------

BOOL CString::LoadString(UINT id)
{
    return LoadString(AfxFindResourceHandle(id, RT_STRING), id);
}

BOOL CString::LoadString(HINSTANCE module, UINT id)
{
    // The old text is lost even when nothing is found, and an empty resource counts as a failure.
    assign(FindResourceString(module, id));
    return !empty();
}
