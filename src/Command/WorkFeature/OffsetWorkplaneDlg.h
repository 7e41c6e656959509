// The small dialog for the distance or angle of a new work plane. The preview follows what is typed.
#pragma once

#include "Control/ValueEntry/VariableEditDlg.h"
#include "VOData/Selection.h"
#include "ky/Component/Component.h"

// The texts of the dialog, which outlive it.
struct QVxOffsetWorkplaneTexts
{
    explicit QVxOffsetWorkplaneTexts(bool isAngle);

    CString prompt;
    CString value;
};

class QVxOffsetWorkplaneDlg : private QVxOffsetWorkplaneTexts, public QVxVariableEditDlg
{
    DECLARE_MESSAGE_MAP()

public:
    // The selection is what the distance is counted from.
    QVxOffsetWorkplaneDlg(const TQuRef<KYxComponent>& component, const SmartPtr<VOxSelection>& selection, bool isAngle,
                          CCmdTarget& notifyTarget);

    const SmartPtr<VOxSelection>& GetSelection() const { return m_selection; }
    bool IsAngle() const { return m_isAngle; }
    void SetMouseWheelScrollStep(double step) { m_wheelStep = step; } // of distances; 0: the wheel does nothing

    BOOL OnMouseWheel(UINT flags, short delta, CPoint point);

protected:
    void ExchangeValue(CDataExchange* exchange) override;
    void OnEditChange() override;
    void OnActiveControlChange(UINT oldId, UINT newId) override;

private:
    SmartPtr<VOxSelection> m_selection;
    bool m_isAngle;
    double m_wheelStep = 0;
};
