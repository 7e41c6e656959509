// Property sheets: several pages of controls in one window, with a tab for each and common buttons below.
#pragma once

#include "MFC/Dialog.h"
#include "MFC/TabCtrl.h"

class CPropertySheet;

// Messages of a sheet that callers without its object use.
enum : UINT
{
    PSM_QUERYSIBLINGS = WM_USER + 108, // to each other page until one answers something else than 0
    PSM_GETTABCONTROL = WM_USER + 116,
    PSM_GETCURRENTPAGEHWND = WM_USER + 118,
};

// The buttons of a sheet, for PressButton.
enum : int
{
    PSBTN_OK = 3,
    PSBTN_APPLYNOW = 4,
    PSBTN_CANCEL = 5,
};
constexpr int ID_APPLY_NOW = 0x3021;

class CPropertyPage : public CDialog
{
    DECLARE_DYNCREATE(CPropertyPage)

public:
    CPropertyPage() = default;
    // Without a caption of its own the page's tab shows that of the template.
    explicit CPropertyPage(UINT templateId, UINT captionId = 0) : CDialog(templateId), m_captionId(captionId) {}

    UINT GetTemplateId() const { return m_templateId; }
    void SetModified(BOOL changed = TRUE); // enables the sheet's Apply button
    LRESULT QuerySiblings(WPARAM wParam, LPARAM lParam);

    virtual BOOL OnSetActive();  // the page comes to the front; FALSE: it doesn't want to
    virtual BOOL OnKillActive(); // FALSE keeps the user here: a value is wrong
    virtual BOOL OnApply();      // FALSE: the sheet stays open
    virtual void OnReset();      // the sheet is cancelled
    virtual BOOL OnQueryCancel() { return TRUE; }
    void OnOK() override {}     // called by OnApply
    void OnCancel() override {} // called by OnReset

    // The keys of the page's controls are the sheet's, with its tabs and buttons.
    BOOL PreTranslateMessage(MSG* message) override { return CWnd::PreTranslateMessage(message); }

private:
    friend class CPropertySheet;
    std::optional<DialogTemplate> FindTemplate(HMODULE* module) const;

    UINT m_captionId = 0;
    CPropertySheet* m_sheet = nullptr;
    bool m_isModified = false;
};

class CPropertySheet : public CWnd
{
    DECLARE_DYNAMIC(CPropertySheet)
    DECLARE_MESSAGE_MAP()

public:
    CPropertySheet() = default;
    explicit CPropertySheet(UINT captionId, CWnd* parent = nullptr, UINT firstPage = 0);
    explicit CPropertySheet(const CString& caption, CWnd* parent = nullptr, UINT firstPage = 0);

    // Pages belong to the caller.
    void AddPage(CPropertyPage* page);
    void RemovePage(int index);
    void RemovePage(CPropertyPage* page) { RemovePage(GetPageIndex(page)); }
    int GetPageCount() const { return static_cast<int>(m_pages.size()); }
    CPropertyPage* GetPage(int index) const { return m_pages.at(index); }
    int GetPageIndex(const CPropertyPage* page) const;
    int GetActiveIndex() const { return m_active; }
    CPropertyPage* GetActivePage() const;
    BOOL SetActivePage(int index);
    BOOL SetActivePage(CPropertyPage* page) { return SetActivePage(GetPageIndex(page)); }

    intptr_t DoModal(); // IDOK or IDCANCEL
    // Modeless, without buttons.
    virtual BOOL Create(CWnd* parent = nullptr, DWORD style = ~0u, DWORD exStyle = 0);
    void EndDialog(int result);

    void SetTitle(const CString& title);
    CTabCtrl* GetTabControl() { return &m_tabs; }
    void PressButton(int button); // PSBTN_...

    virtual BOOL OnInitDialog(); // shows the first page
    BOOL PreTranslateMessage(MSG* message) override;
    BOOL OnCmdMsg(UINT id, int code, void* extra, AFX_CMDHANDLERINFO* info) override;

protected:
    virtual bool ApplyPages();      // for OK and Apply. False: the sheet stays open
    virtual CRect PageRect() const; // where the active page stands

private:
    friend class CPropertyPage;

    BOOL CreateSheet(CWnd* parent, DWORD style, DWORD exStyle);
    void Arrange();
    BOOL CreatePage(CPropertyPage* page);
    bool Apply();
    void UpdateApplyButton();
    bool TurnPage(const MSG& message);

    LRESULT HandleInitDialog(WPARAM wParam, LPARAM lParam);
    LRESULT OnGetTabControl(WPARAM wParam, LPARAM lParam) { return LRESULT(m_tabs.m_hWnd); }
    LRESULT OnGetCurrentPage(WPARAM wParam, LPARAM lParam);
    void OnOK();
    void OnCancel();
    void OnApplyNow();
    void OnSelectionChanging(NMHDR* header, LRESULT* result);
    void OnSelectionChange(NMHDR* header, LRESULT* result);

    CString m_caption;
    CWnd* m_parent = nullptr;
    std::vector<CPropertyPage*> m_pages;
    int m_first = 0;
    int m_active = -1;
    CTabCtrl m_tabs;
    bool m_hasButtons = false;
    std::optional<int> m_result;
};
