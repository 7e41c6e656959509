// The settings of the plane under the model: its colour, grid, size and reflection.
//
// It writes each change into the record at once. With a notify target, the dialog tells it what has changed and what
// was applied (see Resources.h); the target shows that in the view and keeps it.
#pragma once

#include "Control/ValueEntry/RealEditCtrl.h"
#include "KU/SceneOptions.h"
#include "MFC/SliderCtrl.h"
#include "MFC/SpinButtonCtrl.h"
#include "Pravik/Button.h"
#include "WJ/ColorButton.h"
#include "WJ/Dialog.h"

#include <optional>

struct NMHDR;

class QVxGroundPlaneSettingDlg : public QVxDialog
{
    DECLARE_DYNAMIC(QVxGroundPlaneSettingDlg)
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxGroundPlaneSettingDlg(GroundPlaneSetting& settings, CCmdTarget* notifyTarget = nullptr,
                                      CWnd* parent = nullptr, bool hasApply = true);

    BOOL CreateModeless(); // over the main window
    void SetModified(bool isModified);
    void NotifyChanged(); // after the current message

    const std::optional<GroundPlaneSetting>& GetApplied() const { return m_applied; } // what Apply took last

    BOOL OnInitDialog() override;

protected:
    void DoDataExchange(CDataExchange* exchange) override;
    std::span<const QVxDialogContextualCommandPair> GetContextualCommands() const override;

private:
    void HideApply();
    void FitSizeModeLabel();
    void ShowSettings();
    void EnableControls(); // those whose setting counts

    void OnApply();
    void OnUsePlaneColorClick();
    void OnPickColor();
    void OnShowGridClick();
    void OnMinorSizeChange();
    void OnMajorLinesChange();
    void OnReduceGridClick();
    void OnSizeModeClick();
    void OnHeightOffsetChange();
    void OnHScroll(UINT code, UINT position, CWnd* bar);
    void OnToolTipText(UINT id, NMHDR* header, LRESULT* result);

    GroundPlaneSetting& m_settings;
    std::optional<GroundPlaneSetting> m_applied;
    const bool m_hasApply;
    bool m_isInitialized = false;

    QojButton m_useColor, m_showGrid, m_reduceGrid, m_userSize, m_automaticSize;
    QVxColorButton m_color;
    QVxRealEditCtrl m_minorSize, m_heightOffset;
    CSpinButtonCtrl m_majorSpin;
    CSliderCtrl m_opacity, m_reflectance, m_blurAmount, m_blurFallOff;
};
