// The dialog beside the view in which the loops of a section are listed, and its properties are told.
//
// At first only the upper half is seen, until there is something to tell.
#pragma once

#include "Command/MassProperties/Moments/LoopListCtrl.h"
#include "MFC/ComboBox.h"
#include "MFC/Edit.h"
#include "QvSrv/Moments/MomentData.h"
#include "WJ/Dialog.h"
#include "ZOUI/Controls/SizeGrip.h"

class QVxMeasureMomentDlgState;

class QVxMeasureMomentDlg : public QVxDialog
{
    DECLARE_MESSAGE_MAP()

public:
    QVxMeasureMomentDlg(QVxMeasureMomentDlgState& state, QVxMomentData& data);

    // --- From the step
    void OnLoopSetAdded(QVxMomentLoopSet& set); // gets its name and its row
    void OnLoopsChanged();                      // by a pick
    void DeleteLoopRow(int row);
    void OnModelChanged(); // what is told follows it

    BOOL OnInitDialog() override;
    BOOL PreTranslateMessage(MSG* message) override;

protected:
    void DoDataExchange(CDataExchange* exchange) override;
    std::span<const QVxDialogContextualCommandPair> GetContextualCommands() const override;

private:
    void OnCompute();
    void OnUnitChanged();
    void OnRowDeleted(NMHDR* header, LRESULT* result);
    void OnRowChosen(NMHDR* header, LRESULT* result);
    void OnSize(UINT type, int width, int height);
    void OnSizing(UINT side, RECT* rect);

    void Collapse(bool collapse);
    void OfferUnits();
    void ShowEmpty(); // once the last loop has gone
    void ShowResult(bool isKnown);
    std::wstring Describe() const;
    std::wstring DescribeIn(bool isDocumentUnit) const;

    QVxMeasureMomentDlgState& m_state;
    QVxMomentData& m_data;
    CComboBox m_units;
    QVxLoopListCtrl m_loops;
    CEdit m_result;
    ZOxSizeGrip m_grip;
    int m_nextLoop = 1; // in names
    bool m_isCollapsed = false;
    CSize m_smallest; // of the window
};
