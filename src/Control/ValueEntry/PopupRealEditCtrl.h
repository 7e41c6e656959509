// A value edit with a menu: it measures, shows dimensions, lists parameters, sets the tolerance, and offers recent
// values.
#pragma once

#include "Control/ValueEntry/RealEditCtrlBase.h"

class QVxPopupRealEditCtrl : public QVxRealEditCtrlBase
{
public:
    // --- What the menu offers
    void SetAllowCopyPaste(bool allow) { m_allowCopyPaste = allow; }
    void SetAllowShowDimsCommand(bool allow) { m_allowShowDimensions = allow; }
    void SetAllowMeasureCommand(bool allow) { m_allowMeasure = allow; }
    void SetAllowListParamCommand(bool allow) { m_allowListParameters = allow; }
    void SetAllowParams(bool allow) { m_allowParameters = allow; }
    bool GetDrawingDimEdit() const { return m_isDrawingDimension; } // which nothing in the view can be measured for
    void SetDrawingDimEdit(bool isOne) { m_isDrawingDimension = isOne; }
    // Whose parameters are offered, if they aren't those of the fragment.
    void SetParamLookupFragment(const TQuRef<KYxFragment>& fragment) { m_parameterFragment = fragment; }
    void SetOptionalParam(const CString& label, const CString& value); // one more entry, and its text
    bool NotifyForFlyout() const { return m_notifiesForMenu; }
    void NotifyForFlyout(bool notify) { m_notifiesForMenu = notify; }

    uint32_t GetParsingDlgMessage() const;
    uint32_t GetRangeDlgMessage() const { return m_rangeMessage; }

    size_t GetPopupMRUItems(RECMenuData* menu) override;

    // --- For derived edits
    virtual bool AppendExtraMenus(RECMenuData& /*menu*/) const { return false; }
    virtual void OnExtraMenus(int /*command*/) {}

    // --- For other modules
    void SetParsingDlgMessage(uint32_t message) { m_parsingMessage = message; }
    void SetRangeDlgMessage(uint32_t message) { m_rangeMessage = message; }

protected:
    QVxPopupRealEditCtrl(const TQuRef<KYxFragment>& fragment, CString* name, CString* valueText,
                         const TQuRef<KYxUnitManager>& unitManager, const KYxUnitComplex& expectedUnit,
                         EValueType valueType, const CString& mruKey, const CString& mruValue);

    static bool IsRecentValue(UINT command);
    const TQuRef<KYxFragment>& GetListedFragment() const;
    void RunMenuCommand(int command, const RECMenuData& menu); // 0: the menu closed without a choice
    void ReplaceValue(const CString& value);                   // also a display text
    void TakeRecentValue(const CString& value);

    virtual QVxSendRVECData& MakeMeasureRequest() = 0;
    virtual void ListParameters() = 0; // lets the user choose one for the text
    virtual void CopySelection() = 0;
    virtual void PasteClipboard() = 0;

private:
    bool AppendLengthDisplays(RECMenuData& menu, bool needsSeparator) const;
    void ChangeLengthDisplay(KYxUnit::EnglishLengthDisplay display);
    std::vector<std::wstring> GetStoredValues();
    void ValidateMRUValues(std::vector<std::wstring>& values); // leaves those that could be typed now
    bool IsTargetAbleTo(UINT id) const;                        // carry out a command of the menu

    TQuRef<KYxFragment> m_parameterFragment;
    bool m_allowCopyPaste = false;
    bool m_allowShowDimensions = true;
    bool m_allowMeasure = true;
    bool m_allowListParameters = true;
    bool m_allowParameters = true;
    bool m_isDrawingDimension = false;
    bool m_notifiesForMenu = false;
    CString m_optionalLabel, m_optionalValue;
    uint32_t m_parsingMessage = 0; // 0: the usual one
    uint32_t m_rangeMessage;
};
