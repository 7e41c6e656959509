// Binds the controls of a dialog to the fields of a record, with one line for each:
//
//     class GridDlg : public QVxDialogWithFields<QVxDialog>
//     {
//     public:
//         GridDlg(GridSettings& settings, CCmdTarget* target) : QVxDialogWithFields(IDD_GRID, target)
//         {
//             fields.Check(IDC_GRID_SHOWN, settings.isShown);
//             fields.Value(IDC_GRID_SIZE, settings.size).SetLowerRange(0, false);
//             fields.EnableWhile([&] { return settings.isShown; }, {IDC_GRID_SIZE});
//         }
//     };
//
// The record gets each change at once. What is no value yet, or not allowed, stays in its control and leaves the record
// alone; UpdateData, and so OK, tells the user about the first such control and gives it the focus.
#pragma once

#include "Control/ValueEntry/RealEditCtrl.h"
#include "JOData/Color.h"
#include "MFC/Dialog.h"

#include <cmath>
#include <functional>

class QVxDialogFields
{
public:
    explicit QVxDialogFields(CWnd& dialog) : m_dialog(dialog) {}

    // --- In the constructor of the dialog: what each control shows. The record has to outlive the dialog.
    void Check(UINT id, bool& value);
    void Text(UINT id, std::wstring& text);
    // A list of choices, in the order of their numbers, with the texts of these messages.
    void List(UINT id, int32_t& choice, std::vector<uint32_t> messages);
    // One of several buttons, each with its value.
    template <class T> void Choice(T& value, const std::vector<std::pair<UINT, T>>& buttons)
    {
        for (const auto& [id, chosen] : buttons)
            Add(
                id, [this, &value, id = id, chosen = chosen] { SetChecked(id, value == chosen); },
                [this, &value, id = id, chosen = chosen] {
                    if (IsChecked(id))
                        value = chosen;
                });
    }
    void Number(UINT id, double& value);
    void Number(UINT id, int32_t& value, int32_t lowest, int32_t highest, UINT spin = 0);
    // A slider from 0 to 100, whose position is that many parts of a unit.
    template <class T> void Slider(UINT id, T& value, int parts = 1)
    {
        Add(
            id, [this, &value, id, parts] { SetSlider(id, int(std::lround(value * double(parts)))); },
            [this, &value, id, parts] { value = T(GetSlider(id) / double(parts)); });
    }
    void Color(UINT id, JOxColor& value); // a button that asks for it; the alpha becomes 1
    // In the units of the active document. Recent values are kept under both names. The edit may get limits.
    QVxRealEditCtrl& Value(UINT id, double& value, const CString& mruKey = {}, const CString& mruValue = {},
                           QVxRealEditCtrlBase::EValueType type = QVxRealEditCtrlBase::Length);

    // What the lines above can't. Taking leaves the record alone when the control holds no value. The exchange makes
    // the control at first, and later checks what the user has entered.
    using Exchange = std::function<void(CDataExchange*)>;
    void Add(UINT id, std::function<void()> show, std::function<void()> take, Exchange exchange = nullptr);

    // The controls can be used while all conditions hold that name them.
    void EnableWhile(std::function<bool()> condition, std::vector<UINT> ids);

    // --- While the dialog is open
    void SetUnchanged();
    // Somebody else has changed the record, or the units. What the user has changed goes into it again.
    void Refresh();

    // --- For QVxDialogWithFields
    void DoDataExchange(CDataExchange* exchange);
    UINT TakeChange(UINT message, WPARAM wParam, LPARAM lParam); // the control that the user has changed; 0: none

private:
    struct Field
    {
        UINT id;
        std::function<void()> show, take;
        Exchange exchange;
        bool isChanged = false;
    };
    struct Condition
    {
        std::function<bool()> holds;
        std::vector<UINT> ids;
    };

    void EnableControls() const;
    HWND GetControl(UINT id) const;
    bool IsChecked(UINT id) const;
    void SetChecked(UINT id, bool isChecked) const;
    int GetSlider(UINT id) const;
    void SetSlider(UINT id, int position) const;

    CWnd& m_dialog;
    std::vector<Field> m_fields;
    std::vector<Condition> m_conditions;
    std::vector<std::unique_ptr<CWnd>> m_controls; // those that the dialog's template can't make
    bool m_isShowing = false;                      // what the controls tell meanwhile is no change
};

// Any class of dialogs or pages, with such fields.
template <class Dialog> class QVxDialogWithFields : public Dialog
{
public:
    using Dialog::Dialog;

protected:
    QVxDialogFields fields{*this};

    virtual void OnFieldChanged(UINT /*id*/) {} // by the user; the record has the value

    void DoDataExchange(CDataExchange* exchange) override
    {
        Dialog::DoDataExchange(exchange);
        fields.DoDataExchange(exchange);
    }
    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override
    {
        const uint64_t serial = this->GetSerial();
        const LRESULT result = Dialog::WindowProc(message, wParam, lParam); // the control hears of its change first
        if (const UINT id = SerialNumber::IsAlive(serial) ? fields.TakeChange(message, wParam, lParam) : 0)
            OnFieldChanged(id);
        return result;
    }
};
