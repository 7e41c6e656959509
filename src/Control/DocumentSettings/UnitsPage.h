// The page of a document's settings on which its units are chosen, and how values are written.
#pragma once

#include "MFC/ComboBox.h"
#include "ZOUI/Dialogs/ExtendPropSheet.h"

#include <span>

class QVxUnitsPage : public ZOxExtendPropPage
{
    DECLARE_MESSAGE_MAP()

public:
    QVxUnitsPage(ZOxSceneDoc* document, ZOxExtendPropSheet* sheet);

    BOOL OnInitDialog() override;
    BOOL OnSetActive() override;
    BOOL OnApply() override;

protected:
    void DoDataExchange(CDataExchange* exchange) override;

private:
    // One that the document has and others can't choose stands last, and stays until the user chooses another.
    static void ShowUnit(CComboBox& list, std::span<const std::wstring_view> units, const std::wstring& current);
    static std::wstring GetUnit(const CComboBox& list, std::span<const std::wstring_view> units);

    void InitDocDefaultUnits();
    void InitDisplayTypes();
    void EnableControls(BOOL enable);
    void OnChanged();
    void OnDimDisplayTypeVal() { SetDimensionDisplay(1); }
    void OnDimDisplayTypeName() { SetDimensionDisplay(2); }
    void OnDimDisplayTypeEqn() { SetDimensionDisplay(3); }
    void OnDimDisplayTypeTol() { SetDimensionDisplay(4); }
    void OnDimDisplayTypePrecise() { SetDimensionDisplay(5); }
    void OnParaDisplayTypeValue() { SetParameterDisplay(0); }
    void OnParaDisplayTypeExpression() { SetParameterDisplay(1); }
    void SetDimensionDisplay(int type);
    void SetParameterDisplay(uint16_t type);

    ZOxSceneDoc* m_document;
    ZOxExtendPropSheet* m_sheet;
    CComboBox m_length, m_angle, m_mass, m_time, m_linearPrecision, m_angularPrecision;
    int m_dimensionDisplay = 1;      // see KYxDimensionSettings::EDisplay
    uint16_t m_parameterDisplay = 0; // see KYxUnitManager::EParameterDisplay
};
