// Edits the stacked fraction that is selected in a text: its parts, its look, its size and where fractions stand.
#pragma once

#include "Control/MTextEditor/PopupMenuButton.h"
#include "Control/MTextEditor/StackComboBoxes.h"
#include "Control/MTextEditor/UiDialogProxy.h"
#include "Control/ValueEntry/StackScaleComboBox.h"

class CMTextEditorState;
class CPelmRichEdit;

class CStackProperties : public PkPxCMvUiDialogProxy
{
    DECLARE_MESSAGE_MAP()

public:
    explicit CStackProperties(CWnd* parent = nullptr);

    void SetExternals(CPelmRichEdit* control, CMTextEditorState* state); // before it opens

    BOOL OnInitDialog() override;
    void DoDataExchange(CDataExchange* exchange) override;
    void OnOK() override;

    // --- For other modules
    CMTextEditorState* GetStatePointer() const { return m_state; }

private:
    void ShowStack();
    void ReplaceStack();
    void OnSelChangeAlignmentCb();
    void OnAutostack();
    void OnSaveDefaults();
    void OnRestoreDefaults();

    CStackStyleComboBox m_style;
    CStackAlignComboBox m_alignment;
    QVxStackScaleComboBox m_scale;
    CPopupMenuButton m_more;
    CString m_upper, m_lower;
    CPelmRichEdit* m_control = nullptr;
    CMTextEditorState* m_state = nullptr;
};
