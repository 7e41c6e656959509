// The message catalogue: every text that a person reads and that is no dialog's, by a 32-bit id or by a name.
//
// The texts are in resource libraries. Inserts stand in them as printf has them (see Windows/Text/Format.h): "%s" takes
// wide text.
#pragma once

#include "Windows/Question.h"
#include "Windows/Text/Format.h"

#include <array>
#include <cstdint>
#include <span>
#include <string>
#include <string_view>

// Names a message, or a string resource, without loading it.
struct JAxStringResource
{
    JAxStringResource() = default;
    JAxStringResource(uint32_t id) : id(id) {}
    JAxStringResource(HMODULE module, uint32_t id) : module(module), id(id) {}

    HMODULE module = nullptr; // null: whichever registered library has it
    uint32_t id = 0;

    bool IsEmpty() const { return id == 0; }
    bool operator==(const JAxStringResource&) const = default;
};
using JAxResTypeBase = JAxStringResource;

namespace JAx {

// Adds a resource library to those in which messages are found. It leaves them when it is closed.
void RegisterLibrary(HMODULE module, uint16_t libraryId);
// The library that holds the pictures of a facility, the third byte of a message id; null when none is registered.
HMODULE GetFacilityHInst(uint32_t facility);

// The text with its inserts. An id that no library knows answers a text that names it; id 0 an empty one.
std::wstring FormatMessage(const JAxStringResource& message, std::span<const FormatArgument> inserts);
template <class... Inserts> std::wstring LoadJAxMessage(const JAxStringResource& message, const Inserts&... inserts)
{
    const std::array<FormatArgument, sizeof...(Inserts)> all{FormatArgument(inserts)...};
    return FormatMessage(message, all);
}

// The text of a prompt: "qi_BOM_READONLY_WARNING".
std::wstring LoadNamedMessage(std::wstring_view name, std::span<const std::wstring> inserts = {});

// A message box that may be shown at any time; the caption is the application's unless given. Answers the button's id.
int SafeMessageBox(std::wstring_view text, std::wstring_view caption = {}, UINT type = MB_OK, HWND owner = nullptr);

} // namespace JAx

namespace JAxUtil {

std::wstring LoadJAxMessage(const JAxStringResource& message); // as it stands, without inserts
template <class... Inserts> std::wstring LoadJAxMessageN(const JAxStringResource& message, const Inserts&... inserts)
{
    return JAx::LoadJAxMessage(message, inserts...);
}

} // namespace JAxUtil
