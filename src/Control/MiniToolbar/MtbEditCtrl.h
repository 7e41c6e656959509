// The value edit behind an item of a mini-toolbar. It has no window: the item is its text box.
#pragma once

#include "Control/ValueEntry/RealEditCtrlBase.h"
#include "ZOUI/MiniToolbar/MiniToolbar.h"

class QVxMtbEditCtrl : public QVxRealEditCtrlBase
{
public:
    // Recent values are kept under the names of the toolbar's layout and the item until the edit gets others.
    explicit QVxMtbEditCtrl(ZOxMiniToolbar* toolbar = nullptr, std::wstring_view item = {});

    const std::wstring& GetMTBItem() const { return m_item; }

    // --- Texts that aren't in the item yet
    bool ParseInputValue(std::wstring_view text, double& value) const;
    bool IsInputValueValid(const CString& text); // a number of the right kind, in its range
    bool IsCurrentValueValid() { return IsInputValueValid(GetValueText()); }

    void SetValueAndState(const CString& text, bool isInvalid) override;
    void SetValueState(bool isInvalid);

    KYxUnitContext GetUnitContext() const { return MakeUnitContext(); }
    // Whether the text is a length that could be written in other ways too.
    bool IsImperialLength(KYxUnit::EnglishLengthDisplay& display, double& value) const;

    // Commands in the item's menu.
    void AllowCommand(std::wstring_view command, bool allow);

    // --- Of the base
    CString GetToolTipDefaultFormat() const override;
    CString GetToolTipText() override;
    bool GetMRUItems(NM_QVMRUVALUEINFO&, int) override { return false; }
    bool IsCreated() const override { return m_toolbar && m_toolbar->FindItem(m_item); }
    void SetFocus_Base(const CString& text = {}) override;
    void GetWindowText_Base(CString& text) const override;
    void SetWindowText_Base(const CString& text) override;
    void SetSel_Base(int start, int end, bool noScroll = false) override;
    void GetSel_Base(int& start, int& end) const override;
    void ReplaceSel_Base(const CString& text, bool canUndo) override;
    CString GetSelectedString() const override;
    bool FullySelected() const override;
    void SelectFully() override;
    void Enable(bool enable) override;
    bool IsWindowEnabled_Base() const override;
    bool EnableWindow_Base(bool enable) override;

    // --- For other modules
    ZOxMiniToolbar* GetToolbar() const { return m_toolbar; }
    void SetToolbar(ZOxMiniToolbar* toolbar) { m_toolbar = toolbar; }
    void SetMTBItem(std::wstring_view item) { m_item = item; }
    void KillFocus();
    void SetAllowListParamCommand(bool allow) { AllowCommand(ZOxMiniToolbar::ListParametersCmdId, allow); }
    void SetAllowMeasureCommand(bool allow) { AllowCommand(ZOxMiniToolbar::MeasureCmdId, allow); }
    void SetAllowShowDimsCommand(bool allow) { AllowCommand(ZOxMiniToolbar::ShowDimensionsCmdId, allow); }
    void SetAllowToleranceCommand(bool allow) { AllowCommand(ZOxMiniToolbar::ToleranceCmdId, allow); }
    bool GetAllowListParamCommand(bool& isAllowed) const // false: the menu hasn't got it
    {
        return IsCommandAllowed(ZOxMiniToolbar::ListParametersCmdId, isAllowed);
    }
    bool GetAllowMeasureCommand(bool& isAllowed) const
    {
        return IsCommandAllowed(ZOxMiniToolbar::MeasureCmdId, isAllowed);
    }
    bool GetAllowShowDimsCommand(bool& isAllowed) const
    {
        return IsCommandAllowed(ZOxMiniToolbar::ShowDimensionsCmdId, isAllowed);
    }
    bool GetAllowToleranceCommand(bool& isAllowed) const
    {
        return IsCommandAllowed(ZOxMiniToolbar::ToleranceCmdId, isAllowed);
    }

private:
    bool IsCommandAllowed(std::wstring_view command, bool& isAllowed) const;

    ZOxMiniToolbar* m_toolbar;
    std::wstring m_item;
};
