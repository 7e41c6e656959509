// A dialog with each kind of value that is taken when the user is done with it. Its list shows what it hears.
#include "Control/Picker/FontSizeCombo.h"
#include "Control/ValueEntry/RealEditCtrlEx.h"
#include "Control/ValueEntry/ScaleCtrls.h"
#include "Control/ValueEntry/SimpleRealEditCtrl.h"
#include "Control/ValueEntry/StackScaleComboBox.h"
#include "JAxShared/TextCommand.h"
#include "MFC/Dialog.h"
#include "MFC/ListBox.h"
#include "Samples/Controls/Resources.h"

namespace {

// Fills five kinds of value controls and logs each change they report. OnInitDialog sets ranges,
// lists and starting values, WindowProc turns the message about a changed value into a line of the
// list, and OnOK closes the dialog only when the pending input is committed and the thickness is
// valid. The text command runs it modally.
class ValuesDlg : public CDialog
{
public:
    ValuesDlg() : CDialog(IDD_VALUES) {}

private:
    BOOL OnInitDialog() override
    {
        // This runs DoDataExchange, so the controls named there have windows from here on. The
        // distance and the scale are missing there because Attach binds them below.
        CDialog::OnInitDialog();
        m_distance.SetUpperRange(10, true);
        m_distance.Attach(IDC_VALUES_DISTANCE, this);
        m_distance.SetValue(2.5);
        m_thickness.SetValue(0.2);
        m_scale.Attach(IDC_VALUES_SCALE, this);
        m_scale.FillScaleList({L"1:1", L"1:2", L"1:5", L"1:10"});
        m_scale.SetScaleValue(L"1:1", false);
        m_stack.SetScale(100);
        m_size.FillSizeList({L"2.5 mm", L"3.5 mm", L"5 mm"}, L"3.5 mm");
        // The size is in centimetres while the list shows millimetres: 0.35 is the entry 3.5 mm.
        m_size.SetCurrentSize(0.35);
        m_distance.SetFocus();
        // Selects the whole text, so that typing replaces 2.5.
        m_distance.SetSel(0, -1);
        // FALSE keeps the focus set above; with TRUE Windows would give it to the first control in
        // the tab order.
        return FALSE;
    }

    void DoDataExchange(CDataExchange* exchange) override
    {
        DDX_Control(exchange, IDC_VALUES_THICKNESS, m_thickness);
        DDX_Control(exchange, IDC_VALUES_STACK, m_stack);
        DDX_Control(exchange, IDC_VALUES_SIZE, m_size);
        DDX_Control(exchange, IDC_VALUES_HEARD, m_heard);
    }

    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override
    {
        if (message != QVxEnhancedCtrls::ValueChanged)
            return CDialog::WindowProc(message, wParam, lParam);
        // wParam carries the id of the control, and lParam points to the data with its new value.
        CString text;
        text.Format(L"%s %g", GetName(static_cast<UINT>(wParam)),
                    reinterpret_cast<const QVxEnhancedCtrls::EnhCtrlMsgData*>(lParam)->value);
        m_heard.AddString(text);
        return 0;
    }
    static const wchar_t* GetName(UINT id)
    {
        // An id that is not compared here reads as Fractions, so a new control that reports its
        // value needs its own case.
        return id == IDC_VALUES_DISTANCE ? L"Distance"
               : id == IDC_VALUES_SCALE  ? L"View scale"
               : id == IDC_VALUES_SIZE   ? L"Text size"
                                         : L"Fractions";
    }

    void OnOK() override
    {
        // Takes what is still being typed first. If that fails, the dialog stays open.
        if (!QVxCommittingCtrl::CommitAll(*this))
            return;
        // The value is declared for both branches, but only the failing one passes it on, to have
        // GetValue report the error.
        if (double value = 0; m_thickness.ValueOK())
            CDialog::OnOK();
        else
            m_thickness.GetValue(value); // tells what is wrong
    }

    QVxRealEditCtrlEx m_distance;
    QVxSimpleRealEditCtrl m_thickness{0, 0.5, false};
    QVxScaleComboCtrl m_scale;
    QVxStackScaleComboBox m_stack;
    QVxFontSizeCombo m_size;
    CListBox m_heard;
};

class ValuesCommand : public JAxTextCommand
{
public:
    ValuesCommand() : JAxTextCommand(L"Values", L"Asks for values, and shows what the dialog hears of them.") {}

protected:
    std::wstring Execute(const JAxTextCommandParameters&) override
    {
        ValuesDlg().DoModal();
        return {};
    }
} s_valuesCommand;

} // namespace
