// The clipboard: one content in several formats at once.
#pragma once

#include "Windows/Types.h"

#include <cstddef>
#include <functional>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

enum : UINT
{
    CF_TEXT = 1, // 8-bit characters with a final zero
    CF_BITMAP = 2,
    CF_DIB = 8,
    CF_UNICODETEXT = 13, // 16-bit characters with a final zero
    CF_HDROP = 15,
};
UINT RegisterClipboardFormat(std::wstring_view name); // from 0xC000 on; the same number for the same name
std::wstring GetClipboardFormatName(UINT format);     // as it was registered first; empty for the formats above

BOOL OpenClipboard(HWND owner); // false while another window has it open
BOOL CloseClipboard();
BOOL EmptyClipboard();

// Only while it is open. Setting one format leaves the others.
BOOL SetClipboardData(UINT format, std::vector<std::byte> data);
std::optional<std::vector<std::byte>> GetClipboardData(UINT format);

BOOL IsClipboardFormatAvailable(UINT format); // text counts in both formats, whichever was set
std::vector<UINT> GetClipboardFormats();
DWORD GetClipboardSequenceNumber(); // grows with every change

// Its function is called after every change while it exists, even when the function ends it.
class ClipboardListener
{
public:
    explicit ClipboardListener(std::function<void()> function);
    ClipboardListener(const ClipboardListener&) = delete;
    ClipboardListener& operator=(const ClipboardListener&) = delete;
    ~ClipboardListener();

private:
    friend void TellClipboardListeners();

    std::function<void()> m_function;
};

// Open, empty, write and close in one step; an empty text when there is none.
BOOL SetClipboardText(std::wstring_view text);
std::wstring GetClipboardText();

// Blocks of memory as data objects pass them on.
using HGLOBAL = struct GlobalBlock*;
enum : UINT
{
    GMEM_MOVEABLE = 0x2,
    GMEM_ZEROINIT = 0x40,
};
HGLOBAL GlobalAlloc(UINT flags, size_t size);
void* GlobalLock(HGLOBAL block);
BOOL GlobalUnlock(HGLOBAL block);
size_t GlobalSize(HGLOBAL block);
HGLOBAL GlobalFree(HGLOBAL block); // null when it was freed
