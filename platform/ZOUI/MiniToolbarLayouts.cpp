/*
 * Turns the name of a command into the items of its mini-toolbar, copied from constant tables. A
 * caller gets fresh items of its own on each call, so changing them leaves the tables as they are.
 */
#include "ZOUI/MiniToolbarLayouts.h"

#include <algorithm>

namespace {

using MTB = ZOxMiniToolbar;

struct ItemDefinition
{
    const wchar_t* name;
    MTB::MTBItemType type = MTB::Button;
    const wchar_t* tooltip = L"";
};

struct LayoutDefinition
{
    const wchar_t* name;
    std::vector<ItemDefinition> items;
};

constexpr ItemDefinition kOk{MTB::OkButtonId, MTB::Button, L"OK"};
constexpr ItemDefinition kContinue{MTB::ContinueButtonId, MTB::Button, L"Apply and continue"};
constexpr ItemDefinition kCancel{MTB::CancelButtonId, MTB::Button, L"Cancel"};

constexpr ItemDefinition kValueCommands[] = {
    {MTB::MeasureCmdId, MTB::Button, L"Measure"},
    {MTB::ShowDimensionsCmdId, MTB::Button, L"Show Dimensions"},
    {MTB::ToleranceCmdId, MTB::Button, L"Tolerance..."},
    {MTB::ListParametersCmdId, MTB::Button, L"List Parameters"},
};

const LayoutDefinition kLayouts[] = {
    {L"OffsetWorkPlaneCmd", {{L"WorkPlane_DistanceRVEC", MTB::ValueEdit, L"Distance"}, kOk, kContinue, kCancel}},
    {L"AngleWorkPlaneCmd", {{L"WorkPlane_AngleRVEC", MTB::ValueEdit, L"Angle"}, kOk, kContinue, kCancel}},
};

} // namespace

// The name must match exactly, case included; an unknown one gives nullopt, not an empty vector.
std::optional<std::vector<MTB::Item>> FindMiniToolbarLayout(std::wstring_view name)
{
    const auto layout = std::ranges::find(kLayouts, name, &LayoutDefinition::name);
    if (layout == std::end(kLayouts))
        return std::nullopt;
    std::vector<MTB::Item> items;
    for (const ItemDefinition& definition : layout->items) {
        MTB::Item& item = items.emplace_back(
            MTB::Item{definition.name, definition.type, {{MTB::Tooltip, definition.tooltip}}, {}, {}});
        // Only value items get entries, and all of them get the same four. What the table calls a
        // tooltip becomes the Text of the entry here, while for the item itself it stays the
        // Tooltip.
        if (item.type == MTB::ValueEdit)
            for (const ItemDefinition& command : kValueCommands)
                item.entries.push_back({command.name, command.type, {{MTB::Text, command.tooltip}}, {}, {}});
    }
    return items;
}
