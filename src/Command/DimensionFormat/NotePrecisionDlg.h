// What the dialogs have in common in which users set how a note writes its values: a row for each value, with its
// precisions and its tolerance. The part with the tolerances can be folded away.
//
// Whatever the user changes is in the data of the dialog's owner at once. Cancel brings everything back.
#pragma once

#include "Control/Picker/PrecisionCombo.h"
#include "Control/ValueEntry/RealEditCtrlEx.h"
#include "MFC/ComboBox.h"
#include "Pravik/BitmapStatic.h"
#include "Pravik/Button.h"
#include "QvSrv/Dimension/DimStylesData.h"
#include "WJ/Dialog.h"

class ZOxSceneDoc;

class QVxDimPrecisionCombo : public QVxPrecisionCombo
{
public:
    void Initialize(int precision, bool isDecimal, bool isLinear) { Init(UINT(precision), isDecimal, isLinear); }
    void Show(int precision) { SetCurSel(precision); } // none when the list lacks it
};

// Fills a list with the methods that notes know; the items' data are of ZExDimStyle::eTolMethod.
void FillToleranceMethodCombo(CComboBox& combo);

class QVxNotePrecisionDlg : public QVxDialog
{
    DECLARE_MESSAGE_MAP()

public:
    // The controls of a value. Some lack those in alternate units, or those of the tolerance: 0.
    struct Row
    {
        ZExNoteValue value;
        UINT bitmap;
        uint32_t tip; // message
        UINT picture, precision, altPrecision;
        UINT hasTolerance, method, upper, lower, tolPrecision, altTolPrecision;
    };
    struct Layout
    {
        UINT templateId;
        std::span<const Row> rows; // from top to bottom, at the same distance
        ZExNoteSetting useGlobalPrecision;
        UINT globalPrecision;
        UINT expand;
        UINT precisions;      // frame around the precisions
        UINT tolerances;      // frame around the tolerances
        UINT toleranceMethod; // first label in that
    };

    // Whether the tolerances are seen is the same for all dialogs of a class.
    QVxNotePrecisionDlg(const Layout& layout, QVxDimStylesData& data, ZOxSceneDoc* document, CCmdTarget* notifyTarget,
                        CWnd* parent, bool& isExpanded);
    ~QVxNotePrecisionDlg() override;

    BOOL OnInitDialog() override;
    void OnOK() override;
    void OnCancel() override;

protected:
    struct Controls
    {
        QojBitmapStatic picture;
        QVxDimPrecisionCombo precision, altPrecision, tolPrecision, altTolPrecision;
        QojButton hasTolerance;
        CComboBox method;
        QVxRealEditCtrlEx upper, lower;
    };

    virtual int GetNoteType() const { return 0; }
    virtual double GetSize(ZExNoteValue) const { return 0; } // that the note tells; 0: none
    virtual KYxUnitPtr GetLinearUnits() const;
    virtual KYxUnitPtr GetAngularUnits() const;
    virtual bool IsToleranceFixed(const Row&) const { return false; } // the user can't say whether there is one
    virtual bool IsUsed(const Row&) const { return true; }            // others aren't seen
    virtual void OnValueTyped(size_t row) {}
    virtual void EnableControls();

    BOOL OnCommand(WPARAM wParam, LPARAM lParam) override;
    void DoDataExchange(CDataExchange* exchange) override;

    std::span<const Row> GetRows() const { return m_layout.rows; }
    double Get(const Row& row, ZExNoteAttribute attribute) const;
    // Of a fraction that nobody has chosen it is the one that the note has; −1: it has none.
    int GetPrecision(const Row& row, ZExNoteAttribute attribute) const;
    void Set(const Row& row, ZExNoteAttribute attribute, double value);
    QVxDimStylesData& GetData() const { return m_data; }
    ZOxSceneDoc* GetDocument() const { return m_document; }

    void Arrange(); // what is seen, and where
    // What was typed reaches the data before something else changes. What can't be taken stays as it is, and the user
    // is told of it, unless it can't be seen or changed any more.
    void CommitEdits();
    void RefreshEdits();

private:
    bool OnRowCommand(size_t row, UINT id, UINT code);
    void OnUseGlobalPrecision();
    void OnExpandCollapseButton();
    LRESULT OnGetValueHandler(WPARAM id, LPARAM data);
    LRESULT OnSetValueHandler(WPARAM id, LPARAM data);
    LRESULT OnSetFocusHandler(WPARAM id, LPARAM data);
    LRESULT OnSkipValidateHandler(WPARAM id, LPARAM data);

    bool IsInUnitOfStyle() const;         // lengths, and not in that of the part
    bool IsDecimal(const Row& row) const; // neither fractions nor minutes
    void InitRow(const Row& row, Controls& controls);
    void UpdateValues();
    void UpdateToleranceDisplayPrecision();
    void AdjustTooltip(const Row& row, bool isVisible);
    void Place(UINT id, bool isVisible, int right, int down, int wider = 0, int higher = 0);

    const Layout& m_layout;
    QVxDimStylesData& m_data;
    ZOxSceneDoc* const m_document;
    bool& m_isExpanded;
    std::vector<Controls> m_controls; // of the rows
    QVxDimStylesData m_before;        // the dialog opened
    std::map<UINT, CRect> m_places;   // of the controls, as long as everything is seen
    CSize m_size;                     // of the dialog then
};

// The settings with which tolerances of such a precision are shown.
KYxUnitDisplaySettings CreateToleranceDisplaySettings(const ZOxSceneDoc* document, int linearPrecision,
                                                      int angularPrecision);
