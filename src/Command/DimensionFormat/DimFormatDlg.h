// The dialog in which the user says how one dimension is written: its text, its tolerance, and the frame of an
// inspected one.
//
// Its pages change the box state and the text that it gets at once, and Cancel leaves them so: who opens it gives it
// copies, shows these in the view, and runs a request after OK.
#pragma once

#include "Command/DimensionFormat/DimFormatInspectionPage.h"
#include "Command/DimensionFormat/DimFormatTextPage.h"
#include "Command/DimensionFormat/DimFormatTolerancePage.h"
#include "WJ/Dialog.h"
#include "tqu/PassiveOccPath.h"

class YAZxRep;

// What a request needs to know of a dimension that was edited. Lengths are centimetres.
struct QVxEditDimRequestData
{
    double value = 0;
    int method = 0; // ZExDimStyle::eTolMethod
    std::wstring methodName{};
    double upper = 0, lower = 0; // with their signs
    bool isUpperPlus = false, isLowerPlus = false;
    std::wstring hole{}, shaft{};
    bool hasLeadingZero = false, hasTrailingZero = false;
    int precision = 0, tolerancePrecision = 0, alternatePrecision = 0, alternateTolerancePrecision = 0;
    std::wstring inspectionLabel{}, inspectionRate{};
    bool isInspected = false;
    int inspectionShape = 0;

    // What the user has changed. That he has put a frame around the dimension is a change of the method.
    bool isValueOverridden = false;
    bool isMethodModified = false;
    bool isUpperModified = false, isUpperSignModified = false;
    bool isLowerModified = false, isLowerSignModified = false;
    bool isHoleModified = false, isShaftModified = false;
    bool isLeadingZeroModified = false, isTrailingZeroModified = false;
    bool isPrecisionModified = false, isTolerancePrecisionModified = false;
    bool isAlternatePrecisionModified = false, isAlternateTolerancePrecisionModified = false;
    bool isInspectionModified = false; // label, rate or shape

    bool hidesValue = false;
    bool editsOnCreate = false, isEditOnCreateModified = false;
    std::wstring presetId{}, presetName{};
};

class QVxDimFormatSheet : public ZOxPropertySheet
{
    DECLARE_DYNAMIC(QVxDimFormatSheet)

protected:
    void DoDataExchange(CDataExchange* exchange) override;
};

class QVxDimFormatDlg : public QVxDialog
{
    DECLARE_DYNAMIC(QVxDimFormatDlg)
    DECLARE_MESSAGE_MAP()

public:
    using ModelSources = std::vector<std::pair<YAZxRep*, YAZxPassiveOccPath>>; // of properties in the text

    // The string is the box state's text; see ZExFormattedDimBoxState::FillString.
    QVxDimFormatDlg(ZOxSceneDoc* document, const TQuRef<ZExFormattedDimBoxState>& box,
                    const SmartPtr<ZExDimensionStyleWrapper>& style, const TQuRef<KYxString>& text,
                    CWnd* parent = nullptr, CCmdTarget* owner = nullptr);

    // --- Set before the dialog runs
    void SetModelSources(const ModelSources& sources) { m_modelSources = sources; }
    void SetPresetId(const std::wstring& id) { m_presetId = id; } // of the preset that the text was made with
    void SetPresetName(const std::wstring& name) { m_presetName = name; }

    ZOxSceneDoc* GetDocument() const { return m_document; }
    const TQuRef<ZExFormattedDimBoxState>& GetDimBoxState() const { return m_box; }
    const SmartPtr<ZExDimensionStyleWrapper>& GetDimStyle() const { return m_style; }
    const ModelSources& GetModelSources() const { return m_modelSources; }
    const std::wstring& GetPresetId() const { return m_presetId; }
    const std::wstring& GetPresetName() const { return m_presetName; }

    // --- Results after OK
    bool GetEditDimOnCreate() const { return m_editOnCreate != BST_UNCHECKED; }
    bool IsEditDimOnCreateModified() const { return GetEditDimOnCreate() != QueryEditDimOnCreate(); }
    bool GetHideValue() const { return m_textPage.GetHideValue(); }

    double GetDimValue() const { return m_tolerancePage.GetDimValue(); }
    bool IsDimValueModified() const { return m_tolerancePage.IsDimValueModified(); }
    int GetTolMethod() const { return m_tolerancePage.GetTolMethod(); }
    std::wstring GetTolMethodName() const { return m_tolerancePage.GetTolMethodName(); }
    bool IsTolMethodModified() const // a frame around the dimension counts too
    {
        return m_tolerancePage.IsTolMethodModified() || IsInspectionDimModified();
    }
    double GetTolMaximum() const { return m_tolerancePage.GetTolMaximum(); }
    double GetTolMinimum() const { return m_tolerancePage.GetTolMinimum(); }
    bool IsTolMaximumModified() const { return m_tolerancePage.IsTolMaximumModified(); }
    bool IsTolMinimumModified() const { return m_tolerancePage.IsTolMinimumModified(); }
    bool GetTolMaxSignPlus() const { return m_tolerancePage.GetTolMaxSignPlus(); }
    bool GetTolMinSignPlus() const { return m_tolerancePage.GetTolMinSignPlus(); }
    bool IsTolMaxSignPlusModified() const { return m_tolerancePage.IsTolMaxSignPlusModified(); }
    bool IsTolMinSignPlusModified() const { return m_tolerancePage.IsTolMinSignPlusModified(); }
    std::wstring GetHole() const { return m_tolerancePage.GetHole(); }
    const std::wstring& GetShaft() const { return m_tolerancePage.GetShaft(); }
    bool IsHoleModified() const { return m_tolerancePage.IsHoleModified(); }
    bool IsShaftModified() const { return m_tolerancePage.IsShaftModified(); }

    int GetPrimaryPrecision() const { return m_tolerancePage.GetPrimaryPrecision(); }
    int GetPrimaryTolPrecision() const { return m_tolerancePage.GetPrimaryTolPrecision(); }
    int GetAltUnitPrecision() const { return m_tolerancePage.GetAltUnitPrecision(); }
    int GetAltUnitTolPrecision() const { return m_tolerancePage.GetAltUnitTolPrecision(); }
    bool IsPrimaryPrecisionModified() const { return m_tolerancePage.IsPrimaryPrecisionModified(); }
    bool IsPrimaryTolPrecisionModified() const { return m_tolerancePage.IsPrimaryTolPrecisionModified(); }
    bool IsAltUnitPrecisionModified() const { return m_tolerancePage.IsAltUnitPrecisionModified(); }
    bool IsAltUnitTolPrecisionModified() const { return m_tolerancePage.IsAltUnitTolPrecisionModified(); }
    bool GetLeadingZero() const { return m_tolerancePage.GetLeadingZero(); }
    bool GetTrailingZero() const { return m_tolerancePage.GetTrailingZero(); }
    bool IsLeadingZeroModified() const { return m_tolerancePage.IsLeadingZeroModified(); }
    bool IsTrailingZeroModified() const { return m_tolerancePage.IsTrailingZeroModified(); }

    bool GetInspectionDim() const { return m_inspectionPage.GetInspectionDim(); }
    int GetShapeType() const { return m_inspectionPage.GetShapeType(); }
    const std::wstring& GetLabelString() const { return m_inspectionPage.GetLabelString(); }
    const std::wstring& GetRateString() const { return m_inspectionPage.GetRateString(); }
    bool IsInspectionDimModified() const { return m_inspectionPage.IsInspectionDimModified(); }
    bool IsShapeTypeModified() const { return m_inspectionPage.IsShapeTypeModified(); }
    bool IsLabelStringModified() const { return m_inspectionPage.IsLabelStringModified(); }
    bool IsRateStringModified() const { return m_inspectionPage.IsRateStringModified(); }

    void SetValuesToRequestData(QVxEditDimRequestData* data) const;

    virtual void UpdateGraphics() {}                                   // box state or text have changed
    virtual bool HideBasicAndReferenceOption() const { return false; } // among the methods of tolerances
    virtual bool QueryEditDimOnCreate() const = 0;                     // whether new dimensions open this dialog

    BOOL OnInitDialog() override;
    void OnOK() override;

    // --- For other modules
    void SetEditMode(bool isEditing) { m_isEditing = isEditing; } // otherwise the dimension is new
    bool GetEditMode() const { return m_isEditing; }

protected:
    void DoDataExchange(CDataExchange* exchange) override;

private:
    void doResize();
    BOOL OnHelpInfo(HELPINFO* info) { return m_sheet.OnHelpInfo(info); }
    LRESULT OnSkipValidateHandler(WPARAM id, LPARAM data);

    ZOxSceneDoc* m_document;
    const TQuRef<ZExFormattedDimBoxState> m_box;
    const SmartPtr<ZExDimensionStyleWrapper> m_style;
    QVxDimFormatSheet m_sheet;
    QVxDimFormatTextPage m_textPage;
    QVxDimFormatTolerancePage m_tolerancePage;
    QVxDimFormatInspectionPage m_inspectionPage;
    int m_editOnCreate = BST_UNCHECKED;
    ModelSources m_modelSources;
    std::wstring m_presetId, m_presetName;
    bool m_isEditing = true;
};
