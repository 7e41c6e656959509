// Lists what other programs have made and the document holds or is linked to, and deletes links, such as those that
// have lost their file.
#pragma once

#include "MFC/Dialog.h"
#include "MFC/ListCtrl.h"
#include "ZOSrv/Linked/RefdFile.h"

class ZOxOleClientItem;
class ZOxSceneDoc;

struct QVxOleLinkEntry
{
    ZOxOleClientItem* item = nullptr; // null: nothing shows the file any more
    TQuRef<ZOxRefdFile> file{};       // empty: the object is embedded, or the link has lost the name of its file
};

class QVxResolveOleLinksDlg : public CDialog
{
    DECLARE_MESSAGE_MAP()

public:
    QVxResolveOleLinksDlg(ZOxSceneDoc* document, CWnd* parent);

protected:
    BOOL OnInitDialog() override;
    void DoDataExchange(CDataExchange* exchange) override;

private:
    void BuildColumns();
    void GatherEntries();
    void FillList();
    void AddRow(size_t index, int nameWidth);
    void ShowEntry(const QVxOleLinkEntry* entry); // below the list; null: none
    void OnItemChanged(NMHDR* header, LRESULT* result);
    void OnDeleteLink();

    ZOxSceneDoc* m_document; // may be null
    std::vector<QVxOleLinkEntry> m_entries;
    bool m_showsOriginators;
    CListCtrl m_list;
};
