// Shows where the memory of the process goes.
#pragma once

#include "DebugCommands/Group/DebugWindow.h"
#include "DebugCommands/MemInfoModel.h"
#include "MFC/ListBox.h"
#include "MFC/ToolTipCtrl.h"
#include "MFC/TreeCtrl.h"
#include "Pravik/Button.h"

#include <functional>

class MemInfoDlg : public QVxDebugWindow
{
    DECLARE_MESSAGE_MAP()

public:
    using Source = std::function<std::optional<ProcessMemory>()>;

    explicit MemInfoDlg(CWnd* parent, Source source = GetProcessMemory);

    void OnSize(UINT type, int width, int height);

protected:
    BOOL OnInitDialog() override;
    void DoDataExchange(CDataExchange* exchange) override;

private:
    void Collect(); // what can't be collected leaves the model as it was
    void Show();
    void AddBlock(const MemInfoNode& node, HTREEITEM parent);
    void ShowDetails(const MemInfoNode& node);
    void OnRefresh();
    void OnWriteXml();
    void OnBlockSelected(NMHDR* header, LRESULT* result);

    const Source m_source;
    QojButton m_writeXml;
    CTreeCtrl m_blocks, m_details;
    CListBox m_attributes;
    int m_withReserved = TRUE, m_withShared = TRUE;
    CToolTipCtrl m_toolTip;
    MemInfoModel m_model;
    bool m_isReady = false;
};
