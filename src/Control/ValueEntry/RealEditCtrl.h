// The value edit of dialogs: shows what its text comes to as a tool tip and what is wrong in red, completes the names
// of parameters, and has a menu, behind the arrow at its right end, that measures, lists parameters and offers recent
// values.
#pragma once

#include "Control/ValueEntry/ParamAutoComplete.h"
#include "Control/ValueEntry/RealEditCtrlBase.h"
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

class QVxRealEditCtrl : public JEVxPresetEdit, public QVxRealEditCtrlBase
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
    void SetUseSpinCtrl(UINT id);
    QVxSpinButtonCtrl& GetSpinButtonCtl() { return m_spin; }
    CToolTipCtrl& GetToolTipCtrl() { return m_toolTip; }
    bool IsReadOnly() const { return GetStyle() & ES_READONLY; }

    void SetAllowCopyPaste(bool allow) { m_allowCopyPaste = allow; }
    void SetAllowShowDimsCommand(bool allow) { m_allowShowDimensions = allow; }
    void SetAllowMeasureCommand(bool allow) { m_allowMeasure = allow; }
    void SetAllowListParamCommand(bool allow) { m_allowListParameters = allow; }
    void SetAllowParams(bool allow) { m_allowParameters = allow; }
    void SetAllowAutoComplete(bool allow) { m_allowAutoComplete = allow; }
    bool GetDrawingDimEdit() const { return m_isDrawingDimension; } // which nothing in the view can be measured for
    void SetDrawingDimEdit(bool isOne) { m_isDrawingDimension = isOne; }
    // Whose parameters are offered, if they aren't those of the fragment.
    void SetParamLookupFragment(const TQuRef<KYxFragment>& fragment) { m_parameterFragment = fragment; }
    void SetFilterByLookupFnCtx(bool filter) { m_listsOnlyKnownNames = filter; }
    void SetOptionalParam(const CString& label, const CString& value); // one more entry of the menu, and its text
    bool NotifyForFlyout() const { return m_notifiesForMenu; }
    void NotifyForFlyout(bool notify) { m_notifiesForMenu = notify; }

    uint32_t GetParsingDlgMessage() const { return m_parsingMessage; }
    void SetParsingDlgMessage(uint32_t message) { m_parsingMessage = message; }
    uint32_t GetRangeDlgMessage() const { return m_rangeMessage; }
    void SetRangeDlgMessage(uint32_t message) { m_rangeMessage = message; }

    virtual std::wstring FindFault(); // what is wrong with the text; empty when nothing is

    bool IsAutoCompleteDropDownActive() const { return m_autoComplete.HasFocus(); }
    void HideAutoCompleteDropDown() { m_autoComplete.Hide(); }
    bool RestoreAutoCompleteFocus() { return m_autoComplete.RestoreFocus(); }

    // --- The records that carry values into edits; there is one of each, and both are empty when they are asked for
    static QVxSendRVECData& GetSendRVECDataObject();
    static QVxReceiveRVECData& GetReceiveRVECDataObject();
    static QVxSendRVECData m_sSendRVECData;
    static QVxReceiveRVECData m_sReceiveRVECData;

    // --- Of the base
    bool IsCreated() const override { return m_hWnd != nullptr; }
    void SetFocus_Base(const CString& text = {}) override { SetFocus(); }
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
    size_t GetPopupMRUItems(RECMenuData* menu) override;
    bool GetMRUItems(NM_QVMRUVALUEINFO& values, int code) override;

    // --- For derived edits
    virtual void OnSpinnerIncrement(int step) {}
    virtual bool OnKeyDownMessage(MSG* message); // whether the key has been used up
    virtual bool AppendExtraMenus(RECMenuData& menu) const { return false; }
    virtual void OnExtraMenus(int command) {}

    // A button beside the edit asks which menu it has: that of recent values.
    static void AnswerPopupInfo(NMHDR* header, LRESULT* result);

    BOOL PreTranslateMessage(MSG* message) override;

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
    CRect GetMenuButtonRect() const; // on the screen; empty without one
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
    LRESULT OnAutoCompleteReeval(WPARAM wParam, LPARAM lParam);
    std::vector<std::wstring> GetOfferedNames() const;
    void OnUpdateForParaRename();

    // --- Menu
    void OnContextMenu(CWnd* window, CPoint screen);
    void OnInitMenuPopup(CMenu* menu, UINT index, BOOL isSystemMenu);
    void OnMenuSelect(UINT item, UINT flags, HMENU menu);
    void OnMRUCommand(UINT id);
    BOOL OnMRUValueInfo(NMHDR* header, LRESULT* result);
    void OnPopupInfo(NMHDR* header, LRESULT* result) { AnswerPopupInfo(header, result); }
    bool AppendLengthDisplays(RECMenuData& menu, bool needsSeparator) const;
    std::vector<std::wstring> GetStoredValues();
    void ValidateMRUValues(std::vector<std::wstring>& values); // leaves those that could be typed now
    TQuRef<KYxFragment> GetListedFragment() const;
    bool IsTargetAbleTo(UINT id) const; // carry out a command of the menu

    void RunMenuCommand(int command);
    void ListParameters();
    void ChangeLengthDisplay(KYxUnit::EnglishLengthDisplay display);
    void ReplaceValue(const CString& value); // also a display text
    void TakeRecentValue(const CString& value);
    void EndPreview();

    QVxParamAutoComplete m_autoComplete;
    TQuRef<KYxFragment> m_parameterFragment;
    bool m_isInitializing = false;
    bool m_isOwnWindow = false; // made by this class; otherwise a plain edit that it only subclasses

    QVxSpinButtonCtrl m_spin;
    UINT m_spinId; // 0: none
    bool m_hasMenuButton = true;
    bool m_isMenuButtonPressed = false;
    bool m_isTrackingMouse = false;
    CToolTipCtrl m_toolTip;
    std::wstring m_tipText; // as long as the tool tip shows it

    bool m_allowCopyPaste = false;
    bool m_allowShowDimensions = true;
    bool m_allowMeasure = true;
    bool m_allowListParameters = true;
    bool m_allowParameters = true;
    bool m_allowAutoComplete = false;
    bool m_isDrawingDimension = false;
    bool m_listsOnlyKnownNames = false;
    bool m_notifiesForMenu = false;
    CString m_optionalLabel, m_optionalValue;
    uint32_t m_parsingMessage;
    uint32_t m_rangeMessage;

    // A recent value stands in the edit while its entry of a menu is highlighted.
    struct Shown
    {
        CString value;
        std::optional<CString> displayText;
    };
    std::optional<Shown> m_beforePreview;
    CString m_previewedValue;
};
