// The dialog of groove welds: between which faces a gap is filled, and how.
#pragma once

#include "Command/Weld/Feature/WeldAnnotationBaseDlg.h"

// Holds no weld settings of its own: flags live in the QVxWeldData passed to the constructor,
// which must outlive the dialog. The SetSelectionBtn functions only change how a button looks
// pressed or not.
class QVxGrooveWeldDialog : public QVxWeldAnnotationBaseDlg
{
    DECLARE_DYNAMIC(QVxGrooveWeldDialog)
    DECLARE_MESSAGE_MAP()

public:
    QVxGrooveWeldDialog(QVxWeldData& data, QVxWeldDialogState* owner, CWnd* parent = nullptr);

    QVxSelectButton& GetSel1Button() { return m_select1; }
    QVxSelectButton& GetSel2Button() { return m_select2; }
    QVxSelectButton& GetFillDirButton() { return m_direction; }

    BOOL OnInitDialog() override;

    // --- For other modules
    void SetSelectionBtn1State(bool isDown) { m_select1.SetDownState(isDown); }
    void SetSelectionBtn2State(bool isDown) { m_select2.SetDownState(isDown); }
    void SetFillDirBtnState(bool isDown) { m_direction.SetDownState(isDown); }
    void EnableChainButton(bool on);

protected:
    void DoDataExchange(CDataExchange* exchange) override;
    // Both face sets and the fill direction shape the result, so the answer does not depend on
    // which button it is.
    bool UpdatesPreviewAfter(UINT) const override { return true; }

private:
    void ShowFaces();
    void UpdateFillDirection();
    void OnFullFaceChk1();
    void OnFullFaceChk2();
    void OnIgnoreIntLoopsChk();
    void OnRadialFillChk();
    void OnChainFacesChk();

    // Refer to buttons returned by AddSelectButton in the constructor; they are not deleted here.
    QVxSelectButton &m_select1, &m_select2, &m_direction;
    QojBitmapStatic m_picture1, m_picture2, m_fillPicture;
};
