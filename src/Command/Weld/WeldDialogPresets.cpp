// Presets of the weld symbol dialog: each line of welds remembers the one that it was made from.
#include "Command/Weld/Resources.h"
#include "Command/Weld/WeldDialog.h"
#include "JAx/Message.h"
#include "Ze/Weld/Resources.h"

#include <algorithm>
#include <cwchar>

// Lists the controls that a preset stores and tells the support which preset the shown line was
// made from. The window has to exist by then, since the width comes from its client area.
void QVxWeldDialog::CreatePresets()
{
    PresetsSupportContext context{.presetsId = L"DrawingWeldSymbolId"};
    // Symbols come first, since they decide what else there is.
    context.controls = {IDC_WELD_SWAP,
                        IDC_WELD_TOP_SYMBOL,
                        IDC_WELD_BOTTOM_SYMBOL,
                        IDC_WELD_STAGGER,
                        IDC_WELD_IDENT_LINE,
                        IDC_WELD_TOP_FILLET,
                        IDC_WELD_BOTTOM_FILLET,
                        IDC_WELD_SPACER,
                        IDC_WELD_TOP_CONTOUR,
                        IDC_WELD_TOP_CONTOUR_2,
                        IDC_WELD_BOTTOM_CONTOUR,
                        IDC_WELD_BOTTOM_CONTOUR_2,
                        IDC_WELD_TOP_FINISHING,
                        IDC_WELD_TOP_FINISHING_2,
                        IDC_WELD_BOTTOM_FINISHING,
                        IDC_WELD_BOTTOM_FINISHING_2,
                        IDC_WELD_ALL_AROUND,
                        IDC_WELD_FLAG,
                        IDC_WELD_NOTE_BOX,
                        IDC_WELD_TOP_BRAZING,
                        IDC_WELD_BOTTOM_BRAZING,
                        IDC_WELD_NOTE,
                        IDC_WELD_TOP_PREFIX,
                        IDC_WELD_BOTTOM_PREFIX};
    // The edits of a row have consecutive ids, so this adds first + 0 up to first + Positions - 1.
    // Ids in the resources have to stay in one block per row.
    for (const int first : {IDC_WELD_TOP_VALUES, IDC_WELD_BOTTOM_VALUES})
        for (int i = 0; i < ZExWeldValue::Positions; ++i)
            context.controls.push_back(first + i);
    GetSubWelding().GetPresetInfo(context.currentId, context.currentName);
    context.isEditing = !m_isCreating;
    context.builtInUnits = GetBuiltInPresetUnits();
    CreatePresetSupport(context);

    CRect client;
    GetClientRect(client);
    PresetsSupport()->PresetsSetupControlWidth(client.Width());
    PresetsSupport()->PresetsSetupPadding(8, 5, 10, 5);
}

// Writes the current preset into the shown line, but only if it differs from what the line holds,
// so that applying the same one twice leaves no second record.
void QVxWeldDialog::EditPresetRecord()
{
    if (!IsPresetsSupported())
        return;
    const std::wstring &id = PresetsSupport()->GetPresetId(), &name = PresetsSupport()->GetPresetName();
    std::wstring oldId, oldName;
    GetSubWelding().GetPresetInfo(oldId, oldName);
    // A line that never had a preset has an empty id. With the built-in preset chosen that is no
    // change, and nothing is recorded.
    const bool wasBuiltIn = oldId.empty() && id == JEVxLegacyDialogPresetsSupport::kBuiltInPreset;
    // Both have to match: the same id under a new name is still recorded.
    if (wasBuiltIn || (oldId == id && oldName == name))
        return;
    Edit(ZExWeldEdits::kPreset, id, {{ZExWeldEdits::kPresetName, name}});
}

// Only its name: applying it again would lose what was changed since.
void QVxWeldDialog::SwitchToNextPreset()
{
    std::wstring id, name;
    if (IsPresetsSupported() && GetSubWelding().GetPresetInfo(id, name))
        PresetsSupport()->SetPreset(id, name);
}

// The presets fill both rows. With a symbol on one side that speaks for both, the other row would refuse its own.
void QVxWeldDialog::ClearTopBottomWeldIfNeeded()
{
    // ApplyVisibility hides the palette of the opposite row while a row holds a reference symbol,
    // so exactly one visible palette tells which row has it. If both are visible or both hidden,
    // there is nothing to clear.
    const bool isTopVisible = m_top.GetPalette().IsWindowVisible();
    if (isTopVisible == bool(m_bottom.GetPalette().IsWindowVisible()))
        return;
    WeldSideControls& row = isTopVisible ? m_top : m_bottom;
    // Picking "none" removes the weld and refreshes the row, which shows the other palette again
    // before the preset fills it.
    if (row.GetWeld(true))
        row.PickSymbol(IDB_WELD_NONE);
}

LRESULT QVxWeldDialog::OnBeginApplyingPreset(WPARAM, LPARAM)
{
    ResetControIfNeeded();
    // Has to run before drawing is switched off: that takes the visible style from the dialog,
    // both palettes would then count as invisible, and nothing would be cleared.
    ClearTopBottomWeldIfNeeded();
    SetRedraw(FALSE);
    return 0;
}

LRESULT QVxWeldDialog::OnEndApplyingPreset(WPARAM, LPARAM)
{
    // The counterpart of SetRedraw(FALSE) in OnBeginApplyingPreset. Switching it on paints nothing
    // by itself, hence the Invalidate.
    SetRedraw(TRUE);
    Invalidate();
    // Only the dialog's own record goes on from here. The line remembers the preset first, then
    // derived dialogs put their data in, and ShowLine comes last so that the controls show the
    // result.
    if (PresetsSupport()->GetPresetId() == kPresetRecord) {
        EditPresetRecord();
        RepaintSymbol();
        ApplyDataFromWeldFeature();
        ShowLine();
    }
    return 0;
}

// A control that the preset doesn't know and one stored as empty both give an empty text, which
// the checks below accept.
static std::wstring GetStored(const JEVxPreset& preset, int control)
{
    const auto found = preset.values.find(control);
    return found == preset.values.end() ? std::wstring() : found->second;
}

// What the first of the controls offers decides for all of them.
bool QVxWeldDialog::ValidateSelectable(const JEVxPreset& preset, std::initializer_list<int> controls) const
{
    std::vector<CString> offered;
    // Stops at the first control that can list its choices. If none can, or it offers nothing, the
    // preset fails even when it stores nothing for these controls.
    for (const int control : controls)
        if (const auto* selectable = dynamic_cast<const JEVxSelectableInterface*>(GetDlgItem(control))) {
            for (int i = 0; i < selectable->NumberOfSelections(); ++i)
                offered.push_back(selectable->GetUniqueIdOfSelected(i));
            break;
        }
    return !offered.empty() && std::ranges::all_of(controls, [&](int control) {
        const std::wstring stored = GetStored(preset, control);
        return stored.empty() || std::ranges::count(offered, CString(stored)) > 0;
    });
}

// A finishing is judged only together with its contour: without a stored contour any finishing
// passes.
bool QVxWeldDialog::ValidateFinishing(const JEVxPreset& preset, int contour, int finishing) const
{
    const std::wstring stored = GetStored(preset, contour), method = GetStored(preset, finishing);
    if (stored.empty())
        return true;
    // If no digit could be read, end stays at the start and the preset is refused. Text behind a
    // number is ignored: "12x" counts as 12.
    wchar_t* end = nullptr;
    const long type = std::wcstol(stored.c_str(), &end, 10);
    if (end == stored.c_str())
        return false;
    // Type 0 is the entry for no contour. It has no service, and without a service there are no
    // names to compare the finishing with.
    const ZExCWeldService* const service =
        type != 0 ? ZExWeldSrvUtils::GetService(uint32_t(type), ZExCSymbolDesc::Contours) : nullptr;
    return !service || method.empty() ||
           std::ranges::count(service->GetFinishingNames(GetStyle().GetStandard()), method) > 0;
}

// Both message parameters carry pointers. The verdict goes into the structure behind the second
// one, with a message only if the preset is refused; the return value says nothing about it.
LRESULT QVxWeldDialog::OnValidatePreset(WPARAM stored, LPARAM answer)
{
    const auto& preset = *reinterpret_cast<const JEVxPreset*>(stored);
    const bool isValid = ValidateSelectable(preset, {IDC_WELD_TOP_SYMBOL, IDC_WELD_BOTTOM_SYMBOL}) &&
                         ValidateSelectable(preset, {IDC_WELD_TOP_CONTOUR, IDC_WELD_TOP_CONTOUR_2,
                                                     IDC_WELD_BOTTOM_CONTOUR, IDC_WELD_BOTTOM_CONTOUR_2}) &&
                         ValidateFinishing(preset, IDC_WELD_TOP_CONTOUR, IDC_WELD_TOP_FINISHING) &&
                         ValidateFinishing(preset, IDC_WELD_TOP_CONTOUR_2, IDC_WELD_TOP_FINISHING_2) &&
                         ValidateFinishing(preset, IDC_WELD_BOTTOM_CONTOUR, IDC_WELD_BOTTOM_FINISHING) &&
                         ValidateFinishing(preset, IDC_WELD_BOTTOM_CONTOUR_2, IDC_WELD_BOTTOM_FINISHING_2);
    *reinterpret_cast<JEVxPresetValidity*>(answer) = {
        isValid, isValid ? std::wstring() : JAxUtil::LoadJAxMessage(MSG_WELD_PRESET_INVALID)};
    return 0;
}
