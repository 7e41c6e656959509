// The list of a document's standard tolerances of lengths, or of angles: a tolerance for each precision, and a last row
// that asks for a further one.
#pragma once

#include "Control/DocumentSettings/SettingEdit.h"
#include "Control/Picker/ListCtrlExtended.h"
#include "MFC/ComboBox.h"
#include "QvSrv/Dimension/TolerancePageReq.h"

// The titles are grey while the list can't be used.
class QVxDimTextHeaderCtrl : public CHeaderCtrl
{
public:
    bool SubclassHeaderCtrl(CHeaderCtrl* header);
    void DrawItem(DRAWITEMSTRUCT* draw) override;
};

class QVxStandardToleranceListCtrl : public QVxListCtrlExtended
{
    DECLARE_MESSAGE_MAP()

public:
    enum EKind
    {
        Linear,
        Angular,
    };

    QVxStandardToleranceListCtrl(const TQuRef<KYxUnitManager>& units, QVxTolerancePageData& data, EKind kind,
                                 std::function<void()> onChanged);

    static std::wstring GetPrecisionSample(int decimals); // "0.", "0.1", "0.12", …

    void ShowTolerances();
    bool CommitEdit(); // false: what is typed is no tolerance, and the user is back at it

protected:
    void Initialize() override;
    void OnMakeNewItem() override;
    void OnRemoveItem(int row) override { OnDeleteRow(row); }

private:
    QVxStandardTolerance* GetTolerance(int row) const; // null for the last row
    bool Exists(int precision) const;
    void ShowRow(int row);
    void OnDeleteRow(int row);

    void OnGetCellEditor(NMHDR* header, LRESULT* result);
    void OnReleaseCellEditor(NMHDR* header, LRESULT* result);
    void CreatePrecisionEditor(const CRect& cell, const QVxStandardTolerance& tolerance);
    void CreateValueEditor(const CRect& cell, const QVxStandardTolerance& tolerance);
    void OnPrecisionChosen() { EndEditCell(TRUE); }
    void OnRButtonDown(UINT keys, CPoint point);
    void OnDeleteCommand() { OnDeleteRow(GetActiveRow()); }

    QVxTolerancePageData& m_data;
    const EKind m_kind;
    const std::function<void()> m_onChanged;
    CComboBox m_precision;
    QVxSettingEdit<QVxRealEditCtrl> m_value;
    QVxDimTextHeaderCtrl m_header;
    bool m_isCommitting = false;
    int m_refusedRow = -1; // whose tolerance was no tolerance when the user confirmed the page
};
