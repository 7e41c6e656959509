// The fields of panels: texts, and values whose meaning a parser knows.
#pragma once

#include "Pravik/RealParser.h"
#include "Pravik/Wnd.h"
#include "Windows/Controls/Edit.h"

// An entry of a field's menu. Its id travels as a text.
struct JEVxContextMenuItem
{
    std::wstring id; // empty: a separator
    CString label{};
    CString description{};
    CString command{}; // its name for the user's shortcuts
    bool isEnabled = true;
    bool isChecked = false;

    static std::wstring Int2String(int id) { return std::to_wstring(id); }
    static int String2Int(const std::wstring& id) { return int(std::wcstol(id.c_str(), nullptr, 10)); }
};
using JEVxContextMenu = std::vector<JEVxContextMenuItem>;

class JEVxEdit : public JEVxWnd
{
    DECLARE_MESSAGE_MAP()

public:
    enum EState : int
    {
        Normal = 0,
        Warning = 1,
        Error = 2, // the text can't be used
    };

    using JEVxWnd::JEVxWnd;

    virtual void SetFocus(const CString& text); // and the text, unless it is empty
    using JEVxWnd::SetFocus;
    void GetSel(int& start, int& end) const;
    void SetSel(int start, int end) { SendMessage(EM_SETSEL, start, end); }
    CString GetSelText() const;
    void ReplaceSel(const CString& text, bool canUndo);

    EState GetState() const { return m_state; }
    void SetState(EState state);
    void SetContextMenu(JEVxContextMenu menu) { m_menu = std::move(menu); }
    const JEVxContextMenu& GetContextMenu() const { return m_menu; }

    HBRUSH CtlColor(CDC* dc, UINT type);

private:
    EState m_state = Normal;
    JEVxContextMenu m_menu;
};

class JEVxRealEditWnd : public JEVxEdit
{
    DECLARE_MESSAGE_MAP()

public:
    using JEVxEdit::JEVxEdit;
    ~JEVxRealEditWnd() override;

    // Gets the parser that the context asks for. Without one the field holds a plain text.
    bool Init(JEVxRealEditContextBase& context);
    JEVxRealParser* GetRealParser() const { return m_parser.get(); }

    void SetLookupFnCtx(JEVxLookupFnContextBase& context);
    void SetParameter(JEVxParameterContextBase& context);
    void SetToleranceRequest(JEVxToleranceRequestContextBase& context);
    void SetToleranceValueChanged() { m_hasToleranceChanged = true; }
    void SetMRUNames(const CString& key, const CString& value);

    CString GetParameterName() const { return m_parameterName; } // of the parameter that holds the value
    void SetParameterName(const CString& name) { m_parameterName = name; }
    bool IsValueDriven() const { return m_isDriven; } // by something else than the user
    void UpdateToolTip();
    void PopupEditor(); // lets the user choose a parameter, which replaces the selected text

    void OnLButtonDown(UINT keys, CPoint point);
    void OnContextMenu(CWnd* window, CPoint screen);

    // --- For other modules
    bool HasToleranceValueChanged() const { return m_hasToleranceChanged; }
    void SetValueDriven(bool isDriven) { m_isDriven = isDriven; }

private:
    BOOL OnTextChanged();

    std::unique_ptr<JEVxRealParser> m_parser;
    CString m_parameterName;
    bool m_isDriven = false;
    bool m_hasToleranceChanged = false;
};
