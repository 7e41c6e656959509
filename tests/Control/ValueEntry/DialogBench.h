// A dialog with two edits, a box and its buttons. It writes down what controls with committed values tell.
#pragma once

#include "Control/ValueEntry/EnhancedCtrls.h"
#include "Control/ValueEntry/SimpleRealEditCtrl.h"
#include "ValueBench.h"
#include "Windows/Question.h"

enum : int
{
    kFirst = 5,
    kSecond = 6,
    kBox = 7,
};

// Writes down what its controls tell.
class ValueDialog : public CDialog
{
public:
    // Empties the list as well, so each check sees only what was told since the one before.
    std::vector<std::wstring> TakeHeard() { return std::exchange(heard, {}); }

    std::vector<std::wstring> heard;
    std::optional<double> answer; // to the question which value a control shall show
    bool hearsTexts = false;

protected:
    // Doesn't call the base class, which would close the dialog; so a test can press Enter more
    // than once.
    void OnOK() override { heard.push_back(L"OK"); }

    BOOL OnCmdMsg(UINT id, int code, void* extra, AFX_CMDHANDLERINFO* info) override
    {
        if (hearsTexts && id == kFirst && code == EN_CHANGE)
            heard.push_back(L"text");
        return CDialog::OnCmdMsg(id, code, extra, info);
    }
    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override
    {
        switch (message) {
        case QVxEnhancedCtrls::ValueChanged:
            heard.push_back(CString(std::to_wstring(wParam)) + L": " + Number(DataOf(lParam).value));
            // A changed value is also a question: the dialog may answer at once with another
            // number, which the control then shows.
            [[fallthrough]];
        case QVxEnhancedCtrls::GetValue:
            // Without an answer handled is false and the 0 beside it has no meaning; the control
            // goes by its own value.
            DataOf(lParam).handled = answer.has_value();
            DataOf(lParam).answer = answer.value_or(0);
            return 0;
        case QVxSimpleRealEditCtrl::kChangingUnits:
            // Comes twice for one change of units, first with lParam set and then with zero.
            heard.push_back(lParam ? L"units" : L"done");
            return 0;
        case WM_NOTIFY:
            if (wParam == kSecond && reinterpret_cast<const NMHDR*>(lParam)->code == NM_KILLFOCUS)
                heard.push_back(L"left");
            break;
        }
        return CDialog::WindowProc(message, wParam, lParam);
    }

private:
    // Good only for ValueChanged and GetValue, whose lParam points to such data; in the other
    // messages it means something else.
    static QVxEnhancedCtrls::EnhCtrlMsgData& DataOf(LPARAM lParam)
    {
        return *reinterpret_cast<QVxEnhancedCtrls::EnhCtrlMsgData*>(lParam);
    }
    static std::wstring Number(double value)
    {
        CString text;
        text.Format(L"%g", value);
        return text;
    }
};

class DialogBench : public ValueBench
{
protected:
    DialogBench()
    {
        DialogTemplate description;
        description.cx = 100;
        description.cy = 60;
        const DWORD style = WS_CHILD | WS_VISIBLE | WS_TABSTOP;
        // The order of the list is the order of Tab, which takes the user from the first edit to
        // the second.
        description.controls = {{L"Edit", L"", kFirst, style, WS_EX_CLIENTEDGE, 5, 5, 80, 12},
                                {L"Edit", L"", kSecond, style, WS_EX_CLIENTEDGE, 5, 20, 80, 12},
                                {L"ComboBox", L"", kBox, style | CBS_DROPDOWN, 0, 5, 50, 80, 60},
                                {L"Button", L"OK", IDOK, style, 0, 5, 65, 40, 12},
                                {L"Button", L"Cancel", IDCANCEL, style, 0, 5, 35, 80, 12}};
        dialog.CreateIndirect(description, frame);
        dialog.ShowWindow(SW_SHOW);
    }

    // What the user is told; he confirms it.
    static std::wstring Told(const std::function<void()>& step)
    {
        // The answer must be there before the step, because a message box holds up the code until
        // it is closed.
        GiveAnswer(L"OK");
        step();
        PumpMessages();
        const std::vector<Question> asked = TakeQuestions();
        ResetQuestions();
        return asked.empty() ? std::wstring() : asked[0].text;
    }

    ValueDialog dialog;
};
