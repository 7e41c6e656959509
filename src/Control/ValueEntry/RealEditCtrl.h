// The value edit of dialogs: shows what its text comes to as a tool tip and what is wrong in red, completes the names
// of parameters, and has a menu, behind the arrow at its right end, that measures, lists parameters and offers recent
// values.
#pragma once

#include "Control/ValueEntry/ParamAutoComplete.h"
#include "Control/ValueEntry/PopupRealEditCtrl.h"
#include "MFC/SpinButtonCtrl.h"
#include "MFC/ToolTipCtrl.h"
#include "Pravik/PresetEdit.h"
#include "WJ/PopupButton.h"

class CDataExchange;
class QVxRealEditCtrl;

// Binds the edit to an item of a dialog: makes its window in place of the item's, and on the way back checks the text
// and remembers it as a recent value. Quietly, it checks without a message, and nothing fails.
void DDX_RealEditCtrl(CDataExchange* exchange, int id, QVxRealEditCtrl& edit, const CString& mruKey,
                      const CString& mruValue, bool quiet = false);

class QVxSpinButtonCtrl : public CSpinButtonCtrl
{
    DECLARE_MESSAGE_MAP()

private:
    void OnDeltaPos(NMHDR* header, LRESULT* result);
};

class QVxRealEditCtrl : public JEVxPresetEdit, public QVxPopupRealEditCtrl
{
    DECLARE_MESSAGE_MAP()

public:
    // The window comes later, from DDX_RealEditCtrl as a rule. Without a unit manager that of the active document
    // counts; without texts of the caller's the edit has its own. A spin control appears beside the edit when it has an
    // id.
    explicit QVxRealEditCtrl(const KYxUnitComplex& expectedUnit = {}, EValueType valueType = Length, UINT spinId = 0,
                             const CString& mruKey = {}, const CString& mruValue = {});
    QVxRealEditCtrl(const TQuRef<KYxUnitManager>& unitManager, const KYxUnitComplex& expectedUnit,
                    EValueType valueType = Length, UINT spinId = 0, const CString& mruKey = {},
                    const CString& mruValue = {});
    QVxRealEditCtrl(const TQuRef<KYxFragment>& fragment, CString& name, CString& valueText,
                    const TQuRef<KYxUnitManager>& unitManager, const KYxUnitComplex& expectedUnit,
                    EValueType valueType = Length, UINT spinId = 0, const CString& mruKey = {},
                    const CString& mruValue = {});
    ~QVxRealEditCtrl() override;

    void SetWindowText(const CString& text); // as "name=text" where the document shows that
    CString GetParameterName() const;
    CString GetTooltipString(); // "name = 2.5"
    CString AtrributeName() const;

    // --- What belongs to the edit. The menu button and the spin control can only be chosen before there is a window.
    bool IsFlyOutPresent() const { return m_hasMenuButton; }
    void SetFlyOutPresent(bool present);
    CRect GetMenuButtonRect() const; // on the screen; empty without one
    bool IsReadOnly() const { return GetStyle() & ES_READONLY; }

    void SetAllowAutoComplete(bool allow) { m_allowAutoComplete = allow; }
    void SetFilterByLookupFnCtx(bool filter) { m_listsOnlyKnownNames = filter; } // in the list of parameters

    virtual std::wstring FindFault(); // what is wrong with the text; empty when nothing is

    bool IsAutoCompleteDropDownActive() const { return m_autoComplete.HasFocus(); }
    void HideAutoCompleteDropDown() { m_autoComplete.Hide(); }

    // --- The records that carry values into edits; there is one of each, and both are empty when they are asked for
    static QVxSendRVECData& GetSendRVECDataObject();
    static QVxReceiveRVECData& GetReceiveRVECDataObject();
    static QVxSendRVECData m_sSendRVECData;
    static QVxReceiveRVECData m_sReceiveRVECData;

    // --- Of the base
    bool IsCreated() const override { return m_hWnd != nullptr; }
    void SetFocus_Base(const CString& text = {}) override { SetFocus(); }
    HWND GetWindow_Base() const override { return m_hWnd; }
    void GetWindowText_Base(CString& text) const override { GetWindowText(text); }
    void SetWindowText_Base(const CString& text) override { SetWindowText(text); }
    void SetSel_Base(int start, int end, bool noScroll = false) override { SetSel(start, end, noScroll); }
    void GetSel_Base(int& start, int& end) const override { GetSel(start, end); }
    void ReplaceSel_Base(const CString& text, bool canUndo) override { ReplaceSel(text.c_str(), canUndo); }
    CString GetSelectedString() const override;
    bool FullySelected() const override;
    void SelectFully() override;
    void Enable(bool enable) override { EnableWindow(enable); }
    bool IsWindowEnabled_Base() const override { return IsWindowEnabled(); }
    bool EnableWindow_Base(bool enable) override { return EnableWindow(enable); }
    bool GetMRUItems(NM_QVMRUVALUEINFO& values, int code) override;

    // --- For derived edits
    virtual void OnSpinnerIncrement(int step) {}
    virtual bool OnKeyDownMessage(MSG* message); // whether the key has been used up

    // A button beside the edit asks which menu it has: that of recent values.
    static void AnswerPopupInfo(NMHDR* header, LRESULT* result);

    BOOL PreTranslateMessage(MSG* message) override;

    // --- For other modules
    void SetUseSpinCtrl(UINT id);
    QVxSpinButtonCtrl& GetSpinButtonCtl() { return m_spin; }
    CToolTipCtrl& GetToolTipCtrl() { return m_toolTip; }
    bool RestoreAutoCompleteFocus() { return m_autoComplete.RestoreFocus(); }

protected:
    virtual void Initialize(); // the new window gets its text
    virtual bool OnChange();   // whether the dialog needn't hear of it
    BOOL OnEditKillFocus();
    LRESULT OnReceiveRVECData(WPARAM wParam, LPARAM lParam); // a module outside delivers a value

    void _OnCtrlStateChanged() override;
    void _SendChangeNotification(double value) override;
    bool _IsInitializing() const override { return m_isInitializing; }
    double _get_resabs() const override { return 1e-9; }

private:
    QVxRealEditCtrl(const TQuRef<KYxFragment>& fragment, CString* name, CString* valueText,
                    const TQuRef<KYxUnitManager>& unitManager, const KYxUnitComplex& expectedUnit, EValueType valueType,
                    UINT spinId, const CString& mruKey, const CString& mruValue);

    // --- Window
    BOOL OnNcCreate(CREATESTRUCT* creation);
    int OnCreate(CREATESTRUCT* creation);
    void OnDestroy();
    void OnNcCalcSize(BOOL calculateValidRects, NCCALCSIZE_PARAMS* parameters);
    void OnWindowPosChanged(WINDOWPOS* position);
    void OnEnable(BOOL enable);
    void PlaceSpin();
    int GetSpinWidth() const;
    void OnSysCommand(UINT command, LPARAM position);
    HBRUSH CtlColor(CDC* dc, UINT type);
    void OnTipText(UINT id, NMHDR* header, LRESULT* result);
    LRESULT Notify(NMHDR& header, int code) const; // to the dialog

    // --- Menu button
    void DrawMenuButton();
    void OnNcPaint();
    LRESULT OnNcHitTest(CPoint screen);
    void OnNcMouseMove(UINT hitTest, CPoint screen);
    void OnNcMouseLeave();
    void OnNcLButtonDown(UINT hitTest, CPoint screen);
    void OnNcLButtonDblClk(UINT hitTest, CPoint screen) { OnNcLButtonDown(hitTest, screen); }

    // --- Input
    BOOL OnEditChange() { return OnChange(); }
    void OnLButtonDown(UINT keys, CPoint point);
    void OnLButtonDblClk(UINT keys, CPoint point);
    LRESULT OnAutoCompleteReeval(WPARAM wParam, LPARAM lParam);
    std::vector<std::wstring> GetOfferedNames() const;
    void OnUpdateForParaRename();

    // --- Menu
    void FocusForMenu();
    void OnContextMenu(CWnd* window, CPoint screen);
    void OnInitMenuPopup(CMenu* menu, UINT index, BOOL isSystemMenu);
    void OnMenuSelect(UINT item, UINT flags, HMENU menu);
    void OnMRUCommand(UINT id);
    BOOL OnMRUValueInfo(NMHDR* header, LRESULT* result);
    void OnPopupInfo(NMHDR* header, LRESULT* result) { AnswerPopupInfo(header, result); }
    QVxSendRVECData& MakeMeasureRequest() override;
    void ListParameters() override;
    void CopySelection() override { Copy(); }
    void PasteClipboard() override { Paste(); }
    void EndPreview();

    QVxParamAutoComplete m_autoComplete;
    bool m_isInitializing = false;
    bool m_isOwnWindow = false; // made by this class; otherwise a plain edit that it only subclasses

    QVxSpinButtonCtrl m_spin;
    UINT m_spinId; // 0: none
    bool m_hasMenuButton = true;
    bool m_isMenuButtonPressed = false;
    bool m_isTrackingMouse = false;
    CToolTipCtrl m_toolTip;
    std::wstring m_tipText; // as long as the tool tip shows it

    bool m_allowAutoComplete = false;
    bool m_listsOnlyKnownNames = false;

    // A recent value stands in the edit while its entry of a menu is highlighted.
    struct Shown
    {
        CString value;
        std::optional<CString> displayText;
    };
    std::optional<Shown> m_beforePreview;
    CString m_previewedValue;
};
