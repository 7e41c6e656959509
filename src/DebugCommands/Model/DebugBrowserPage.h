// Shows developers the entries of the model browser, with what each one holds and answers where it stands.
#pragma once

#include "DebugCommands/Model/DebugToolSheet.h"
#include "MFC/TreeCtrl.h"
#include "QE/Context.h"

class BrowserNodeVisitor : public QExVisitor
{
public:
    void Visit(const QExContext& context, const TQuRef<QExEntry>& entry) override;
    QVxDebugToolPg::DataRows TakeRows() { return std::exchange(m_rows, {}); }

private:
    void Add(std::wstring name, std::wstring value = L" ") { m_rows.emplace_back(std::move(name), std::move(value)); }

    QVxDebugToolPg::DataRows m_rows;
};

class QVxDebugBrowserPg : public QVxDebugToolPg
{
    DECLARE_MESSAGE_MAP()

public:
    QVxDebugBrowserPg(ZOxSceneDoc& document, QVxDebugToolSheet* sheet);

    BOOL OnInitDialog() override;

protected:
    void DoDataExchange(CDataExchange* exchange) override;

private:
    void AddEntry(const TQuRef<QExEntry>& entry, HTREEITEM parent);
    TQuRef<QExEntry> GetEntry(HTREEITEM item) const { return m_entries.at(m_tree.GetItemData(item)); }
    QExContext GetContext(HTREEITEM item) const; // where its entry stands
    void OnItemExpanding(NMHDR* header, LRESULT* result);
    void OnSelChanged(NMHDR* header, LRESULT* result);

    TQuRef<QExArrangement> m_arrangement; // empty: the document has no browser
    CTreeCtrl m_tree;
    CListCtrl m_data, m_moreData;
    std::vector<TQuRef<QExEntry>> m_entries; // by the data of the items; the first one is that of placeholders
};
