// The layout of a resource library, told once for the resource compiler, which writes it, and for the reader.
//
// The file is a sequence of 32-bit words in the machine's order: the signature, the number of resources, for each of
// them its type, id, first word and number of words (sorted by type and id), then their contents. Each character of a
// text is a word, so that texts are handed out in place.
#pragma once

#include "Windows/System/Resource.h"

namespace resource_format {

constexpr uint32_t kSignature = 0x31525651; // "QVR1"
constexpr size_t kHeaderWords = 2;
constexpr size_t kEntryWords = 4;

constexpr UINT RT_NAMED_NUMBER = 101; // of a command, dialog or control

constexpr UINT NameId(std::string_view name)
{
    UINT id = 0x811c9dc5u;
    for (const char c : name)
        id = (id ^ static_cast<unsigned char>(c)) * 0x01000193u;
    return id;
}

// `words` is a writer or a reader: it takes whole numbers, texts and vectors of these records.
template <class Words> void Transfer(Words& words, DialogControl& control)
{
    words(control.className, control.text, control.id, control.style, control.exStyle, control.x, control.y, control.cx,
          control.cy);
}

template <class Words> void Transfer(Words& words, DialogTemplate& dialog)
{
    words(dialog.caption, dialog.fontName, dialog.fontSize, dialog.style, dialog.exStyle, dialog.menu, dialog.x,
          dialog.y, dialog.cx, dialog.cy, dialog.controls);
}

template <class Words> void Transfer(Words& words, MenuTemplateItem& item)
{
    words(item.text, item.id, item.flags, item.items);
}

template <class Words> void Transfer(Words& words, AcceleratorEntry& entry)
{
    words(entry.flags, entry.key, entry.command);
}

template <class Words> void Transfer(Words& words, ResourceImage& image)
{
    words(image.image.width, image.image.height, image.image.pixels, image.hotSpot.x, image.hotSpot.y);
}

} // namespace resource_format
