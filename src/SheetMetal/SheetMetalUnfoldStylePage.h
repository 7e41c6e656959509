// The page on which the user edits how bent sheet metal becomes flat: with a factor, with a bend table for each
// thickness, or with equations of his own. It works on a copy, which a request of the sheet gives to the document.
#pragma once

#include "Control/Styles/StylesPropertySheet.h"
#include "QvSrv/SheetMetal/UnfoldStylePageData.h"
#include "SheetMetal/ThicknessListOwner.h"

class QVxSheetMetalUnfoldStylePage : public QVxStylesPropertyPage, public QVxThicknessListOwner
{
    DECLARE_DYNAMIC(QVxSheetMetalUnfoldStylePage)
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxSheetMetalUnfoldStylePage(ZOxSceneDoc* document);
    ~QVxSheetMetalUnfoldStylePage() override;

    // --- For the sheet
    void InitPage(const TQuRef<ZUxSheetMetalUnfoldStyle>& style); // without one the page stays as it is
    JAxResult DoRequest(ZOxSceneDoc* document, QVxStylesPropertySheet::QVxStylesRequestData& data);
    bool UpdateStyleData(bool showMessages) override;
    void SetIsDirty(bool isDirty) override;
    bool IsDirty() const override;

    // --- Checks of the bend tables, for the styles editor
    bool HasNonAscendingBendTable(CString& question); // with which the user is asked whether to save it
    bool AreBendTablesUnique() const;
    void SetSuppressBendTableCheck(bool suppress) { m_suppressesCheck = suppress; }
    void SetSaveRequested(bool isRequested) { m_isSaveRequested = isRequested; } // of the next UpdateStyleData

    // --- Bend tables
    void AddSheetForThickness(int formerRow, double thickness) override;
    void SetSheetThickness(int row, double thickness) override;
    void OnThicknessRowDeleted(int row) override;
    void FillBendTable() override;
    bool CommitBendTableEdit(bool showMessages, bool closesEditor) override;
    void CommitBendTableList(int sheet); // writes what is shown into the sheet; −1: there is none
    int GetActiveSheetIndex() const;     // −1: the active thickness has none

    // --- Custom equations
    void FillEquationList();
    void InitEquationTypeCombo();
    void InitAngleReferenceCombo();
    void ShowEquationType(); // when the method has become that of the equations

    // "0≤ β <90 deg", or without the numbers. False: an operator isn't known.
    static bool BuildBoundText(const ZUxCustomBoundedEquation& equation, bool withNumbers, std::wstring& text);
    // Whether some value of the variable lies within the bound, which is one of the unit.
    static bool IsBoundValid(const ZUxCustomBoundedEquation* equation, const ZOxSceneDoc* document,
                             const KYxUnitComplex* unit);

    BOOL PreTranslateMessage(MSG* message) override;
    BOOL OnInitDialog() override;
    void DoDataExchange(CDataExchange* exchange) override;

private:
    ZOxSceneDoc* m_document;
    QVxSheetMetalUnfoldStylePageData m_pageData;
    bool m_isDirty = false;
    bool m_suppressesCheck = false, m_isSaveRequested = false;
};
