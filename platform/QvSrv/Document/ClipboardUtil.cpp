/*
 * Exchanges a drawing with another program through one fixed binary record on the clipboard.
 * Reading copies the block into a record of wide or narrow characters and turns its texts into
 * wide strings; writing fills a zeroed wide record. Both directions rest on the same layout.
 */
#include "QvSrv/Document/ClipboardUtil.h"

#include "MFC/OleDataObject.h"
#include "Windows/Text/Format.h"

#include <algorithm>
#include <cstring>
#include <iterator>

namespace {
// Old versions of the program write narrow characters.
template <class Character> struct Record
{
    Character temporaryFile[260];
    Character sourceDrawing[260];
    Character unused[8];
    double basePoint[3];
};
// 260 + 260 + 8 characters come first, 528 bytes when narrow and 1056 when wide. Both are
// multiples of 8, so no padding precedes the doubles.
static_assert(offsetof(Record<char>, basePoint) == 528 && offsetof(Record<char16_t>, basePoint) == 1056);

template <class Character> UINT GetFormat()
{
    return RegisterClipboardFormat(sizeof(Character) == 1 ? L"PelmoraDrawing" : L"PelmoraDrawing.Unicode");
}

std::wstring ToWide(const std::string& text)
{
    return FromUtf8(text);
}

std::wstring ToWide(const std::u16string& text)
{
    return FromUtf16(text);
}

template <class Character, size_t size> std::wstring ReadText(const Character (&text)[size])
{
    return ToWide(std::basic_string<Character>(text, std::find(text, text + size, Character()))); // may fill it all
}

template <class Character> std::optional<QVxPelmoraData> Read(const COleDataObject& object)
{
    const HGLOBAL block = object.GetGlobalData(GetFormat<Character>());
    std::optional<QVxPelmoraData> data;
    // A block may be larger than the record, but from a smaller one the copy would read past the
    // end.
    if (Record<Character> record; block && GlobalSize(block) >= sizeof(record)) {
        std::memcpy(&record, GlobalLock(block), sizeof(record));
        GlobalUnlock(block);
        data = {ReadText(record.temporaryFile),
                ReadText(record.sourceDrawing),
                {record.basePoint[0], record.basePoint[1], record.basePoint[2]}};
    }
    // The caller owns the block that GetGlobalData returns, so it is freed even when it was too
    // short.
    GlobalFree(block);
    return data;
}
} // namespace

std::optional<QVxPelmoraData> QVxClipboardUtil::GetPelmoraData(const COleDataObject& data)
{
    const std::optional<QVxPelmoraData> wide = Read<char16_t>(data);
    // The narrow format is tried only when there is no usable wide one.
    return wide ? wide : Read<char>(data);
}

bool QVxClipboardUtil::SetPelmoraData(const QVxPelmoraData& data)
{
    Record<char16_t> record{};
    const std::u16string file = ToUtf16(data.temporaryFile), source = ToUtf16(data.sourceDrawing);
    // At most 259 units fit, as the last must stay zero. Lengths are tested before the clipboard
    // is opened, so a refusal leaves nothing to close.
    if (file.size() >= std::size(record.temporaryFile) || source.size() >= std::size(record.sourceDrawing) ||
        !OpenClipboard(nullptr))
        return false;
    std::ranges::copy(file, record.temporaryFile);
    std::ranges::copy(source, record.sourceDrawing);
    std::ranges::copy(std::initializer_list<double>{data.basePoint.x, data.basePoint.y, data.basePoint.z},
                      record.basePoint);
    const auto* bytes = reinterpret_cast<const std::byte*>(&record);
    EmptyClipboard();
    const bool isSet = SetClipboardData(GetFormat<char16_t>(), {bytes, bytes + sizeof(record)});
    CloseClipboard();
    return isSet;
}
