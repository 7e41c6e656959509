// The page on which the user edits object defaults: their description, and the style and the layer that new objects of
// each kind get. All edits together are one undo step.
#pragma once

#include "Layers/Commands/ObjectDefaultsListCtrl.h"
#include "Layers/Commands/RequestsPage.h"
#include "MFC/Edit.h"
#include "MFC/Static.h"
#include "Windows/SmartPtr.h"

class QVxObjectDefaultsPage : public QVxRequestsPage
{
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxObjectDefaultsPage(ZOxSceneDoc* document);
    QVxObjectDefaultsPage(UINT templateId, ZOxSceneDoc* document);
    ~QVxObjectDefaultsPage() override;

    void InitStyle(const TQuRef<KUxObjectDefaultsStyle>& style);
    void FilterChoices(uint32_t categories) { m_list.FilterChoices(categories); }
    void InitFilterChoices();
    bool CommentEdited() const;                          // the description
    void CreateNewStyle(const TQuRef<ZOxStyle>& copied); // with the next commit, which names it

    JAxResult ApplyRequests() override;
    void ClearRequests() override;
    JAxResult DoRequest(QVxStylesPropertySheet::QVxStylesRequestData& data);

    bool IsDirty() const override; // ends the edit of a cell

    BOOL OnInitDialog() override;
    void OnOK() override;

protected:
    void DoDataExchange(CDataExchange* exchange) override;

private:
    void Renew(); // without any edit
    void ShowDescription();
    void SelectFilter(uint32_t categories);
    void OnSize(UINT type, int width, int height);
    void OnChangeFilter();
    void OnEditComments();

    CComboBox m_categories;
    CEdit m_description;
    CStatic m_descriptionLabel;
    mutable QVxObjectDefaultsListCtrl m_list;
    CSize m_listMargin{-1, -1}; // right of the list and below it
    int m_labelWidth = -1, m_descriptionWidth = -1;
    SmartPtr<QVxObjectDefaultsRequest> m_request;
    TQuRef<KUxObjectDefaultsStyle> m_style; // empty: those of the current standard
    std::wstring m_styleName;               // by which it is found again
    CString m_shownDescription;             // without the user's edits
};

class QVxObjectDefaultsSheet : public QVxRequestsSheet
{
    DECLARE_DYNAMIC(QVxObjectDefaultsSheet)

public:
    explicit QVxObjectDefaultsSheet(ZOxSceneDoc* document);

    JAxResult DoRequest(ZOxSceneDoc* document, QVxStylesRequestData& data) override { return m_page.DoRequest(data); }
    // At once, whatever the page shows.
    TQuRef<ZOxStyle> CreateNewStyle(ZOxSceneDoc* document, const TQuRef<ZOxStyle>& source, const CString& name,
                                    const TQuRef<ZOxStyle>& standard) override;
    void CreateNewStyle(const TQuRef<ZOxStyle>& source) override { m_page.CreateNewStyle(source); }

private:
    void ShowStyle() override { m_page.InitStyle(TQuRefCast<KUxObjectDefaultsStyle>(GetStyle())); }

    QVxObjectDefaultsPage m_page;
};

class QVxObjectDefaultsDlg : public QVxRequestsDlg
{
public:
    explicit QVxObjectDefaultsDlg(ZOxSceneDoc* document);
};
