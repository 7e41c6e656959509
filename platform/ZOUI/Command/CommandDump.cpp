/*
 * Turns the commands of a document into text for dumps, pairing the class name of a command with
 * that of the state it is in. Both dumps take their names from the same two helpers; a command
 * without a current state has an empty step name.
 */
#include "ZOUI/Command/CommandDump.h"

#include "KU/SelectionSet.h"
#include "Windows/System/TypeName.h"
#include "ZOUI/Command/DocCmd.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/Command/State.h"

namespace {
std::wstring GetNameOfClass(const CObject& object)
{
    // std::size counts the terminating null, so 6 characters go: the word and the blank after it.
    // "class ZOxDocCmd" becomes "ZOxDocCmd".
    return GetTypeName(typeid(object)).substr(std::size(L"class"));
}

std::wstring GetNameOfStep(ZOxCommand& command)
{
    const ZOxState* const state = command.GetCurrentCommandState();
    return state ? GetNameOfClass(*state) : std::wstring();
}
} // namespace

std::vector<std::wstring> zoui::Dump_Debug(const ZOxSceneDocUI& ui)
{
    std::vector<std::wstring> lines;
    const auto add = [&](ZOxCommand* command) {
        const std::wstring step = GetNameOfStep(*command);
        lines.push_back(GetNameOfClass(*command) + (step.empty() ? L"" : L" = " + step));
    };
    if (ui.GetStaticCommand())
        add(ui.GetStaticCommand());
    std::ranges::for_each(ui.GetStackedCommands(), add);
    return lines;
}

std::unique_ptr<TQuTempDumpObj> zoui::Dump(ZOxDocStateCmd& command)
{
    auto dump = std::make_unique<TQuTempDumpObj>(std::vector{GetNameOfClass(command)});
    dump->AddAttr(L"Step", GetNameOfStep(command));
    dump->AddAttr(L"Suspended", command.IsSuspended() ? L"true" : L"false");
    if (const SmartPtr<ZOxSelectionSet> selections = command.GetSelectionSet())
        dump->AddAttr(L"Selections", std::to_wstring(selections->GetCount()));
    return dump;
}
