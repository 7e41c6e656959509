/*
 * Keeps one clipboard for the process: a map from format numbers to bytes, a count of changes and
 * a flag that says whether it is open. OpenClipboard raises the flag, and until then emptying,
 * setting and reading data are refused. Emptying and setting first change the map, then the count,
 * and then tell the listeners, while the clipboard is still open. SetClipboardText and
 * GetClipboardText go through that whole sequence for callers that want only text. The blocks of
 * memory at the end share nothing with the clipboard.
 */
#include "Windows/System/Clipboard.h"

#include "Windows/Message.h"
#include "Windows/Text/Format.h"

#include <algorithm>
#include <cstring>
#include <map>

namespace {

struct Clipboard
{
    std::map<UINT, std::vector<std::byte>> formats;
    std::map<UINT, std::wstring> names; // of the registered ones
    DWORD changes = 0;
    bool isOpen = false;
    std::vector<ClipboardListener*> listeners;
};

// Made on first use, so that a static listener in another file can register whatever the order of
// initialisation, and is destroyed before the list from which it removes itself.
Clipboard& TheClipboard()
{
    static Clipboard clipboard;
    return clipboard;
}

template <class Character> std::vector<std::byte> ToBytes(const std::basic_string<Character>& text)
{
    const auto* first = reinterpret_cast<const std::byte*>(text.c_str());
    // The zero behind the text is copied too: two 16-bit characters become (2 + 1) * 2 = 6 bytes.
    return {first, first + (text.size() + 1) * sizeof(Character)};
}

// Up to the first zero, or all there is.
template <class Character> std::basic_string<Character> FromBytes(const std::vector<std::byte>& data)
{
    // The division drops an incomplete character at the end: 5 bytes give two 16-bit characters.
    std::basic_string<Character> text(data.size() / sizeof(Character), Character());
    std::memcpy(text.data(), data.data(), text.size() * sizeof(Character));
    // Without a zero, find answers npos, the largest number, and min keeps the whole text.
    text.resize(std::min(text.find(Character()), text.size()));
    return text;
}

} // namespace

void TellClipboardListeners()
{
    const std::vector<ClipboardListener*>& listeners = TheClipboard().listeners;
    // Runs over a copy, since a function may add or remove listeners; the count in the live list
    // skips those removed meanwhile. Each function is copied before its call, so that it outlives
    // a listener that it destroys.
    for (ClipboardListener* listener : std::vector(listeners))
        if (std::ranges::count(listeners, listener))
            std::function(listener->m_function)();
}

ClipboardListener::ClipboardListener(std::function<void()> function) : m_function(std::move(function))
{
    TheClipboard().listeners.push_back(this);
}

ClipboardListener::~ClipboardListener()
{
    std::erase(TheClipboard().listeners, this);
}

UINT RegisterClipboardFormat(std::wstring_view name)
{
    const UINT format = RegisterWindowMessage(name); // both number the same names
    TheClipboard().names.try_emplace(format, name);
    return format;
}

std::wstring GetClipboardFormatName(UINT format)
{
    const auto found = TheClipboard().names.find(format);
    return found == TheClipboard().names.end() ? std::wstring() : found->second;
}

BOOL OpenClipboard(HWND)
{
    // The flag is raised either way, but only the call that found it lowered succeeds. Opening
    // doesn't nest.
    return !std::exchange(TheClipboard().isOpen, true);
}

BOOL CloseClipboard()
{
    return std::exchange(TheClipboard().isOpen, false);
}

BOOL EmptyClipboard()
{
    Clipboard& clipboard = TheClipboard();
    if (!clipboard.isOpen)
        return FALSE;
    clipboard.formats.clear();
    // Counted before the listeners hear of it, so that they read the new number.
    ++clipboard.changes;
    TellClipboardListeners();
    return TRUE;
}

BOOL SetClipboardData(UINT format, std::vector<std::byte> data)
{
    Clipboard& clipboard = TheClipboard();
    if (!clipboard.isOpen)
        return FALSE;
    clipboard.formats[format] = std::move(data);
    ++clipboard.changes;
    TellClipboardListeners();
    return TRUE;
}

std::optional<std::vector<std::byte>> GetClipboardData(UINT format)
{
    const Clipboard& clipboard = TheClipboard();
    if (!clipboard.isOpen)
        return std::nullopt;
    if (const auto found = clipboard.formats.find(format); found != clipboard.formats.end())
        return found->second;
    // One kind of text stands for the other.
    const auto narrow = clipboard.formats.find(CF_TEXT), wide = clipboard.formats.find(CF_UNICODETEXT);
    // Reached only when the wanted format itself wasn't set. Narrow text is taken as UTF-8.
    if (format == CF_UNICODETEXT && narrow != clipboard.formats.end())
        return ToBytes(ToUtf16(FromUtf8(FromBytes<char>(narrow->second))));
    if (format == CF_TEXT && wide != clipboard.formats.end())
        return ToBytes(ToUtf8(FromUtf16(FromBytes<char16_t>(wide->second))));
    return std::nullopt;
}

BOOL IsClipboardFormatAvailable(UINT format)
{
    const auto& formats = TheClipboard().formats;
    // Must agree with the conversions in GetClipboardData.
    if (format == CF_TEXT || format == CF_UNICODETEXT)
        return formats.contains(CF_TEXT) || formats.contains(CF_UNICODETEXT);
    return formats.contains(format);
}

std::vector<UINT> GetClipboardFormats()
{
    std::vector<UINT> numbers;
    // In ascending order of the numbers; a text format that would only be converted isn't among
    // them.
    for (const auto& [format, data] : TheClipboard().formats)
        numbers.push_back(format);
    return numbers;
}

DWORD GetClipboardSequenceNumber()
{
    return TheClipboard().changes;
}

BOOL SetClipboardText(std::wstring_view text)
{
    if (!OpenClipboard(nullptr))
        return FALSE;
    EmptyClipboard();
    SetClipboardData(CF_UNICODETEXT, ToBytes(ToUtf16(text)));
    return CloseClipboard();
}

std::wstring GetClipboardText()
{
    if (!OpenClipboard(nullptr))
        return {};
    // This is a copy, so it can still be read after closing.
    const auto data = GetClipboardData(CF_UNICODETEXT);
    CloseClipboard();
    return data ? FromUtf16(FromBytes<char16_t>(*data)) : std::wstring();
}

// --- Blocks of memory ----------------------------------------------------------------------------------------------

struct GlobalBlock
{
    std::vector<std::byte> data;
};

HGLOBAL GlobalAlloc(UINT, size_t size)
{
    // The vector fills its bytes with zeros, whatever the flags say.
    return new GlobalBlock{std::vector<std::byte>(size)};
}

void* GlobalLock(HGLOBAL block)
{
    // The vector never changes its size, so the address holds until GlobalFree.
    return block ? block->data.data() : nullptr;
}

BOOL GlobalUnlock(HGLOBAL block)
{
    return block != nullptr;
}

size_t GlobalSize(HGLOBAL block)
{
    return block ? block->data.size() : 0;
}

HGLOBAL GlobalFree(HGLOBAL block)
{
    delete block;
    return nullptr;
}
