// The base of the dialogs of hatch patterns and line types. They are no smaller than their template, and come back as
// the user left them.
#pragma once

#include "Control/Common/ResizableDlg.h"
#include "Control/Picker/Resources.h"
#include "MFC/ListCtrl.h"

class QVxStylesDlg : public QVxResizableDlg
{
public:
    WindowSavedPosOption GetWindowSavedPosOptions() const override { return SavesPositionAndSize; }

protected:
    explicit QVxStylesDlg(UINT templateId) : QVxResizableDlg(templateId, nullptr, GetActiveWindow()) {}

    BOOL OnInitDialog() override
    {
        EnableMinSizeCheck(kDivider, true);
        return QVxResizableDlg::OnInitDialog();
    }
    void EnableOk(const CListCtrl& list) { GetDlgItem(IDOK)->EnableWindow(list.GetSelectedCount() > 0); }
};
