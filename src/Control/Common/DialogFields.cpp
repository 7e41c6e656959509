/*
 * Ties the controls of a dialog to variables of the caller. Each binding is a Field with a
 * function that shows the variable, one that takes it from the control and, for some, one that
 * joins in MFC's data exchange. TakeChange turns a control's message into a take while the user
 * works, and Refresh brings both sides together after changes from elsewhere. DoDataExchange fills
 * the controls on showing; on saving it runs the exchange functions, such as validation. While
 * m_isShowing is set the class itself writes to controls, and TakeChange ignores the messages this
 * causes.
 */
#include "Control/Common/DialogFields.h"

#include "JAx/Message.h"
#include "JAx/ScopedFlag.h"
#include "Pravik/ColorButton.h"
#include "Windows/Controls/CommonControls.h"
#include "Windows/Controls/ListBox.h"
#include "Windows/Text/TypedNumber.h"
#include "WyKernel/UnitManager.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Dialogs/ColorDialog.h"

#include <algorithm>

// --- Controls --------------------------------------------------------------------------------------------------------

HWND QVxDialogFields::GetControl(UINT id) const
{
    return ::GetDlgItem(m_dialog.m_hWnd, static_cast<int>(id));
}

bool QVxDialogFields::IsChecked(UINT id) const
{
    // A check box in the indeterminate state counts as unchecked.
    return SendMessage(GetControl(id), BM_GETCHECK, 0, 0) == BST_CHECKED;
}

void QVxDialogFields::SetChecked(UINT id, bool isChecked) const
{
    SendMessage(GetControl(id), BM_SETCHECK, isChecked, 0);
}

int QVxDialogFields::GetSlider(UINT id) const
{
    return static_cast<int>(SendMessage(GetControl(id), TBM_GETPOS, 0, 0));
}

void QVxDialogFields::SetSlider(UINT id, int position) const
{
    SendMessage(GetControl(id), TBM_SETPOS, TRUE, position);
}

// The functions hold a reference to the variable, here and in the other bindings, so it must live
// as long as they can be called.
void QVxDialogFields::Check(UINT id, bool& value)
{
    Add(id, [this, id, &value] { SetChecked(id, value); }, [this, id, &value] { value = IsChecked(id); });
}

void QVxDialogFields::Text(UINT id, std::wstring& text)
{
    Add(
        id, [this, id, &text] { m_dialog.SetDlgItemText(int(id), text); },
        [this, id, &text] { text = ::GetWindowText(GetControl(id)); });
}

// The choice is an index into the messages. No selection is −1 in the control and becomes 0.
void QVxDialogFields::List(UINT id, int32_t& choice, std::vector<uint32_t> messages)
{
    Add(
        id, [this, id, &choice] { m_dialog.SendDlgItemMessage(int(id), CB_SETCURSEL, WPARAM(choice)); },
        [this, id, &choice] { choice = std::max(int32_t(m_dialog.SendDlgItemMessage(int(id), CB_GETCURSEL)), 0); },
        [this, id, messages = std::move(messages)](CDataExchange* exchange) {
            // Exchange functions run before anything is shown, so the entries exist when the
            // choice is selected. The count keeps a later showing from adding them twice.
            if (!exchange->m_bSaveAndValidate && m_dialog.SendDlgItemMessage(int(id), CB_GETCOUNT) == 0)
                for (const uint32_t message : messages)
                    m_dialog.SendDlgItemMessage(int(id), CB_ADDSTRING, 0,
                                                LPARAM(JAxUtil::LoadJAxMessage(message).c_str()));
        });
}

// --- Numbers and values ----------------------------------------------------------------------------------------------

void QVxDialogFields::Number(UINT id, double& value)
{
    const auto exchangeText = [id, &value](CDataExchange* exchange) {
        DDX_Text(exchange, static_cast<int>(id), value);
    };
    // Taking happens while the user types, so a text that isn't a number yet leaves the value as
    // it was. DDX_Text, which complains with a message, is left to saving.
    Add(
        id,
        [this, exchangeText] {
            CDataExchange exchange(&m_dialog, FALSE);
            exchangeText(&exchange);
        },
        [this, id, &value] { value = ReadTypedNumber(::GetWindowText(GetControl(id))).value_or(value); },
        [exchangeText](CDataExchange* exchange) {
            if (exchange->m_bSaveAndValidate)
                exchangeText(exchange);
        });
}

void QVxDialogFields::Number(UINT id, int32_t& value, int32_t lowest, int32_t highest, UINT spin)
{
    const int control = static_cast<int>(id);
    Add(
        id, [this, control, &value] { m_dialog.SetDlgItemInt(control, UINT(value)); },
        [this, control, &value, lowest, highest] {
            BOOL isNumber = FALSE;
            const auto number = static_cast<int32_t>(m_dialog.GetDlgItemInt(control, &isNumber));
            // With a range of 1 to 10, a typed 50 puts 10 into the variable while the field still
            // reads 50; on saving, DDV_MinMaxInt then refuses it.
            if (isNumber)
                value = std::clamp(number, lowest, highest);
        },
        [this, control, lowest, highest, spin](CDataExchange* exchange) {
            if (exchange->m_bSaveAndValidate) {
                int32_t entered = 0; // the record has the nearest number that is allowed
                DDX_Text(exchange, control, entered);
                DDV_MinMaxInt(exchange, entered, lowest, highest);
            } else if (spin) {
                const HWND buttons = GetControl(spin);
                SendMessage(buttons, UDM_SETBUDDY, WPARAM(GetControl(UINT(control))), 0);
                SendMessage(buttons, UDM_SETRANGE32, WPARAM(lowest), highest);
            }
        });
}

namespace {
// Without an active document, or for a plain number, the result is a default unit.
KYxUnitComplex GetUnitOf(QVxRealEditCtrlBase::EValueType type)
{
    const ZOxSceneDoc* document = KAxDocUtil::GetActiveDocument();
    const TQuRef<KYxUnitManager> units = document ? KYxUnitManager::Of(document->GetTQuDb()) : nullptr;
    if (!units || type == QVxRealEditCtrlBase::Number)
        return {};
    return type == QVxRealEditCtrlBase::Angle ? units->System().Angle() : units->System().Length();
}
} // namespace

QVxRealEditCtrl& QVxDialogFields::Value(UINT id, double& value, const CString& mruKey, const CString& mruValue,
                                        QVxRealEditCtrlBase::EValueType type)
{
    // The edit lives on the heap, so the reference returned and those in the functions hold when
    // m_controls grows.
    auto owned = std::make_unique<QVxRealEditCtrl>(GetUnitOf(type), type);
    QVxRealEditCtrl& edit = *owned;
    m_controls.push_back(std::move(owned));
    Add(
        id,
        [&edit, &value, type] {
            // Asked anew on each showing, since the active document and its units may have
            // changed.
            edit.SetExpectedUnit(GetUnitOf(type));
            edit.SetValue(value);
        },
        [&edit, &value] {
            // A local takes the number, so an entry that fails one of the tests leaves the
            // variable alone.
            double entered = 0;
            if (edit.IsContentParseable() && edit.IsRangeValid() && edit.GetValueAsReal(entered))
                value = entered;
        },
        [&edit, id, mruKey, mruValue](CDataExchange* exchange) {
            DDX_RealEditCtrl(exchange, static_cast<int>(id), edit, mruKey, mruValue);
        });
    return edit;
}

// --- Colours ---------------------------------------------------------------------------------------------------------

namespace {
COLORREF ToColorRef(const JOxColor& color)
{
    // Clamping comes before scaling: 1.7 gives 255, and 0.5 gives 127.5, rounded to 128.
    const auto part = [](float component) { return int(std::lround(std::clamp(component, 0.f, 1.f) * 255)); };
    return RGB(part(color.red), part(color.green), part(color.blue));
}

JOxColor FromColorRef(COLORREF color)
{
    // Red lies in the lowest byte, so 0x0000FF becomes red 1, green 0, blue 0. A component of 0.5
    // comes back as 128 / 255, about 0.502, so a round trip can alter a colour.
    const auto component = [color](int shift) { return static_cast<float>(color >> shift & 0xFF) / 255; };
    return {component(0), component(8), component(16), 1};
}
} // namespace

void QVxDialogFields::Color(UINT id, JOxColor& value)
{
    auto owned = std::make_unique<QVxColorButton>();
    QVxColorButton& button = *owned;
    m_controls.push_back(std::move(owned));
    Add(
        id, [&button, &value] { button.SetColor(ToColorRef(value)); },
        [&button, &value] { value = FromColorRef(button.GetColor()); },
        [this, &button, id](CDataExchange*) {
            // The exchange runs on each showing and saving, but the button is attached once.
            if (!button.m_hWnd)
                button.Attach(id, &m_dialog);
        });
}

// --- All of them -----------------------------------------------------------------------------------------------------

void QVxDialogFields::Add(UINT id, std::function<void()> show, std::function<void()> take, Exchange exchange)
{
    m_fields.push_back({id, std::move(show), std::move(take), std::move(exchange)});
}

void QVxDialogFields::EnableWhile(std::function<bool()> condition, std::vector<UINT> ids)
{
    m_conditions.push_back({std::move(condition), std::move(ids)});
}

void QVxDialogFields::EnableControls() const
{
    // A control named in several conditions is enabled when all of them hold, so the order of the
    // conditions doesn't matter. Controls that no condition names are left as they are.
    const auto isEnabled = [this](UINT id) {
        return std::ranges::all_of(m_conditions, [id](const Condition& condition) {
            return std::ranges::find(condition.ids, id) == condition.ids.end() || condition.holds();
        });
    };
    for (const Condition& condition : m_conditions)
        for (const UINT id : condition.ids)
            EnableWindow(GetControl(id), isEnabled(id));
}

void QVxDialogFields::DoDataExchange(CDataExchange* exchange)
{
    const JAxScopedFlag showing(m_isShowing);
    // On saving, a disabled control is passed over, so an invalid entry in it can't keep the
    // dialog open.
    for (const Field& field : m_fields)
        if (field.exchange && (!exchange->m_bSaveAndValidate || IsWindowEnabled(GetControl(field.id))))
            field.exchange(exchange);
    // The functions that take aren't called on saving; TakeChange and Refresh have done that
    // before.
    if (exchange->m_bSaveAndValidate)
        return;
    for (Field& field : m_fields) {
        field.show();
        field.isChanged = false;
    }
    EnableControls();
}

void QVxDialogFields::SetUnchanged()
{
    // The next Refresh will then show the variables in these controls instead of taking from them.
    for (Field& field : m_fields)
        field.isChanged = false;
}

void QVxDialogFields::Refresh()
{
    const JAxScopedFlag showing(m_isShowing);
    // Taking comes first, so a second control on the same variable shows the new value. Changed
    // fields aren't shown again, which keeps a half-typed text from being rewritten.
    for (const Field& field : m_fields)
        if (field.isChanged)
            field.take();
    for (const Field& field : m_fields)
        if (!field.isChanged)
            field.show();
    EnableControls();
}

UINT QVxDialogFields::TakeChange(UINT message, WPARAM wParam, LPARAM lParam)
{
    // The result is the id of the field that changed, or 0 when the message concerns none. Sliders
    // report by scroll messages with their handle in lParam; a scroll bar of the window itself has
    // 0 there.
    UINT id = 0;
    if (message == WM_COMMAND) {
        const UINT code = HIWORD(wParam);
        if (code == BN_CLICKED || code == EN_CHANGE || code == CBN_SELCHANGE || code == CBN_EDITCHANGE)
            id = LOWORD(wParam);
    } else if (message == WM_HSCROLL || message == WM_VSCROLL)
        id = lParam ? UINT(::GetDlgCtrlID(reinterpret_cast<HWND>(lParam))) : 0;
    const auto field = std::ranges::find(m_fields, id, &Field::id);
    if (m_isShowing || !id || field == m_fields.end())
        return 0;

    // Other controls give null here and go on below. For a colour button the click opens the
    // dialog, and cancelling it counts as no change.
    if (auto* button = dynamic_cast<QVxColorButton*>(CWnd::FromHandlePermanent(GetControl(id)))) {
        ZOxColorDialog dialog(button->GetColor(), &m_dialog);
        if (dialog.DoModal() != IDOK)
            return 0;
        // The button gets the colour first, because the take below reads it from there.
        button->SetColor(dialog.GetColor());
    }
    field->isChanged = true;
    field->take();
    // Follows the take, since conditions may depend on the variable just written.
    EnableControls();
    return id;
}
