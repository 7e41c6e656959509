// Watches which files are loaded while the application runs, and for whom.
#pragma once

#include "Control/Common/TreeCtrl.h"
#include "DebugCommands/Dump/SplitDlg.h"
#include "tqu/SegLoadAnalyzer.h"

#include <functional>

// Each top-level item stands for a record and points to it without owning it; a target is a child
// item below its record. The analyzer has to keep the records for as long as the items are used.
class QVxSegmentLoadTreeCtrl : public QVxTreeCtrl
{
public:
    using Record = SegLoadAnalyzer::Record;

    explicit QVxSegmentLoadTreeCtrl(std::function<void(const Record&)> onSelect) : m_onSelect(std::move(onSelect)) {}

    void Fill(const SegLoadAnalyzer& analyzer); // the same record stays selected

    void PreSubclassWindow() override;

protected:
    bool OnHighlight(HTREEITEM item, bool on, Keys keys) override;
    bool OnSelect(HTREEITEM item, bool on, Keys keys) override;
    CFont* OnGetItemFont(HTREEITEM item, bool isHot, bool isSelected) override;
    COLORREF OnGetItemTextCol(HTREEITEM item, bool isHot, bool isSelected) override;

private:
    const Record* GetRecord(HTREEITEM item) const; // null for the target of one

    // Called by OnSelect when a record becomes selected, but not when it is deselected and not for
    // the line of a target.
    std::function<void(const Record&)> m_onSelect;
    // Derived from the font of the control in PreSubclassWindow, so there is none before a window
    // is attached.
    CFont m_boldFont;
};

class QVxDebugSegmentLoadDlg : public QVxSplitDlg
{
    DECLARE_MESSAGE_MAP()

public:
    QVxDebugSegmentLoadDlg();

    BOOL OnInitDialog() override;
    void OnTimer(uintptr_t id);
    void OnDestroy();

protected:
    void DoDataExchange(CDataExchange* exchange) override;

private:
    void Refresh();
    void ShowDetails(const SegLoadAnalyzer::Record& record);
    void OnRecord();
    void OnClear();
    void OnMarker();
    void OnFilter();

    // Shared with the text command, and it goes on recording while the dialog is hidden.
    SegLoadAnalyzer& m_analyzer;
    QVxSegmentLoadTreeCtrl m_tree;
};
