// The tree of open documents, with what each of them holds and refers to.
#pragma once

#include "Control/Common/PartToolTip.h"
#include "MFC/TreeCtrl.h"
#include "QvSrv/Debug/LoadedRep.h"

#include <map>
#include <variant>

class CMenu;

struct BrowserItemData
{
    struct FactoryRow
    {
        YAZxLoadedDocument document;
        size_t index; // in its factory

        const YAZxFactoryRow* Get() const; // null when it isn't there any more
        bool IsActive() const;
        std::vector<std::pair<std::wstring, std::wstring>> GetAttributes() const;
    };

    std::variant<YAZxLoadedDocument, YAZxLoadedRep, YAZxInstance, YAZxState, YAZxStateRef, KYxOccurrencePath,
                 FactoryRow>
        object;
    std::wstring tooltip{};

    template <class T> const T* As() const { return std::get_if<T>(&object); }
    bool IsGone() const;
    std::optional<YAZxNotificationRecord> GetNotificationRecord() const;
    // Cached records of what the object uses: that of the last save, and that of when it was last computed.
    std::pair<std::optional<YAZxNotificationRecord>, std::optional<YAZxNotificationRecord>> GetCachedRecords() const;
};

class MyTreeCtrl : public CTreeCtrl
{
    DECLARE_MESSAGE_MAP()

public:
    // Items that are still right stay, with what is open below them.
    void FillTree();
    bool DeleteLostItems(); // whose objects aren't there any more. False: there were none
    const BrowserItemData* GetRecord(HTREEITEM item) const; // null for groups

    void ReleaseDocuments(); // that are open only to be seen here

    void ExpandBranch(HTREEITEM item, bool expand);
    intptr_t OnToolHitTest(CPoint point, TOOLINFO* info) const override;

private:
    class Level;

    void AddReps(const YAZxLoadedDocument& document, HTREEITEM item);
    void AddFactoryRows(const YAZxLoadedDocument& document, HTREEITEM item);
    void AddInstances(const YAZxComponent& component, Level& level);
    void AddStates(const YAZxComponent& component, HTREEITEM item);
    void AddStateRefs(const YAZxState& state, HTREEITEM item);
    void AddOccurrences(const YAZxComponent& component, HTREEITEM item);

    const YAZxLoadedRep* GetItemRep(HTREEITEM item) const;              // in which the item stands; null for documents
    KYxOccurrencePath GetItemOccPath(HTREEITEM item) const;             // of instances, down to the item
    TQuRef<KYxComponentInstance> GetItemInstance(HTREEITEM item) const; // that can be suppressed
    void UpdateMenu(CMenu& menu) const;

    void OnMouseMove(UINT keys, CPoint point);
    void OnRightClick(NMHDR* header, LRESULT* result);
    void OnItemDeleted(NMHDR* header, LRESULT* result);
    void OnContextMenu(CWnd* window, CPoint screen);
    void OnExpandAll() { ExpandBranch(m_contextItem, true); }
    void OnCollapseAll() { ExpandBranch(m_contextItem, false); }
    void OnOpenDocument();
    void OnOpenRep();
    void OnTrackInstance();
    void OnRename();
    void OnDumpXml();
    void OnToggleSuppress();
    void OnToggleSaveUnitOwnership();
    void OnToggleExclusiveOwnership();
    void TellOfOwnership(const JAxResult& result);
    void ShowChanged() const;

    std::map<HTREEITEM, BrowserItemData> m_records;
    std::vector<std::pair<YAZxLoadedDocument, std::shared_ptr<const void>>> m_loaded; // with what keeps them open
    HTREEITEM m_contextItem = nullptr;
    QVxPartToolTip m_tip;
};
