// The row on top of a dialog in which the user chooses, saves, renames and deletes presets.
#pragma once

#include "MFC/ComboBox.h"
#include "MFC/Dialog.h"

class JEVxLegacyDialogPresetsSupport;

class JEVxPresetsRow : public CDialog
{
    DECLARE_MESSAGE_MAP()

public:
    // The controls of the parent, which has no such row yet, make place for it.
    JEVxPresetsRow(JEVxLegacyDialogPresetsSupport& presets, CDialog& parent);

    void SetPadding(const CRect& padding); // left, top, right and bottom
    void SetWidth(int width);              // of the whole row
    void ShowPresets();                    // as they are now

    BOOL PreTranslateMessage(MSG* message) override;

private:
    enum Task
    {
        None,
        Saving,
        Renaming,
    };

    void OnChoose();
    void OnSave();
    void OnRename();
    void OnDelete();
    void OnLeaveName();

    void AskName(Task task, const std::wstring& proposal);
    void TakeName(bool isWanted);
    void Layout();
    CRect PlaceOf(int id) const; // in the row

    JEVxLegacyDialogPresetsSupport& m_presets;
    CDialog& m_parent;
    CRect m_padding{0, 0, 0, 0};
    int m_width = 0;
    int m_height = 0;             // of the controls
    int m_taken = 0;              // of the parent's height
    Task m_task = None;           // for which the user types a name
    HWND m_focusBefore = nullptr; // where the user was before he came to the row
};
