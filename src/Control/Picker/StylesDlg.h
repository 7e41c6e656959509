// The base of the dialogs of hatch patterns and line types. The user can make them larger, and they come back as he
// left them.
#pragma once

#include "MFC/ListCtrl.h"
#include "WJ/Dialog.h"
#include "ZOUI/SimpleLayout.h"

class QVxStylesDlg : public QVxDialog
{
public:
    // Which edges of a control follow the right and the lower side of the dialog: 100 does, 0 stays.
    struct Control
    {
        int id = 0, left = 0, top = 0, right = 0, bottom = 0;
    };

    WindowSavedPosOption GetWindowSavedPosOptions() const override { return SavesPositionAndSize; }
    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override;

protected:
    explicit QVxStylesDlg(UINT templateId) : QVxDialog(templateId, nullptr, GetActiveWindow()) {}

    void RegisterControlMap(std::span<const Control> controls);
    void EnableOk(const CListCtrl& list) { GetDlgItem(IDOK)->EnableWindow(list.GetSelectedCount() > 0); }

private:
    ZOxSimpleLayout m_layout{this};
};
