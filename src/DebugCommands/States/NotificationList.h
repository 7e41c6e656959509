// What an object tells of its changes, in sections. A snapshot keeps the rows as they are, and marks those that have
// changed since.
#pragma once

#include "Control/Common/PartToolTip.h"
#include "WJ/Dialog.h"
#include "ZOUI/Controls/ListCtrl.h"

struct NotificationRow
{
    COLORREF background = RGB(255, 255, 255);
    COLORREF textColor = RGB(0, 0, 0);
    bool isMismatch = false;
    std::wstring name, value, tooltip{};
};

class MyListCtrl : public ZOxListCtrl
{
    DECLARE_MESSAGE_MAP()

public:
    void SetUpColumns();
    void SetHeaders(const std::wstring& names, const std::wstring& values);
    CString GetHeader(int column) const;

    const std::vector<NotificationRow>& GetRows() const { return m_rows; }
    NotificationRow& AddRow(NotificationRow row); // valid until the next one
    void Clear();
    void MarkMismatch(size_t row, bool isMismatch, const std::wstring& tooltip);

    intptr_t OnToolHitTest(CPoint point, TOOLINFO* info) const override;

protected:
    int DrawRow(CDC* dc, int row) override;

private:
    void WidenColumn(int column, const std::wstring& text);
    void OnContextMenu(CWnd* window, CPoint screen);
    void OnMouseMove(UINT keys, CPoint point);
    void OnCopy();
    void OnSnapshot();

    std::vector<NotificationRow> m_rows;
    QVxPartToolTip m_tip;
};

class DebugYAZxSnapshotDlg : public QVxDialog
{
    DECLARE_MESSAGE_MAP()

public:
    static DebugYAZxSnapshotDlg* GetOpen(); // null when there is none
    static void Show();                     // opens it, or takes the snapshot anew

    void Compare(); // with the list of the browser

protected:
    void DoDataExchange(CDataExchange* exchange) override;
    BOOL OnInitDialog() override;
    void OnOK() override { DestroyWindow(); }
    void OnCancel() override { DestroyWindow(); }
    void PostNcDestroy() override;
    WindowSavedPosOption GetWindowSavedPosOptions() const override { return SavesPositionAndSize; }

private:
    DebugYAZxSnapshotDlg();

    void Fill();
    void OnSize(UINT type, int width, int height);
    void OnDestroy();

    MyListCtrl m_list;
};
