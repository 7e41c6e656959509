// A value on a page of a document's settings: an expression that is kept with its units, so that it means the same when
// the document has others.
#pragma once

#include "Control/ValueEntry/RealEditCtrlEx.h"
#include "JAx/Message.h"
#include "WyKernel/UnitEquationParser.h"

template <class Edit> class QVxSettingEdit : public Edit
{
public:
    // The message says what is wrong with a value that isn't allowed.
    QVxSettingEdit(TQuRef<KYxUnitManager> units, QVxRealEditCtrlBase::EValueType type, uint32_t faultMessage)
        : Edit(KYxUnitComplex(), type), m_faultMessage(faultMessage)
    {
        this->SetUnitManager(units);
        if constexpr (std::is_same_v<Edit, QVxRealEditCtrlEx>) // in inches a millimetre needs more decimals than usual
            this->SetFormatSettings(false, nullptr, KYxUnitSimple::ValueWithUnit);
        FollowUnits();
    }

    void Show(const std::wstring& setting, const std::wstring& usual = {}) // that is shown for an empty setting
    {
        FollowUnits();
        m_setting = setting;
        const std::wstring& shown = setting.empty() ? usual : setting;
        if constexpr (std::is_same_v<Edit, QVxRealEditCtrlEx>) {
            this->SetCommittedText(shown);
            this->Refresh(false); // in the document's unit
        } else {
            this->SetValue(CString(shown));
        }
        m_shown = this->GetValueText();
    }

    std::wstring GetSetting() const // as it was, unless the user has changed it
    {
        const std::wstring text = this->GetValueText();
        return text == m_shown
                   ? m_setting
                   : KYxUnitEquationParser::NameUnits(text, this->MakeUnitContext(), this->GetExpectedUnit());
    }

    std::wstring FindFault() override
    {
        const std::wstring fault = Edit::FindFault();
        return fault.empty() ? fault : JAxUtil::LoadJAxMessage(m_faultMessage);
    }

private:
    void FollowUnits()
    {
        if (const TQuRef<KYxUnitManager>& units = this->GetUnitManager())
            this->SetExpectedUnit(this->GetEType() == QVxRealEditCtrlBase::Angle ? units->System().Angle()
                                                                                 : units->System().Length());
    }

    const uint32_t m_faultMessage;
    std::wstring m_setting, m_shown;
};
