// What a control with a committed value and its dialog tell each other.
#pragma once

#include "Windows/Types.h"

class CDialog;
class CPropertyPage;
class CWnd;

namespace QVxEnhancedCtrls {

// Each comes with the control's id and a record.
enum EMessage : UINT
{
    FocusLeft = 0x600, // the control posts it to itself, with the window that has the focus now
    GetValue = 0x601,  // which value shall the control show?
    ValueChanged = 0x602,
    SetFocusBack = 0x603, // what was typed can't be taken: the user has to go back to the control
    SkipValidate = 0x604, // may what was typed be left as it is?
};

struct EnhCtrlMsgData
{
    double value = 0;  // of the control
    double answer = 0; // the dialog's
    bool flag = false;
    bool skip = false;
    bool handled = false;   // by the dialog
    CWnd* window = nullptr; // that takes the focus
};
void InitMsgData(EnhCtrlMsgData& data, double value, bool flag = false); // for other modules

// Answers of dialogs.
LRESULT OnSetFocusHandler(CDialog* dialog, UINT id, EnhCtrlMsgData* data);
LRESULT OnSetFocusHandler(CPropertyPage* page, UINT id, EnhCtrlMsgData* data); // brings the page to the front
LRESULT OnSkipValidateHandler(CDialog* dialog, UINT id, EnhCtrlMsgData* data); // when the user goes to Cancel

// Makes the control's window in place of the dialog's item with that id.
bool RecreateControl(CWnd* control, UINT id, CWnd* parent);

} // namespace QVxEnhancedCtrls
