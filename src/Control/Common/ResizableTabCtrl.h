// A tab control whose pages are dialogs, as large as the room below the tabs.
#pragma once

#include "MFC/TabCtrl.h"
#include "WJ/Dialog.h"

#include <map>

class QVxResizableTabCtrl : public CTabCtrl
{
    DECLARE_MESSAGE_MAP()

public:
    // Makes the page's window when it has none; without a title the tab is called as the page. −1: there is no page.
    int AddPage(QVxDialog* page, UINT templateId, const wchar_t* title);
    QVxDialog* GetPage(int index) const;
    int SetCurPage(int index); // from which one

    BOOL PreTranslateMessage(MSG* message) override; // Ctrl+Tab goes through the pages
    void OnSize(UINT type, int width, int height);
    virtual void OnSelChanging(NMHDR* header, LRESULT* result);
    virtual void OnSelChange(NMHDR* header, LRESULT* result);

protected:
    void UpdatePageSize(int index);

private:
    std::map<int, QVxDialog*> m_pages; // not owned
    std::map<int, HWND> m_focus;       // of each page, when it was left
};
