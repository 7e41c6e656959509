/*
 * Packs browser paths into a block of 64-bit numbers and finds the entries again from it. Write
 * stores serial numbers, and Read walks down from the given root, matching one child at each
 * level. One path that can't be followed voids the whole result, so a drag isn't carried out in
 * part.
 */
#include "QvSrv/Browser/FolderClipboardFormat.h"

#include "MFC/OleDataObject.h"

#include <cstring>
#include <random>

namespace {
// First the mark of the process. Then for each path how many entries it has, and their serial numbers.
using Numbers = std::vector<uint64_t>;

uint64_t GetProcessMark()
{
    // Drawn once and kept for the run, since serial numbers from another process could match
    // unrelated entries here.
    static const uint64_t mark = uint64_t(std::random_device()()) << 32 | std::random_device()();
    return mark;
}

TQuRef<QExEntry> FindChild(const TQuRef<QExEntry>& parent, uint64_t serial)
{
    for (const TQuRef<QExEntry>& child : parent->GetChildren())
        if (child && child.GetSerial() == serial)
            return child;
    return {};
}
} // namespace

UINT FolderClipboardFormat::GetFormat()
{
    static const UINT format = RegisterClipboardFormat(L"Zedadaro Folder");
    return format;
}

HGLOBAL FolderClipboardFormat::Write(const std::vector<QExAbsPath>& paths)
{
    // Paths 7, 9 and 7, 9, 12 become: mark, 2, 7, 9, 3, 7, 9, 12.
    Numbers numbers{GetProcessMark()};
    for (const QExAbsPath& path : paths) {
        numbers.push_back(path.GetEntries().size());
        for (const TQuRef<QExEntry>& entry : path.GetEntries())
            numbers.push_back(entry.GetSerial());
    }
    const size_t size = numbers.size() * sizeof(uint64_t);
    const HGLOBAL block = GlobalAlloc(GMEM_MOVEABLE | GMEM_ZEROINIT, size);
    if (block) {
        std::memcpy(GlobalLock(block), numbers.data(), size);
        GlobalUnlock(block);
    }
    return block;
}

std::vector<QExAbsPath> FolderClipboardFormat::Read(const COleDataObject& data, const TQuRef<QExEntry>& root)
{
    const HGLOBAL block = data.GetGlobalData(GetFormat());
    if (!block)
        return {};
    Numbers numbers(GlobalSize(block) / sizeof(uint64_t));
    std::memcpy(numbers.data(), GlobalLock(block), numbers.size() * sizeof(uint64_t));
    GlobalUnlock(block);
    GlobalFree(block);
    if (numbers.empty() || numbers[0] != GetProcessMark() || !root)
        return {};

    std::vector<QExAbsPath> paths;
    for (size_t next = 1; next < numbers.size();) {
        const size_t count = numbers[next++];
        // The count is compared with what is left before the root's number is read, so a wrong
        // count can't lead past the end. Subtracting, rather than adding the count to the
        // position, avoids overflow.
        if (count == 0 || count > numbers.size() - next || numbers[next] != root.GetSerial())
            return {};
        QExAbsPath path({root});
        // Starts at 1 because the root has been matched already.
        for (size_t i = 1; i < count; ++i) {
            const TQuRef<QExEntry> child = FindChild(path.Entry(), numbers[next + i]);
            if (!child)
                return {};
            path.Push(child);
        }
        next += count;
        paths.push_back(path);
    }
    return paths;
}
