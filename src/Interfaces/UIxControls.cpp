// Controls of dialogs that stand for inputs. The panels' own and those of other dialogs differ only in their class.
#include "Interfaces/UIxUtil.h"

#include "Control/Common/SelectButton.h"
#include "Control/ValueEntry/RealEditCtrl.h"
#include "Pravik/RealEditWnd.h"
#include "Pravik/SelectButton.h"
#include "ZOUI/Interaction/Interactor.h"

namespace {
// Calls EnableWindow only if the state has to change. An enabled control (true) with a disabled
// input (true) compares equal and is switched; an enabled control with an enabled input differs
// and is left alone.
void EnableLike(CWnd& control, const WAxInput& input)
{
    if (bool(control.IsWindowEnabled()) == input.Disabled())
        control.EnableWindow(!input.Disabled());
}

// True: its picture has to be drawn anew.
template <class Button> bool ShowInButton(Button& button, const WAxSelect& input, const WAxEventArgs& args)
{
    EnableLike(button, input);
    // Single events change one state of the button each. DialogRequest sets both from the input
    // itself, so it brings a button up to date whatever was missed before.
    switch (args.Event()) {
    case WAxEventArgs::Activated:
        button.SetDownState(true);
        return false;
    case WAxEventArgs::Deactivated:
        button.SetDownState(false);
        return false;
    case WAxEventArgs::Changed:
        button.SetFilledState(input.SelectedCount() != 0);
        return false;
    case WAxEventArgs::DialogRequest:
        button.SetFilledState(input.SelectedCount() != 0);
        // Down means that this very input is the active one of its interactor; an input without an
        // interactor shows as up.
        button.SetDownState(input.Interactor() && input.Interactor()->ActiveInput() == &input);
        return true;
    default:
        return false;
    }
}

// Expects that the button has already changed its state by the click, so down means that the user
// wants this input. Letting it up moves on to the previously active input, but only if this one is
// satisfied or optional.
template <class Button> void ClickButton(const QOxUIxUtil& util, Button* button, WAxInput* input)
{
    WAxInteractor* interactor = input ? input->Interactor() : nullptr;
    if (!button || !interactor)
        return;
    const bool isDown = button->GetDownState();
    if (isDown && !input->Disabled())
        interactor->Activate(input);
    else if (!isDown && !input->Disabled() && (input->Satisfied() || input->Optional()))
        interactor->Activate(interactor->PreviousActiveInput());
    else if (auto* select = dynamic_cast<WAxSelect*>(input)) // the input stays what it is, and the button shows that
        util.UpdateSelectButton(button, select, WAxDialogRequestEventArgs(input));
}

void EnableEdit(CWnd& edit, const WAxModifier& triad, const WAxEventArgs* args)
{
    // Without an event the enabling isn't touched, and a dialog request may exclude it. Other
    // events bring the control in line with the input.
    const auto* request = dynamic_cast<const WAxDialogRequestEventArgs*>(args);
    if (args && (!request || request->IncludeEnabling()))
        EnableLike(edit, triad);
}

bool TakesText(const WAxModifier& triad, const WAxEventArgs* args)
{
    // Without an event the text is written only for an input that isn't disabled. With one, only
    // dragging, its end and a dialog request write; a Changed event doesn't replace what stands in
    // the edit.
    if (!args)
        return !triad.Disabled();
    return args->Event() == WAxEventArgs::Dragged || args->Event() == WAxEventArgs::DragEnded ||
           args->Event() == WAxEventArgs::DialogRequest;
}

// Writing a text that is there already would only move the caret of who is typing it.
bool IsShown(const CWnd& edit, const std::wstring& text)
{
    CString shown;
    edit.GetWindowText(shown);
    return shown == text;
}

void Commit(CWnd& edit, WAxModifier* triad, uint32_t dimension)
{
    CString text;
    edit.GetWindowText(text);
    // Setting the text may set off updates that destroy the edit. The number is taken beforehand,
    // because afterwards the edit may no longer be there to ask, and the focus goes back only to
    // one that is still alive.
    const uint64_t serial = edit.GetSerial();
    if (triad)
        triad->SetDimensionText_Old(dimension, text);
    if (SerialNumber::IsAlive(serial))
        edit.SetFocus();
}
} // namespace

void QVxQOxUIxUtil::UpdateSelectButton(JEVxSelectButton* button, WAxSelect* input, const WAxEventArgs& args) const
{
    if (button && input)
        ShowInButton(*button, *input, args);
}

void QVxQOxUIxUtil::UpdateSelectButton(QVxSelectButton* button, WAxSelect* input, const WAxEventArgs& args) const
{
    // This kind of button is redrawn explicitly after a dialog request; the overload above ignores
    // the result.
    if (button && input && ShowInButton(*button, *input, args))
        button->Invalidate();
}

void QVxQOxUIxUtil::UpdateDimensionEdit(JEVxWnd* edit, WAxModifier* triad, uint32_t dimension,
                                        const WAxEventArgs* args) const
{
    if (!edit || !triad)
        return;
    // Enabling comes first and doesn't depend on the text: an event that writes no text can still
    // enable or disable the edit.
    EnableEdit(*edit, *triad, args);
    const std::wstring text = triad->GetDimensionText(dimension);
    if (TakesText(*triad, args) && !IsShown(*edit, text))
        edit->SetWindowTextW(text, false);
}

void QVxQOxUIxUtil::UpdateDimensionEdit(CWnd* window, WAxModifier* triad, uint32_t dimension,
                                        const WAxEventArgs* args) const
{
    // A window of another class fails the cast and is left alone, just like a null.
    auto* edit = dynamic_cast<QVxRealEditCtrl*>(window);
    if (!edit || !triad)
        return;
    EnableEdit(*edit, *triad, args);
    const std::wstring text = triad->GetDimensionText(dimension);
    if (TakesText(*triad, args) && !IsShown(*edit, text))
        edit->SetWindowText(text);
}

void QVxQOxUIxUtil::OnSelectButtonClicked(JEVxSelectButton* button, WAxInput* input) const
{
    // The button's type also selects the overload of UpdateSelectButton that ClickButton calls
    // back to restore the button.
    ClickButton(*this, button, input);
}

void QVxQOxUIxUtil::OnSelectButtonClicked(QVxSelectButton* button, WAxInput* input) const
{
    ClickButton(*this, button, input);
}

void QVxQOxUIxUtil::CommitDimensionEdit(JEVxWnd* window, WAxModifier* triad, uint32_t dimension) const
{
    const auto* edit = dynamic_cast<JEVxRealEditWnd*>(window);
    JEVxRealParser* parser = edit ? edit->GetRealParser() : nullptr;
    // Text that the parser rejects isn't committed, and neither is that of a window without a
    // parser. The focus then stays where it is.
    if (parser && !parser->IsErrorState())
        Commit(*window, triad, dimension);
}

void QVxQOxUIxUtil::CommitDimensionEdit(CWnd* window, WAxModifier* triad, uint32_t dimension) const
{
    const auto* edit = dynamic_cast<QVxRealEditCtrl*>(window);
    // The control's own state takes the place of the parser here: Invalid keeps the text from
    // reaching the input.
    if (edit && edit->GetCtrlState() != QVxRealEditCtrlBase::Invalid)
        Commit(*window, triad, dimension);
}
