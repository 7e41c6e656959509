// The dialog of fillet welds: which faces a bead joins, how large it is, and how far it goes.
#pragma once

#include "Command/Weld/Feature/BeadEdit.h"
#include "Command/Weld/Feature/WeldAnnotationBaseDlg.h"

class QVxFilletWeldDialog : public QVxWeldAnnotationBaseDlg
{
    DECLARE_DYNAMIC(QVxFilletWeldDialog)
    DECLARE_MESSAGE_MAP()

public:
    QVxFilletWeldDialog(QVxWeldData& data, QVxWeldDialogState* owner, CWnd* parent = nullptr);
    ~QVxFilletWeldDialog() override;

    QVxSelectButton& GetSel1Button() { return m_select1; }
    QVxSelectButton& GetSel2Button() { return m_select2; }
    QVxSelectButton& GetFromSelButton() { return m_from; }
    QVxSelectButton& GetToSelButton() { return m_to; }
    void UpdateOKApplyButton(bool on);
    void UpdateFlipDirection();
    bool IsEnableNewUI() const;

    BOOL OnInitDialog() override;
    void OnDestroy();

    // --- For other modules
    void SetSelectionBtn1State(bool isDown) { m_select1.SetDownState(isDown); }
    void SetSelectionBtn2State(bool isDown) { m_select2.SetDownState(isDown); }
    void SetFromButtonState(bool isDown) { m_from.SetDownState(isDown); }
    void SetToButtonState(bool isDown) { m_to.SetDownState(isDown); }
    void EnableChainButton(bool on);
    void EnableControlsIfClosedSegments(bool on); // a closed seam has no ends
    bool IsLengthFieldEnabled() const;
    void UpdateBeadLength(); // the data have another one
    bool IsIntermittent() const;

protected:
    void DoDataExchange(CDataExchange* exchange) override;
    BOOL OnCommand(WPARAM wParam, LPARAM lParam) override;
    void OnActiveControlChange(UINT oldId, UINT newId) override;
    void OnApply() override;
    BOOL OnPickedBitmap(QVxPickedBitmap* picked) override;

private:
    QVxBeadEdit& Edit(UINT id) const;
    void InitIntermittency();
    void InitFromFeature();
    void ShowBead();
    void ShowHideLegLength();
    void ShowHideTerminations();
    void ShowUsualOffset();
    void UpdateContourOffset(); // there is one only where the contour is curved
    void OnBeadEdited(QVxBeadEdit& edit);
    void OnFilletChain();
    void OnFilletWeldDirFlip();
    void OnExtentsChanged() override;

    QVxSelectButton &m_select1, &m_select2, &m_from, &m_to;
    std::vector<std::unique_ptr<QVxBeadEdit>> m_edits;
    QVxBitmapPopup m_contour;
    QojButton m_legs, m_throat, m_flip;
    QojBitmapStatic m_picture;
    QVxWeldData::EWeldExtentType m_initialExtent = QVxWeldData::ThroughAll;
    bool m_isShowing = false; // what the data say
};
