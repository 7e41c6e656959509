// Shows what the transactions have computed, and how long that took: as a tree, beside the object of a row.
#pragma once

#include "DebugCommands/Dump/DumpDocRichEditCtrl.h"
#include "DebugCommands/Dump/SplitDlg.h"
#include "DebugCommands/Profile/ProfilerTree.h"
#include "ZOUI/Command/DocCmd.h"

class QVxProfilerCommand : public ZOxDocCmd
{
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxProfilerCommand(ZOxSceneDoc* document) : ZOxDocCmd(document, true) {}

    void OnActivate() override;
    YUxTargetResolver* GetResolver() override { return nullptr; }
};

class ProfilerDlg : public QVxSplitDlg
{
    DECLARE_MESSAGE_MAP()

public:
    explicit ProfilerDlg(CWnd* parent);

    BOOL OnInitDialog() override;
    // Sees Return before the controls and the default button do.
    BOOL PreTranslateMessage(MSG* message) override;
    void OnContextMenu(CWnd* window, CPoint screen);

protected:
    void DoDataExchange(CDataExchange* exchange) override;
    // Stores the width of the tree when read is false and restores it when true; returns false if
    // that, or the base, failed.
    bool OnRegistryEvent(HKEY key, bool read) override;

private:
    // Has to run after a change to anything that decides on the nodes or their texts. A change to
    // the search alone does not need it.
    void Rebuild();
    void OnHasThreshold();
    void OnThreshold();
    void OnCollect();
    void OnKeepBodies();
    void OnPreviews();
    void OnSave();
    void OnMinimum();
    void OnCriteria();
    bool HasCriteria() const; // there is something to search for
    void OnNext() { FindNext(true); }
    void OnPrevious() { FindNext(false); }
    void FindNext(bool isForward);

    void ShowRow(const QVxProfileData& row);
    void SaveBody(const VYxBODY& body);
    bool IsByObject() const;
    double GetNumber(int id) const;

    // Declared before m_tree and so destroyed after it, as members go in reverse order.
    std::unique_ptr<QVxProfileData> m_root; // outlives its rows
    ProfilerDlgTreeCtrl m_tree;
    QVxDumpDocRichEditCtrl m_dump;
    CImageList m_images;
    // The threshold and the minimum are fractions, though their fields show percent: 0.05 appears
    // as 5. No control changes m_maximum.
    double m_threshold = 0.05, m_minimum = 0, m_maximum = 100;
};
