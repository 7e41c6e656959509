// A value edit for dialogs and pages that work with values instead of texts: it keeps the last one that was taken, says
// at once what is wrong with the next, and tells the dialog of it.
#pragma once

#include "Control/ValueEntry/CommittingCtrl.h"
#include "Control/ValueEntry/RealEditCtrl.h"

class QVxRealEditCtrlEx : public QVxRealEditCtrl, public QVxCommittingCtrl
{
    DECLARE_MESSAGE_MAP()

public:
    // A length as the drawing standard of the active document writes it.
    explicit QVxRealEditCtrlEx(UINT spinId = 0, const CString& mruKey = {}, const CString& mruValue = {});
    explicit QVxRealEditCtrlEx(const KYxUnitComplex& expectedUnit, EValueType valueType = Length, UINT spinId = 0,
                               const CString& mruKey = {}, const CString& mruValue = {});
    QVxRealEditCtrlEx(const TQuRef<KYxFragment>& fragment, CString& name, CString& valueText,
                      const TQuRef<KYxUnitManager>& unitManager, const KYxUnitComplex& expectedUnit,
                      EValueType valueType = Length, UINT spinId = 0, const CString& mruKey = {},
                      const CString& mruValue = {});

    // Takes the place of the dialog's item. The dialog hears of changes of the text, or only of those of the value.
    bool Attach(UINT id, CWnd* parent, bool notifyOnChange = true);

    // With a format of its own, values have no more digits than it says; null: those of the document. The mode is a
    // KYxUnitSimple::UnitDisplayMode.
    void SetFormatSettings(bool hasOwnFormat, const KYxUnitDisplaySettings* settings, int mode);
    void RefreshFormatByStandard(); // which may have changed

    using QVxRealEditCtrl::SetValue;
    void SetValue(double value) override;
    bool GetValueAsReal(double& value) override; // false, with the last value, when the text is wrong
    void SetExpectedUnit(const KYxUnitComplex& unit) override;
    void Refresh(bool askDialog); // shows the last value, or the dialog's
    virtual void SetCommittedText(const CString& text);
    virtual bool IsFreeTextAllowed() const { return m_isFreeTextAllowed; } // otherwise it can't name parameters
    virtual void SetFreeTextAllowed(bool allowed) { m_isFreeTextAllowed = allowed; }

    std::wstring FindFault() override;
    bool IsValid(bool showErrors) override;
    bool OnEndEditHandler(bool commit) override;

    // For presets: the dialog may change the text, and hears that it is done.
    bool SetText(const CString& text) override;

protected:
    void Initialize() override;
    bool OnKeyDownMessage(MSG* message) override;
    bool OnChange() override;

    bool IsEdited() const override;
    bool CommitOnLeaving() override;

private:
    BOOL OnKillFocus();
    void ShowLastValue();
    bool Commit();
    void GoBack();

    bool m_notifiesOfValuesOnly = true;
    bool m_followsStandard = false; // in its unit of length and its format
    bool m_hasOwnFormat = true;
    std::optional<KYxUnitDisplaySettings> m_displaySettings;
    int m_displayMode = KYxUnitSimple::ValueWithUnit;
    bool m_isFreeTextAllowed = true;

    CString m_committedText;
    double m_committedValue = 0;
    double m_lastValue = 0; // that the dialog has heard of
    bool m_isRefreshing = false;
};
