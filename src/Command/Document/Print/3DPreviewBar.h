// The bar above the preview of a 3D print: what the file is going to hold, and the ways out of the preview.
#pragma once

#include "MFC/DialogBar.h"
#include "MFC/Edit.h"
#include "MFC/ToolTipCtrl.h"
#include "Pravik/Button.h"
#include "ZOUI/Controls/ComboBox.h"

class CCmdUI;

class QVx3DPreviewBar : public CDialogBar
{
    DECLARE_DYNAMIC(QVx3DPreviewBar)
    DECLARE_MESSAGE_MAP()

public:
    void UpdateFacetAndSizeTexts();

    static CString FormatCount(uint32_t count); // with the separator of thousands of the C runtime's locale
    static CString FormatFileSize(uint32_t bytes);

    BOOL OnInitDialog() override;
    BOOL PreTranslateMessage(MSG* message) override;
    void OnUpdateCmdUI(CFrameWnd* frame, BOOL disableIfNoHandler) override;

protected:
    void DoDataExchange(CDataExchange* exchange) override;

private:
    void FillComponentList(uint32_t index);
    void ShowComponent(uint32_t index);
    CString GetFileType() const;

    void OnSend();
    void OnSaveCopy();
    void OnOptions();
    void OnClosePreview();
    void OnPrevious();
    void OnNext();
    void OnComponentChosen();
    void OnEdges();
    void OnHelp();
    void OnUpdateOfJob(CCmdUI* ui);
    void OnUpdatePrevious(CCmdUI* ui);
    void OnUpdateNext(CCmdUI* ui);

    CComboBox m_fileType;
    ZOxComboBoxWithTip m_component;
    CEdit m_facets, m_fileSize;
    QojButton m_send, m_saveCopy, m_previous, m_next, m_edges, m_help;
    CToolTipCtrl m_toolTip;
    bool m_showsEdges = false;
};
