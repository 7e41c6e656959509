/*
 * Declares the dialog that edits the settings of a curvature analysis, with sliders for its combs
 * and for its lines, while the base class deals with what the analysis covers. The data is held by
 * reference and has to outlive the dialog.
 */
#pragma once

#include "Command/Analysis/AnalysisDlg.h"
#include "Command/Analysis/CombSliders.h"
#include "Pravik/BitmapStatic.h"

#include <array>

class QVxATCurvatureDialog : public QVxATScopeDialog
{
    DECLARE_MESSAGE_MAP()

public:
    QVxATCurvatureDialog(QVxATCmdState& owner, QVxATCurvatureData& data);

    BOOL OnInitDialog() override;

protected:
    void DoDataExchange(CDataExchange* exchange) override;
    BOOL OnNotify(WPARAM wParam, LPARAM lParam, LRESULT* result) override;
    uint32_t GetFaceKinds() const override;
    void OnScopeChanged() override;

private:
    void RefreshSurfaceControls();
    void OnHScroll(UINT code, UINT position, CWnd* bar);
    void OnEdges();
    void OnDirections();

    QVxATCurvatureData& m_data;
    QVxCombSliders m_combs;
    CSliderCtrl m_lines;
    std::array<QojBitmapStatic, 6> m_pictures;
};
