// The page on which the user adds and changes the layers of a drawing. All edits together are one undo step.
#pragma once

#include "Layers/Commands/LayersListCtrl.h"
#include "Layers/Commands/RequestsPage.h"

class QVxEditLayersPage : public QVxRequestsPage, public QVxLayersListHost
{
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxEditLayersPage(ZOxSceneDoc* document);
    QVxEditLayersPage(UINT templateId, ZOxSceneDoc* document);

    void AddLayer() { m_list.AddLayer(); }
    bool AddToStandard() const override { return m_standardBox.GetCheck() == BST_CHECKED; }
    void NewLayerAdded() override { m_hasNewLayer = true; }
    void InitStyle(const TQuRef<KUxLayerStyle>& layer); // selects it

    JAxResult ApplyRequests() override;
    void ClearRequests() override;
    JAxResult DoRequest(QVxStylesPropertySheet::QVxStylesRequestData& data);

    bool IsDirty() const override; // ends the edit of a cell
    void OnRefreshDialog() override { m_list.Refresh(); }

    BOOL OnInitDialog() override;
    void OnOK() override;

protected:
    void DoDataExchange(CDataExchange* exchange) override;

private:
    void Renew(); // without any edit
    void OnSize(UINT type, int width, int height);
    void OnAddStandardClick();

    mutable QVxLayersListCtrl m_list;
    CButton m_standardBox;
    CSize m_listMargin{-1, -1}; // right of the list and below it
    int m_boxOffset = -1;       // of the check box above the lower edge
    bool m_hasNewLayer = false; // since the last commit
    SmartPtr<ZOxCompositChangeRequest> m_request;
    TQuRef<KUxLayerStyle> m_layer;

    static bool s_addsToStandard; // as the user left the check box
};

class QVxEditLayersSheet : public QVxRequestsSheet
{
    DECLARE_DYNAMIC(QVxEditLayersSheet)

public:
    explicit QVxEditLayersSheet(ZOxSceneDoc* document);

    JAxResult DoRequest(ZOxSceneDoc* document, QVxStylesRequestData& data) override { return m_page.DoRequest(data); }
    using QVxStylesPropertySheet::CreateNewStyle;
    void CreateNewStyle(const TQuRef<ZOxStyle>& source) override { m_page.AddLayer(); }

private:
    void ShowStyle() override { m_page.InitStyle(TQuRefCast<KUxLayerStyle>(GetStyle())); }

    QVxEditLayersPage m_page;
};

class QVxEditLayersDlg : public QVxRequestsDlg
{
public:
    explicit QVxEditLayersDlg(ZOxSceneDoc* document);
};
