// Shows developers the open documents, their model states, components and views, and who of them is behind the others.
#pragma once

#include "DebugCommands/States/NotificationList.h"
#include "DebugCommands/States/StateTree.h"
#include "MFC/ProgressCtrl.h"
#include "ZOUI/Command/DocCmd.h"

class QVxDebugYAZxBrowserCommand : public ZOxDocCmd
{
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxDebugYAZxBrowserCommand(ZOxSceneDoc* document) : ZOxDocCmd(document, false) {}

    void OnActivate() override;
    YUxTargetResolver* GetResolver() override { return nullptr; }
};

class DebugYAZxBrowserDlg : public QVxDialog
{
    DECLARE_MESSAGE_MAP()

public:
    static DebugYAZxBrowserDlg* GetOpen(); // null when there is none
    static void OpenYAZxBrowser(bool isHidden);
    static void RefreshOpen(); // once documents were opened, saved or closed. One that was hidden shows itself

    const MyListCtrl& GetNotifications() const { return m_notifications; }

protected:
    void DoDataExchange(CDataExchange* exchange) override;
    BOOL OnInitDialog() override;
    void OnOK() override { Refresh(); }
    void OnCancel() override { DestroyWindow(); }
    void PostNcDestroy() override;
    WindowSavedPosOption GetWindowSavedPosOptions() const override { return SavesPositionAndSize; }
    virtual void OnDestroy();

private:
    DebugYAZxBrowserDlg();

    void Refresh();
    void DeleteLostItems();
    void SelectActiveDocument();
    void OnSize(UINT type, int width, int height);

    // What undo has taken away, or was closed, leaves the tree.
    class Cleaner : public ::JAxIdle
    {
    public:
        explicit Cleaner(DebugYAZxBrowserDlg& browser) : m_browser(browser) {}
        bool OnIdle(int) override
        {
            m_browser.DeleteLostItems();
            return false;
        }

    private:
        DebugYAZxBrowserDlg& m_browser;
    };

    // --- Notifications
    struct Section
    {
        std::wstring title;
        YAZxNotificationRecord record;
    };
    using Sections = std::vector<Section>; // that can confirm what somebody remembers

    void OnItemSelected(NMHDR* header, LRESULT* result);
    void ShowNotifications(HTREEITEM item);
    std::wstring GetItemPath(HTREEITEM item) const;
    void AddRecordRows(const std::wstring& title, const YAZxNotificationRecord& record, COLORREF background);
    void AddCachedRecordRows(const std::wstring& title, const std::optional<YAZxNotificationRecord>& record,
                             COLORREF background, const Sections& sections);
    void AddFactoryRowRows(const std::wstring& title, const BrowserItemData::FactoryRow& row, COLORREF background);

    // --- Memory
    void UpdateMemoryStats();
    void OnCalibrate();
    void OnPurge();
    void OnSimpleMemoryStats();
    void OnOnlyUpdateMemoryStats();

    MyTreeCtrl m_tree;
    MyListCtrl m_notifications;
    CProgressCtrl m_memory;
    CString m_memoryText;
    Cleaner m_cleaner{*this};
};
