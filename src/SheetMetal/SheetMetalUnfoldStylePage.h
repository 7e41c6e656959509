// The page on which the user edits how bent sheet metal becomes flat: with a factor, with a bend table for each
// thickness, or with equations of his own. It works on a copy, which a request of the sheet gives to the document.
#pragma once

#include "Control/Common/ComboBoxEx.h"
#include "Control/Styles/StylesPropertySheet.h"
#include "MFC/ComboBox.h"
#include "MFC/Edit.h"
#include "Pravik/BitmapStatic.h"
#include "Pravik/Button.h"
#include "QvSrv/SheetMetal/UnfoldStylePageData.h"
#include "SheetMetal/BendTableListCtrl.h"
#include "SheetMetal/CustomEquationListCtrl.h"
#include "SheetMetal/RealListCtrl.h"

class KYxComponent;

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
    bool IsDirty() const override { return m_isDirty; }

    // --- Checks of the bend tables, for the styles editor
    bool HasNonAscendingBendTable(CString& question); // with which the user is asked whether to save it
    void SetSuppressBendTableCheck(bool suppress) { m_suppressesCheck = suppress; }
    void SetSaveRequested(bool isRequested) { m_isSaveRequested = isRequested; } // of the next UpdateStyleData

    // --- Bend tables. The page data has them; what is shown is that of the active thickness.
    void AddSheetForThickness(int formerRow, double thickness) override;
    void SetSheetThickness(int row, double thickness) override;
    void OnThicknessRowDeleted(int row) override;
    void FillBendTable() override;
    std::wstring WithoutUnit(const std::wstring& text) const override;
    bool CommitBendTableEdit(bool showMessages, bool closesEditor) override;
    int GetActiveSheetIndex() const; // −1: the active row has none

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

    // --- For other modules
    bool AreBendTablesUnique() const { return m_suppressesCheck || !FindRepetition(); }

private:
    using PageData = QVxSheetMetalUnfoldStylePageData;

    // --- The page as a whole
    void ShowData();
    void ShowMethod(); // only the controls that it needs, each in its place
    void PlaceFactors();
    CRect GetItemRect(UINT id) const;
    void MoveItem(UINT id, int left, int top);
    void StretchItem(UINT id, int width, int height, int below); // to the page's lower right corner
    void ShowAngleSide();
    uint32_t FindRepetition() const;  // in the tables that are saved: a message, or 0
    PageData GetDataOfMethod() const; // what the other methods need has its default values there
    bool IsEditValid(QVxRealEditCtrlEx& edit, bool showMessages);
    void Store(const std::function<void()>& change); // an edit, if it changes something
    void TakeFactor(QVxRealEditCtrlEx& edit, void (PageData::*set)(const std::wstring&));
    void TakeTolerance(QVxRealEditCtrlEx& edit, void (PageData::*set)(double));

    void OnPaint();
    void OnSize(UINT type, int width, int height);
    void OnSelchangeMethod();
    void OnSelchangeUnit();
    void OnAngleSide();
    void OnChangeFactor() { TakeFactor(m_factor, &PageData::SetKFactorLinear); }
    void OnChangeBackup() { TakeFactor(m_backup, &PageData::SetKFactorBackup); }
    void OnChangeSpline() { TakeFactor(m_spline, &PageData::SetSplineFactor); }
    void OnChangeThicknessTolerance() { TakeTolerance(m_thicknessTolerance, &PageData::SetThicknessTolerance); }
    void OnChangeRadiusTolerance() { TakeTolerance(m_radiusTolerance, &PageData::SetRadiiTolerance); }
    void OnChangeAngleTolerance() { TakeTolerance(m_angleTolerance, &PageData::SetAngleTolerance); }
    void OnExport();

    // --- The bend table that is shown
    ZUxBendTableSheet* GetShownTable() { return m_pageData.GetBendTableSheet(size_t(m_shownSheet)); }
    void ReplaceShownTable(const ZUxBendTableSheet& table); // an edit of the user's
    void BeginCellEdit(VEQxCellPosition cell);
    void PlaceCellEditor();
    void CloseCellEditor();
    bool OnCellEditorKey(UINT key);
    void PasteTable();
    void PasteAtCell(VEQxCellPosition cell);

    // --- The equations
    void UpdateEquationPicture(int type, bool isBendingAngle);
    void OnSelchangeEquationType();
    void OnSelchangeAngleReference();
    bool IsEquation(int row) const;
    LRESULT OnCellDoubleClick(WPARAM, LPARAM cell);
    void OnEquationRightClick(const VEQxRightClick& click);
    void OnEquationCommand(UINT id);
    void ChangeEquations(const std::function<void()>& change); // they are sorted afterwards
    void FocusEquation(const ZUxCustomBoundedEquation& equation, int column);
    bool AreEquationsRight(bool showMessages); // do they give what they are for
    KYxUnitComplex GetEquationUnit(const KYxComponent& component) const;
    void EditEquation(size_t row);
    void EditBound(size_t row);

    // --- Clicks and commands of both lists
    LRESULT OnCellClick(WPARAM, LPARAM cell);
    LRESULT OnCellRightClick(WPARAM, LPARAM click);
    LRESULT OnHeaderClick(WPARAM, LPARAM cell);
    void OnTableScrolled(NMHDR* header, LRESULT* result);
    void OnCellTyping();
    void OnTableCommand(UINT id);

    ZOxSceneDoc* m_document;
    PageData m_pageData;
    CSize m_margins; // between the lists and the page's lower right corner
    bool m_isDirty = false;
    bool m_isShowing = false; // values of the page data, which are no edits
    bool m_suppressesCheck = false, m_isSaveRequested = false;

    QVxComboBoxEx m_method;
    QVxRealEditCtrlEx m_factor, m_backup, m_spline;
    QVxRealEditCtrlEx m_thicknessTolerance, m_radiusTolerance, m_angleTolerance;
    CComboBox m_unit;
    QojButton m_outerAngle, m_innerAngle;
    QojBitmapStatic m_bendPicture;

    QVxRealListCtrl m_thicknesses;
    QVxBendTableListCtrl m_table;
    int m_shownSheet = -1; // of the page data
    CEdit m_cellEditor;    // has a window while a cell is edited
    VEQxCellPosition m_edited, m_context;
    bool m_wasDirty = false; // before the cell was edited

    QVxComboBoxEx m_equationType;
    CComboBox m_angleReference;
    QojBitmapStatic m_equationPicture;
    QVxCustomEquationListCtrl m_equations;
};
