// Developers choose segments of the open documents, and get a table of what is in them.
#pragma once

#include "MFC/ComboBox.h"
#include "MFC/Dialog.h"
#include "MFC/TreeCtrl.h"
#include "ZOUI/Command/DocCmd.h"

class QVxDebugAllocInfoCmd : public ZOxDocCmd
{
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxDebugAllocInfoCmd(ZOxSceneDoc* document) : ZOxDocCmd(document, false) {}

    void OnActivate() override;
    YUxTargetResolver* GetResolver() override { return nullptr; }
};

// Groups of segments: the check mark of a group is that of all in it.
class CSegTreeCtrl : public CTreeCtrl
{
    DECLARE_MESSAGE_MAP()

public:
    void OnLButtonDown(UINT flags, CPoint point);
    void OnKeyDown(UINT key, UINT count, UINT flags);

private:
    void OnChecked(HTREEITEM item);
};

class AllocInfoDlg : public CDialog
{
    DECLARE_MESSAGE_MAP()

public:
    explicit AllocInfoDlg(CWnd* parent);

    BOOL OnInitDialog() override;

protected:
    void DoDataExchange(CDataExchange* exchange) override;

private:
    void FillTree(bool refresh);
    void ReadTree();
    void OnGroupingChanged();
    void OnModeChanged();
    void OnFileChanged();
    void OnBrowse();
    void OnReport();

    CSegTreeCtrl m_tree;
    CComboBox m_groups;
    int m_mode = 0;
    CString m_file;
    bool m_isByDocuments = false; // what the tree shows
};
