#include "JAx/Message.h"

#include "JAx/Result.h"
#include "JAx/String.h"
#include "Windows/System/Resource.h"

namespace {

struct Library
{
    uint16_t id;
    HMODULE module;
};

std::vector<Library>& Libraries()
{
    static std::vector<Library> libraries;
    return libraries;
}

std::wstring_view FindIn(HMODULE module, uint32_t id)
{
    const std::wstring_view message = FindMessage(module, id);
    return message.empty() ? FindResourceString(module, id) : message;
}

std::wstring TextOf(const JAxStringResource& message)
{
    if (message.IsEmpty())
        return {};
    std::wstring_view text = FindIn(message.module, message.id);
    for (size_t i = 0; i < Libraries().size() && text.empty(); ++i)
        text = FindIn(Libraries()[i].module, message.id);
    if (text.empty())
        text = FindIn(GetPlatformResources(), message.id);
    return text.empty() ? JAx::FormatString16(L"Message 0x%08X", message.id) : std::wstring(text);
}

std::vector<FormatArgument> ArgumentsOf(std::span<const std::wstring> inserts)
{
    return {inserts.begin(), inserts.end()};
}

} // namespace

void JAx::RegisterLibrary(HMODULE module, uint16_t libraryId)
{
    std::erase_if(Libraries(), [&](const Library& each) { return each.id == libraryId; });
    Libraries().push_back({libraryId, module});
}

HMODULE JAx::GetFacilityHInst(uint32_t facility)
{
    constexpr uint32_t kDrawingStandards = 44; // the only one of which the platform has pictures
    if (facility == kDrawingStandards)
        return GetPlatformResources();
    constexpr uint16_t kUserInterface = 14; // one library holds those of all others
    const auto found = std::ranges::find(Libraries(), kUserInterface, &Library::id);
    return found == Libraries().end() ? nullptr : found->module;
}

std::wstring JAx::FormatMessage(const JAxStringResource& message, std::span<const FormatArgument> inserts)
{
    return FormatText(TextOf(message), inserts);
}

std::wstring JAx::LoadNamedMessage(std::wstring_view name, std::span<const std::wstring> inserts)
{
    const std::string key = MakeNarrowString(name);
    std::wstring_view text;
    for (size_t i = 0; i < Libraries().size() && text.empty(); ++i)
        text = FindMessage(Libraries()[i].module, key);
    if (text.empty())
        text = FindMessage(GetPlatformResources(), key);
    return text.empty() ? std::wstring(name) : FormatText(text, ArgumentsOf(inserts));
}

std::wstring JAxUtil::LoadJAxMessage(const JAxStringResource& message)
{
    return TextOf(message);
}

std::wstring JAxResult::GetString() const
{
    return GetStringFromId(m_id, m_inserts);
}

std::wstring JAxResult::GetStringFromId(uint32_t id, const std::vector<std::wstring>& inserts)
{
    return JAx::FormatMessage(id, ArgumentsOf(inserts));
}
