// The settings of the plane under the model: its colour, grid, size and reflection.
//
// It writes each change into the record at once. With a notify target, the dialog tells it what has changed and what
// was applied (see Resources.h); the target shows that in the view and keeps it.
#pragma once

#include "Control/Common/DialogFields.h"
#include "KU/SceneOptions.h"
#include "WJ/Dialog.h"

#include <optional>

struct NMHDR;

class QVxGroundPlaneSettingDlg : public QVxDialogWithFields<QVxDialog>
{
    DECLARE_DYNAMIC(QVxGroundPlaneSettingDlg)
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxGroundPlaneSettingDlg(GroundPlaneSetting& settings, CCmdTarget* notifyTarget = nullptr,
                                      CWnd* parent = nullptr, bool hasApply = true);

    void SetModified(bool isModified);
    void NotifyChanged(); // after the current message
    void Refresh();       // somebody else has changed the record

    const std::optional<GroundPlaneSetting>& GetApplied() const { return m_applied; } // what Apply took last

    BOOL OnInitDialog() override;

protected:
    void OnFieldChanged(UINT id) override;
    std::span<const QVxDialogContextualCommandPair> GetContextualCommands() const override;

private:
    void HideApply();
    void FitSizeModeLabel();
    void OnApply();
    void OnToolTipText(UINT id, NMHDR* header, LRESULT* result);

    GroundPlaneSetting& m_settings;
    std::optional<GroundPlaneSetting> m_applied;
    const bool m_hasApply;
};
