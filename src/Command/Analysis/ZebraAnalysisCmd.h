// Stripes that seem to be mirrored by the faces: where they break, the surface has an edge or a jump in its curvature.
#pragma once

#include "Command/Analysis/AnalysisCmd.h"
#include "Command/Analysis/AnalysisDlg.h"
#include "MFC/SliderCtrl.h"
#include "Pravik/BitmapStatic.h"
#include "Pravik/Button.h"

#include <array>

class QVxATZebraCmd : public QVxATBaseCmd
{
    DECLARE_MESSAGE_MAP()

public:
    using QVxATBaseCmd::QVxATBaseCmd;

    void OnActivate() override;
};

class QVxATZebraDialog : public QVxATScopeDialog
{
    DECLARE_MESSAGE_MAP()

public:
    QVxATZebraDialog(CCmdTarget* owner, QVxATZebraData& data);

    BOOL OnInitDialog() override;

protected:
    void DoDataExchange(CDataExchange* exchange) override;
    bool IsComplete() const override; // a pattern is chosen

private:
    void OnPattern(UINT id);
    void OnHScroll(UINT code, UINT position, CWnd* bar);

    QVxATZebraData& m_zebra;
    std::array<QojButton, 3> m_patterns; // by their kind
    CSliderCtrl m_thickness, m_opacity, m_density;
    QojBitmapStatic m_picture;
};
