// The dialog of the cross-section analysis. It has two kinds: one section, which can be dragged, or a series of them
// with limits for the thickness of walls, and the list of what was found.
#pragma once

#include "Command/Analysis/AnalysisDlg.h"
#include "Command/Analysis/CrossSection/ResultPage.h"
#include "Command/Analysis/CrossSection/SectionPreview.h"
#include "MFC/Edit.h"
#include "ZOUI/Controls/SizeGrip.h"

class QVxRVECController;
struct YUxEvent;

class QVxATCrossSectionDialog : public QVxATDialog
{
    DECLARE_MESSAGE_MAP()

public:
    QVxATCrossSectionDialog(CCmdTarget* owner, QVxATCrossSectionData& data);
    ~QVxATCrossSectionDialog() override;

    BOOL CreateDlg() override;
    BOOL OnInitDialog() override;
    void OnOK() override;
    void StayOpen() override;
    UINT GetApplyButton() const override;
    void SetSliceOffset(double offset) override; // the plane is dragged

    // --- For the pages
    void UpdateApplyButtons(bool enable, bool updatesPages);
    void SetSelectButtonsDown(bool isDown);
    void StartPicking(); // with the buttons down
    void SyncDirectionButtons();
    void RefreshPreview();
    bool CanApply() const { return GetDlgItem(int(GetApplyButton()))->IsWindowEnabled(); }
    void OnApply();

protected:
    void DoDataExchange(CDataExchange* exchange) override;
    std::span<const QVxDialogContextualCommandPair> GetContextualCommands() const override;
    WindowSavedPosOption GetWindowSavedPosOptions() const override { return SavesPositionAndSize; }
    void OnActiveControlChange(UINT oldId, UINT newId) override;
    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override;

private:
    void InitLayout();
    void ActivateController(UINT editId); // does nothing for other controls
    void LayoutPages();
    void ShowKind(); // of the data
    void OnAnalysisKind();
    void ProposeDirection();
    void OnNameChange();
    LRESULT OnSelectionChanged(WPARAM wParam, LPARAM lParam);
    void OnSize(UINT type, int width, int height);
    void OnKeyInView(YUxEvent* event); // while a value edit has the picks
    void OnControllerWanted(const QVxRealEditCtrlBase* edit);
    void OnDestroy();

    bool ReadValues(); // of the visible page; false: the user knows what is wrong
    bool HasPicks() const;

    QVxATCrossSectionData& m_data;
    ZOxSimpleLayout m_layout{this};
    ZOxSizeGrip m_grip;
    CSize m_fullSize, m_collapsedSize; // of the window; the full one is as the user left it
    QojButton m_simple, m_advanced;
    QojBitmapStatic m_picture;
    CEdit m_name;
    QVxATSimpleAnalysisPage m_simplePage;
    QVxATAdvancedAnalysisPage m_advancedPage;
    QVxATAnalysisResultPage m_resultPage;
    QVxATCSPreview m_preview;
    KYxWorkReference m_proposedFor;                                   // the plane from which the direction was proposed
    std::map<UINT, std::unique_ptr<QVxRVECController>> m_controllers; // by the value edits' numbers
};
