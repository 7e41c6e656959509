/*
 * Turns recorded actions of a material window into lines of text and back again. Post joins the
 * action's arguments and announces them as a change of the value; SetValue splits such a text and
 * hands the arguments to the dialog's play functions.
 */
#include "ZOUI/Material/TavrineDialogAccessible.h"

namespace {
// Indexed by Kind, so the order must be that of the enumeration.
constexpr wchar_t kKinds[] = {L'M', L'L'};
constexpr wchar_t kSeparator = L'\t'; // neither names nor paths can have it
} // namespace

ZOxTavrineDialogAccessible::ZOxTavrineDialogAccessible(const ZOxTavrineDialogBase& dialog)
    : UiaControlAccessible(dialog, L"ZOxTavrineDialog_" + std::to_wstring(dialog.GetTitle().id), Value)
{
    SetStaticText(JAxUtil::LoadJAxMessage(dialog.GetTitle()));
}

bool ZOxTavrineDialogAccessible::IsValid() const
{
    return GetControl() && GetControl()->IsWindowVisible();
}

void ZOxTavrineDialogAccessible::Post(Kind kind, const std::vector<std::wstring>& arguments)
{
    std::wstring action(1, kKinds[int(kind)]);
    for (const std::wstring& argument : arguments)
        action += kSeparator + argument;
    UiaAccessible::PostPropertyChangedEvent(*this, UiaEvent::ValueProperty, {}, action);
}

void ZOxTavrineDialogAccessible::SetValue(const std::wstring& action)
{
    std::vector<std::wstring> arguments;
    // "L", "20" and a path, joined by separators, give the arguments "20" and the path.
    for (size_t end = action.find(kSeparator); end != std::wstring::npos;) {
        const size_t start = end + 1;
        end = action.find(kSeparator, start);
        arguments.push_back(action.substr(start, end == std::wstring::npos ? end : end - start));
    }
    ZOxTavrineDialogBase* const dialog = GetControl();
    // Past this check the text has a separator, so front() has a character.
    if (!dialog || arguments.empty())
        return;
    if (action.front() == kKinds[int(Kind::Material)])
        dialog->UIA_PlayMaterialAction(arguments);
    else if (action.front() == kKinds[int(Kind::Library)])
        dialog->UIA_PlayLibraryAction(arguments);
}
