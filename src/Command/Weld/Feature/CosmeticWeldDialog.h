// The dialog of cosmetic welds, which are only drawn along edges.
#pragma once

#include "Command/Weld/Feature/BeadEdit.h"
#include "Command/Weld/Feature/WeldAnnotationBaseDlg.h"

// Keeps references to the weld data and its owner through the base class, so both must outlive the
// dialog. The three mode handlers all go through ChooseMode, which never receives two true flags.
class QVxCosmeticWeldDialog : public QVxWeldAnnotationBaseDlg
{
    DECLARE_DYNAMIC(QVxCosmeticWeldDialog)
    DECLARE_MESSAGE_MAP()

public:
    QVxCosmeticWeldDialog(QVxWeldData& data, QVxWeldDialogState* owner, CWnd* parent = nullptr);

    QVxSelectButton& GetSel1Button() { return m_select; }
    QVxSelectButton& GetFromSelButton() { return m_from; }
    QVxSelectButton& GetToSelButton() { return m_to; }
    void ShowHideControls();

    BOOL OnInitDialog() override;

    // --- For other modules
    void SetSelectionBtn1State(bool isDown) { m_select.SetDownState(isDown); }
    void SetFromButtonState(bool isDown) { m_from.SetDownState(isDown); }
    void SetToButtonState(bool isDown) { m_to.SetDownState(isDown); }

protected:
    void DoDataExchange(CDataExchange* exchange) override;
    void OnExtentsChanged() override;
    void OnApply() override;
    bool UpdatesPreviewAfter(UINT selectButton) const override;

private:
    void OnEdgeSelMode() { ChooseMode(false, false); }
    void OnChainSelMode() { ChooseMode(true, false); }
    void OnLoopSelMode() { ChooseMode(false, true); }
    void ChooseMode(bool picksChains, bool picksLoops);
    void OnChangeCrossSectionArea();
    void ShowArea();

    // Bound in the constructor to the buttons that AddSelectButton returns; this class does not
    // delete them.
    QVxSelectButton &m_select, &m_from, &m_to;
    QojBitmapStatic m_picture;
    QVxBeadEdit m_area;
    // Starts true so that a change notice arriving before the first value is shown cannot
    // overwrite the data.
    bool m_isShowing = true; // what the data say
};
