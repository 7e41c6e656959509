// How the tolerance of one dimension is written, and how large it is: a method with deviations, limits, or the classes
// of a fit. It also lets the user write another value than the model has, and choose how many decimals there are.
//
// Each change goes into the dimension's box state at once. Lengths are centimetres, angles radians; the fields show
// them in the unit of the dimension.
#pragma once

#include "Control/Dimension/FitCombo.h"
#include "Control/Picker/PrecisionCombo.h"
#include "Control/ValueEntry/RealEditCtrlEx.h"
#include "MFC/ListBox.h"
#include "Pravik/Button.h"
#include "ZOUI/Dialogs/PropertySheet.h"
#include "Ze/Annotation/FormattedDimBoxState.h"
#include "Ze/DimensionStyle.h"

#include <array>

class QVxDimFormatDlg;
class QVxDimFormatInspectionPage;

class QVxDimFormatTolerancePage : public ZOxPropertyPage
{
    DECLARE_DYNAMIC(QVxDimFormatTolerancePage)
    DECLARE_MESSAGE_MAP()

public:
    QVxDimFormatTolerancePage(QVxDimFormatDlg& dialog, QVxDimFormatInspectionPage& inspection);

    // --- What the user has chosen; also when the page was never shown
    int GetTolMethod() const { return m_method; } // ZExDimStyle::eTolMethod
    std::wstring GetTolMethodName() const;
    double GetDimValue() const { return m_value; }
    bool IsDimValueModified() const { return m_isOverridden; } // it isn't that of the model
    double GetTolMaximum() const;                              // with their signs, as the method has them
    double GetTolMinimum() const;
    bool GetTolMaxSignPlus() const { return m_upper.isPlus; }
    bool GetTolMinSignPlus() const { return m_lower.isPlus; }
    std::wstring GetHole() const; // the only class of a fit, too
    const std::wstring& GetShaft() const { return m_shaft; }
    int GetPrimaryPrecision() const { return m_precisions[Primary].value; }
    int GetPrimaryTolPrecision() const { return m_precisions[PrimaryTolerance].value; }
    int GetAltUnitPrecision() const { return m_precisions[Alternate].value; }
    int GetAltUnitTolPrecision() const { return m_precisions[AlternateTolerance].value; }
    bool GetLeadingZero() const { return m_box->HasDisplay(ZExFormattedDimBoxState::LeadingZero); }
    bool GetTrailingZero() const { return m_box->HasDisplay(ZExFormattedDimBoxState::TrailingZero); }

    // --- Whether it differs from what the dimension had
    bool IsTolMethodModified() const { return m_method != m_initial.method; }
    bool IsTolMaximumModified() const;
    bool IsTolMinimumModified() const;
    bool IsTolMaxSignPlusModified() const;
    bool IsTolMinSignPlusModified() const;
    bool IsHoleModified() const { return UsingHoleToleranceMethod() && GetHole() != m_initial.hole; }
    bool IsShaftModified() const { return UsingHoleToleranceMethod() && m_shaft != m_initial.shaft; }
    bool IsPrimaryPrecisionModified() const { return m_precisions[Primary].IsModified(); }
    bool IsPrimaryTolPrecisionModified() const { return m_precisions[PrimaryTolerance].IsModified(); }
    bool IsAltUnitPrecisionModified() const { return m_precisions[Alternate].IsModified(); }
    bool IsAltUnitTolPrecisionModified() const { return m_precisions[AlternateTolerance].IsModified(); }
    bool IsLeadingZeroModified() const { return false; } // the style has them
    bool IsTrailingZeroModified() const { return false; }

    // --- For the dialog and the page beside this one
    bool UsingHoleToleranceMethod() const; // the method is a fit
    bool ValidateData(); // for OK; tells the user when the size has no such class, or the limits can't be
    void ResetMethodForInspectionDim(); // an inspected dimension is neither basic nor a reference

    BOOL OnInitDialog() override;

    // --- For other modules
    void SetInitialFocus();

protected:
    void DoDataExchange(CDataExchange* exchange) override;

private:
    // The sign counts for 0 too, since the user may go on typing.
    struct Deviation
    {
        double size = 0;
        bool isPlus = true;

        double Value() const { return isPlus ? size : 0 - size; }
    };
    struct Precision
    {
        int value = 0, initial = 0;

        bool IsModified() const { return value != initial; }
    };
    enum EPrecision
    {
        Primary,
        PrimaryTolerance,
        Alternate,
        AlternateTolerance,
        PrecisionCount,
    };

    // --- Values
    void InitValues();
    void InitClasses(const std::wstring& hole, const std::wstring& shaft);
    void InitEdits();
    static Deviation ExtractMaxTolSign(double value, const Deviation& before, bool keep);
    static Deviation ExtractMinTolSign(double value, const Deviation& before, bool keep);
    bool ShowsLimits() const;       // the value together with its deviation
    bool HasOneClass() const;       // a fit of a hole or a shaft, not of both
    void ComputeDataValues();       // what the fields show
    void ComputeCurrentTolerance(); // from what the fields show
    void ApplyStyle();

    // --- Controls
    void InitLists();
    void UpdateDialog();
    void UpdateDisplayPrecision();
    void ShowWrittenFractions();
    void UpdatePlusMinus();
    void EnableControls();
    int GetMethodFromSelectionIndex(int index) const;
    int GetSelectionIndexFromMethod(int method) const;

    void OnChangeMethod();
    void OnChangePrecision() { TakePrecision(Primary); }
    void OnChangeTolPrecision() { TakePrecision(PrimaryTolerance); }
    void OnChangeAltPrecision() { TakePrecision(Alternate); }
    void OnChangeAltTolPrecision() { TakePrecision(AlternateTolerance); }
    void TakePrecision(EPrecision which);
    void OnChangeUpperSign() { FlipSign(m_upper); }
    void OnChangeLowerSign() { FlipSign(m_lower); }
    void FlipSign(Deviation& deviation);
    void OnChangeEnableOverride();
    double* FindShownValue(UINT id); // null: there is no such field
    LRESULT OnGetValueHandler(WPARAM id, LPARAM data);
    LRESULT OnSetValueHandler(WPARAM id, LPARAM data);
    LRESULT OnSetFocusHandler(WPARAM id, LPARAM data);

    // --- Fits (DimFormatToleranceFits.cpp)
    void TakeFromTables();
    void ValidateToleranceZones(double oldSize, double newSize); // when a fit gets another value
    void ValidateToleranceCtrls();
    void ChooseClass(bool isHole);
    void OnChangeHole() { ChooseClass(true); }
    void OnChangeShaft() { ChooseClass(false); }
    void OnEditUpdateHole()
    {
        if (m_holes.SelectTyped())
            ChooseClass(true);
    }
    void OnEditUpdateShaft()
    {
        if (m_shafts.SelectTyped())
            ChooseClass(false);
    }

    QVxDimFormatDlg& m_dialog;
    QVxDimFormatInspectionPage& m_inspection;
    const TQuRef<ZExFormattedDimBoxState> m_box;
    const SmartPtr<ZExDimensionStyleWrapper> m_style;

    // --- Controls
    CListBox m_methods;
    std::array<QVxPrecisionCombo, PrecisionCount> m_precisionBoxes;
    QojButton m_upperSign, m_lowerSign, m_override;
    QVxRealEditCtrlEx m_valueEdit, m_modelValueEdit, m_upperEdit, m_lowerEdit;
    QVxFitCombo m_holes{true}, m_shafts{false};
    const std::wstring m_none; // stands for no class
    std::vector<std::wstring> m_methodNames;
    bool m_isUpdating = false; // the page itself changes its controls

    // --- Values
    int m_method = ZExDimStyle::ePlain;
    double m_modelValue = 0;
    double m_value = 0; // that is written
    bool m_isOverridden = false;
    Deviation m_upper, m_lower;
    double m_upperField = 0, m_lowerField = 0; // what the fields show: deviations or limits
    std::array<Precision, PrecisionCount> m_precisions;
    std::wstring m_hole, m_shaft; // empty: no class
    bool m_isHoleInUse = false;   // it gives the deviations, otherwise the shaft does
    struct
    {
        int method = 0;
        double upper = 0, lower = 0;
        bool isUpperPlus = true, isLowerPlus = false;
        std::wstring hole{}, shaft{};
    } m_initial;
};
