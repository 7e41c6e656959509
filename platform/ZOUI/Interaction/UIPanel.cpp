/*
 * Ties the controls of a dialog to the inputs of an interactor and carries changes both ways.
 * OnInitDialog pairs them by control name into m_bindings, the table that later lookups go
 * through. Changes of an input arrive in OnUpdate and are written to its controls by Show; changes
 * by the user arrive in OnItemChanged and OnSelectButton and go to the input. m_isShowing keeps
 * the first direction from setting off the second. Bindings must end before the controls do, which
 * Disconnect sees to.
 */
#include "ZOUI/Interaction/UIPanel.h"

#include "Pravik/RealEditWnd.h"
#include "Pravik/SelectButton.h"
#include "Windows/Controls/ListBox.h"
#include "ZOSrv/DocUtil.h"
#include "ZOUI/Frame/View.h"
#include "ZOUI/Interaction/Choice.h"
#include "ZOUI/Interaction/Editor.h"
#include "ZOUI/Interaction/Interactor.h"
#include "ZOUI/Interaction/RvecControllerMgr.h"
#include "ZOUI/Interaction/Select.h"
#include "ZOUI/Interaction/UIxUtil.h"

#include <algorithm>

BEGIN_MESSAGE_MAP(WAxUIPanel, JEVxDialog)
ON_NOTIFY_RANGE(JEVXN_SELECTBUTTON, 0, 0xFFFF, OnSelectButton)
ON_WM_DESTROY()
END_MESSAGE_MAP()

WAxUIPanel::WAxUIPanel(WAxInteractor* interactor, std::wstring name, UINT templateId)
    : JEVxDialog(std::move(name), templateId), m_interactor(interactor)
{
}

WAxUIPanel::~WAxUIPanel()
{
    // Closing comes first, while the bindings are still there for OnDestroy to end. Disconnect
    // then deals with any that are left, and does nothing if there are none.
    Close();
    Disconnect();
}

// --- Controls and inputs ---------------------------------------------------------------------------------------------

BOOL WAxUIPanel::OnInitDialog()
{
    const BOOL result = JEVxDialog::OnInitDialog();
    for (const auto& item : GetItems()) {
        const std::wstring& name = item->GetName();
        // A name is an input's name, with a dimension after a colon if it has several: "Size:1" is
        // dimension 1 of "Size", and plain "Size" is dimension 0. Controls without a name, or
        // whose name fits no input, stay unbound.
        const size_t colon = name.find(L':');
        if (WAxInput* input = name.empty() ? nullptr : m_interactor->Input(name.substr(0, colon)))
            Bind(input, colon == name.npos ? 0 : uint32_t(std::wcstoul(name.c_str() + colon + 1, nullptr, 10)),
                 item.get());
    }
    // Gathered before the calls, so an input with several controls is announced once, and
    // OnUIInitialUpdated may change m_bindings without upsetting the loop.
    std::vector<WAxInput*> inputs; // each once
    for (const Binding& binding : m_bindings)
        if (std::ranges::find(inputs, binding.input) == inputs.end())
            inputs.push_back(binding.input);
    for (WAxInput* input : inputs)
        OnUIInitialUpdated(*input);
    UpdateOKApply();
    return result;
}

void WAxUIPanel::Bind(WAxInput* input, uint32_t dimension, JEVxWnd* control)
{
    m_bindings.push_back({input, dimension, control});
    input->RegisterView(this);
    // The made-up DialogRequest makes Show fill the control completely, including the list of a
    // choice and the text of a dimension.
    Show(*input, dimension, *control, WAxDialogRequestEventArgs(input));
}

WAxInput* WAxUIPanel::FindBindingInput(const JEVxWnd* control, uint32_t* dimension) const
{
    const auto found = std::ranges::find(m_bindings, control, &Binding::control);
    if (found == m_bindings.end())
        return nullptr;
    // Written just when a binding is found; otherwise the caller's value stays as it was.
    if (dimension)
        *dimension = found->dimension;
    return found->input;
}

JEVxWnd* WAxUIPanel::FindBindingControl(const WAxInput* input, uint32_t dimension) const
{
    const auto found = std::ranges::find_if(
        m_bindings, [&](const Binding& each) { return each.input == input && each.dimension == dimension; });
    return found == m_bindings.end() ? nullptr : found->control;
}

void WAxUIPanel::FollowFocus(const WAxModifier& modifier)
{
    JEVxWnd* field = FindBindingControl(&modifier, modifier.ActiveDimension());
    if (!field || !m_hWnd)
        return;
    // Who has just picked something goes on here too, unless there is a toolbar for it.
    const HWND focus = ::GetFocus();
    const bool isInView = dynamic_cast<ZOxView*>(CWnd::FromHandlePermanent(focus)) && !m_interactor->GetToolbar();
    // If the focus is neither in this panel nor in such a view, the user is busy elsewhere and
    // keeps it.
    if (!isInView && !::IsChild(m_hWnd, focus))
        return;
    // Moving the focus runs handlers that may destroy the field, so its serial number is noted
    // first and asked about before the field is used again.
    const uint64_t serial = field->GetSerial();
    field->SetFocus();
    // Selects the whole text, so that typing replaces it.
    if (SerialNumber::IsAlive(serial))
        field->SendMessage(EM_SETSEL, 0, -1);
}

void WAxUIPanel::OnDisconnect(WAxInput& input)
{
    // Removes all bindings of the input at once. OnUIDisconnect follows only if there were some,
    // so a second call for the same input does nothing.
    if (std::erase_if(m_bindings, [&](const Binding& each) { return each.input == &input; }))
        OnUIDisconnect(input);
}

void WAxUIPanel::Disconnect()
{
    // OnDisconnect takes out at least the last binding, so the table shrinks with each round and
    // the loop ends.
    while (!m_bindings.empty()) {
        WAxInput* input = m_bindings.back().input;
        input->UnRegisterView(this);
        OnDisconnect(*input);
    }
}

void WAxUIPanel::OnDestroy()
{
    // Before the base class, while the controls in m_bindings can still be relied on.
    Disconnect();
    JEVxDialog::OnDestroy();
}

// --- From the inputs -------------------------------------------------------------------------------------------------

void WAxUIPanel::OnUpdate(WAxInput& input, WAxInputView*, WAxEventArgs& args)
{
    // Goes through a copy, since what Show sets off may add or remove bindings.
    for (const Binding& binding : std::vector(m_bindings))
        if (binding.input == &input)
            Show(input, binding.dimension, *binding.control, args);
    UpdateOKApply();
}

void WAxUIPanel::Show(WAxInput& input, uint32_t dimension, JEVxWnd& control, const WAxEventArgs& args)
{
    // Writing to a control can send the same notifications as typing does; OnItemChanged and
    // OnSelectButton ignore them while this is set. The former value is kept and put back at the
    // end, so that a nested Show doesn't clear the flag for the outer one.
    const bool before = std::exchange(m_isShowing, true);
    const QOxUIxUtil* util = QOxUIxUtil::Get();
    const bool isRequest = args.Event() == WAxEventArgs::DialogRequest;
    control.EnableWindow(!input.Disabled() && !input.Locked());

    if (auto* select = dynamic_cast<WAxSelect*>(&input)) {
        auto* button = dynamic_cast<JEVxSelectButton*>(&control);
        if (button && util)
            util->UpdateSelectButton(button, select, args);
        else if (button) {
            button->SetFilledState(select->SelectedCount() != 0);
            // At Deactivated the button comes up even if ActiveInput() still names this input.
            button->SetDownState(m_interactor->ActiveInput() == select && args.Event() != WAxEventArgs::Deactivated);
        }
    } else if (auto* modifier = dynamic_cast<WAxModifier*>(&input)) {
        if (util)
            util->UpdateDimensionEdit(&control, modifier, dimension, &args);
        // A changed dimension text is written in any case; requests and drags write it here just
        // when there is no util. Other events leave the text alone, so that a half-typed value
        // isn't replaced.
        const bool isOther = args.Event() == WAxEventArgs::DimensionTextChanged;
        if (isOther ||
            (!util && (isRequest || args.Event() == WAxEventArgs::Dragged || args.Event() == WAxEventArgs::DragEnded)))
            control.SetWindowTextW(modifier->GetDimensionText(dimension), false);
        if (auto* edit = dynamic_cast<JEVxEdit*>(&control))
            edit->SetState(modifier->GetValueState(dimension) ? JEVxEdit::Normal : JEVxEdit::Error);
    } else if (const auto* onOff = dynamic_cast<WAxSwitch*>(&input)) {
        control.SendMessage(BM_SETCHECK, onOff->Get());
    } else if (const auto* choice = dynamic_cast<WAxChoice*>(&input)) {
        // The list is filled again on a request or when the number of entries differs; otherwise
        // just the selection is set.
        if (isRequest || size_t(control.SendMessage(CB_GETCOUNT)) != choice->Values().size()) {
            control.SendMessage(CB_RESETCONTENT);
            for (const std::wstring& value : choice->Values())
                control.SendMessage(CB_ADDSTRING, 0, reinterpret_cast<LPARAM>(value.c_str()));
        }
        control.SendMessage(CB_SETCURSEL, choice->Get());
    } else if (const auto* editor = dynamic_cast<WAxEditor*>(&input)) {
        CString shown;
        control.GetWindowText(shown);
        if (shown != editor->Get()) // or who types there would be led to its beginning
            control.SetWindowTextW(editor->Get(), false);
    }
    m_isShowing = before;
}

// --- From the controls -----------------------------------------------------------------------------------------------

void WAxUIPanel::OnItemChanged(JEVxWnd& item, UINT code)
{
    uint32_t dimension = 0;
    // While Show writes, no input is looked up, and the change isn't sent back to where it came
    // from.
    WAxInput* input = m_isShowing ? nullptr : FindBindingInput(&item, &dimension);
    if (!input)
        return;
    const WAxActivationContext context(this);
    if (auto* onOff = dynamic_cast<WAxSwitch*>(input); onOff && code == BN_CLICKED)
        onOff->Set(item.SendMessage(BM_GETCHECK) != 0, this);
    else if (auto* choice = dynamic_cast<WAxChoice*>(input); choice && code == CBN_SELCHANGE)
        choice->Set(int(item.SendMessage(CB_GETCURSEL)), this);
    else if (code == EN_CHANGE) {
        CString text;
        item.GetWindowText(text);
        if (auto* editor = dynamic_cast<WAxEditor*>(input)) {
            const ZOxRvecControllerMgr* values = m_interactor->RvecControllerMgr();
            const std::wstring inToolbar = m_interactor->LookupMTBxItemByInput(editor);
            // A text that is also kept as a synchronized value for the toolbar goes through that
            // value; any other goes straight to the editor.
            if (ZOxSynchronizedRvecs* value = values ? values->GetRvecByControlId(inToolbar) : nullptr) {
                value->SetDialogWnd(&item); // the panel may show the text only since then
                value->OnDialogEvent(false);
            } else
                editor->Set(text, this);
        } else if (auto* modifier = dynamic_cast<WAxModifier*>(input)) {
            // Setting the dimension may lead to the control's destruction, so the serial number
            // decides whether its state can still be set.
            const uint64_t serial = item.GetSerial();
            modifier->SetDimensionText(this, dimension, text);
            auto* edit = SerialNumber::IsAlive(serial) ? dynamic_cast<JEVxEdit*>(&item) : nullptr;
            if (edit)
                edit->SetState(modifier->GetValueState(dimension) ? JEVxEdit::Normal : JEVxEdit::Error);
        }
    } else
        return;
    // What the input set off may have closed the panel, and then there are no buttons to update.
    if (m_hWnd)
        UpdateOKApply();
}

void WAxUIPanel::OnSelectButton(NMHDR* header, LRESULT*)
{
    const auto& notification = *reinterpret_cast<const JEVxSelectButtonNotification*>(header);
    auto* button = dynamic_cast<JEVxSelectButton*>(CWnd::FromHandlePermanent(header->hwndFrom));
    // Buttons also report state changes made by the program, such as those from Show; just a click
    // by the user may activate an input.
    WAxInput* input = notification.byUser && !m_isShowing ? FindBindingInput(button) : nullptr;
    if (!input)
        return;
    const WAxActivationContext context(this);
    if (const QOxUIxUtil* util = QOxUIxUtil::Get())
        util->OnSelectButtonClicked(button, input);
    else
        m_interactor->Activate(notification.isPressed ? input : m_interactor->PreviousActiveInput());
}

// --- Ends ------------------------------------------------------------------------------------------------------------

bool WAxUIPanel::ShouldEnableOKApply()
{
    return m_interactor->IsOKEnabled();
}

void WAxUIPanel::OnOK()
{
    // The edited document is brought to the front first, so that it is there when OnReturn acts;
    // OnApply keeps the same order.
    KAxDocUtil::BringToFront(m_interactor->EditingSceneDoc());
    m_interactor->OnReturn();
}

void WAxUIPanel::OnApply()
{
    KAxDocUtil::BringToFront(m_interactor->EditingSceneDoc());
    m_interactor->OnPlus();
}

void WAxUIPanel::OnCancel()
{
    m_interactor->OnEscape();
}
