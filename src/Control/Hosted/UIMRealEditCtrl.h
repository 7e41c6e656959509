// The value edit of a panel. Its text box is an item of the panel, which asks the edit through a parser.
#pragma once

#include "Control/ValueEntry/PopupRealEditCtrl.h"
#include "Pravik/RealEditWnd.h"

class QVxUIMRealEditCtrl : public QVxPopupRealEditCtrl
{
public:
    // The window outlives the edit.
    QVxUIMRealEditCtrl(JEVxRealEditWnd& window, const TQuRef<KYxFragment>& fragment,
                       const TQuRef<KYxUnitManager>& unitManager, const KYxUnitComplex& expectedUnit,
                       EValueType valueType);
    ~QVxUIMRealEditCtrl() override;

    static QVxUIMRealEditCtrl* FromWindow(const CWnd* window); // null when the window has no such edit
    JEVxRealEditWnd* GetWnd() const { return &m_window; }
    CString GetParameterName() const;
    void GetParameterNames(std::vector<std::wstring>& names) const; // that the text may use

    // There is one for all edits of this kind; it is empty when it is asked for.
    static QVxSendRVECData& GetSendRVECDataObject();

    // --- What the user does in the window
    void OnTextChanged() { _OnTextBoxTextChanged(); }
    void OnContextMenu(); // gives the window its menu
    void OnContextMenuItemSelected(int command);
    void OnMouseLeftButtonDown();

    // --- Of the base
    bool ParseCurrentValue(double& value) override;
    using QVxRealEditCtrlBase::IsRangeValid;
    bool IsRangeValid(double value) override;
    void SetValueAndState(const CString& text, bool isInvalid) override;
    void SetName(const CString& name) override;
    void ReSetName(CString& name) override { SetName(name); }
    CString GetName() const override { return m_window.GetParameterName(); }
    bool GetMRUItems(NM_QVMRUVALUEINFO& values, int code) override;
    void OnBeginCtxCmd() override { m_window.OnBeginItemCmd(); }
    void OnEndCtxCmd() override { m_window.OnEndItemCmd(); }
    void SyncToleranceValues() override { m_window.SetToleranceValueChanged(); }

    bool IsCreated() const override { return m_window.m_hWnd != nullptr; }
    void SetFocus_Base(const CString& text = {}) override { m_window.SetFocus(text); }
    HWND GetWindow_Base() const override { return m_window.m_hWnd; }
    CWnd* GetParentWindow() const override;
    void GetWindowText_Base(CString& text) const override { m_window.GetWindowText(text); }
    void SetWindowText_Base(const CString& text) override;
    void SetSel_Base(int start, int end, bool = false) override { m_window.SetSel(start, end); }
    void GetSel_Base(int& start, int& end) const override { m_window.GetSel(start, end); }
    void ReplaceSel_Base(const CString& text, bool canUndo) override { m_window.ReplaceSel(text, canUndo); }
    CString GetSelectedString() const override { return m_window.GetSelText(); }
    bool FullySelected() const override;
    void SelectFully() override { m_window.SetSel(0, -1); }
    void CollapseSelection() override;
    void Enable(bool enable) override { m_window.EnableWindow(enable); }
    bool IsWindowEnabled_Base() const override { return m_window.IsWindowEnabled(); }
    bool EnableWindow_Base(bool enable) override { return m_window.EnableWindow(enable); }
    void SetActive(bool active) override { m_window.SetActive(active); }
    bool IsValueDriven() const override { return m_window.IsValueDriven(); }

    // --- For other modules
    JEVxDialog* GetTopDialog() const;

protected:
    void _OnTextBoxTextChanged() override;
    void _OnCtrlStateChanged() override;
    void _SendChangeNotification(double value) override;

    QVxSendRVECData& MakeMeasureRequest() override;
    void ListParameters() override;
    void CopySelection() override { m_window.SendMessage(WM_COPY); }
    void PasteClipboard() override { m_window.SendMessage(WM_PASTE); }

private:
    LRESULT Notify(NMHDR& header, int code) const; // to the panel

    JEVxRealEditWnd& m_window;
};
