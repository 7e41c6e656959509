// An ordered list of items that are drawn and picked together. Lists can hold lists.
#pragma once

#include "VOData/DisplayListItem.h"

class VOxBoundingTree;
class VOxDisplayListNode;
class VOxDisplayListSelector;
class VOxPickLine;
class VOxSelectionContextBase;

class VOxDisplayList : public VOxDisplayListItem
{
    TQU_META(VOxDisplayList)

public:
    VOxDisplayList();
    ~VOxDisplayList() override; // deletes the items

    // The number names the item; several may share one. A list and its items belong together: what leaves the list
    // without being deleted is the caller's.
    void Add(const TQuRef<VOxDisplayListItem>& item, uint32_t id = 0);
    bool Remove(const TQuRef<VOxDisplayListItem>& item, bool deleteItem);
    bool Remove(uint32_t id, bool deleteItems, int depth = -1); // from lists inside too, down to that depth
    void RemoveAll(bool deleteItems = true);

    size_t GetCount() const { return m_items.size(); }
    TQuRef<VOxDisplayListItem> GetItemAt(size_t index) const; // empty when there is none
    TQuRef<VOxDisplayListItem> FindItem(uint32_t id, int depth = -1) const;
    auto begin() const { return m_items.begin(); }
    auto end() const { return m_items.end(); }

    // Places the items in the coordinates around the list.
    const PkGeMatrix3d& GetTransform() const { return m_transform ? *m_transform : PkGeMatrix3d::kIdentity; }
    void SetTransform(const PkGeMatrix3d& transform);

    void Draw(VOxGraphicsContext* graphics, VOxPrimAttrCtx* attributes) { DrawInContext(graphics, attributes); }
    void Select(VOxSelectionContextBase* context, VOxDisplayListSelector* selector);
    void Prefetch(const VOxPickLine* line, int step); // the later steps of the node's

    BBox BoundingBox(VOxDLContext* context) override;
    BBox GetBoxInView(const VOxGraphicsContext& graphics, const PkGeMatrix3d& toScene) override;
    bool IsViewDependent() override;
    bool OnQualify(VOxDLSelectionContext*, PkGePoint3d&) override { return false; } // its items are hit, not the list
    std::vector<TQuDumpRef> Dump_Children(int relation, std::wstring& label) const override;

protected:
    void OnDraw(VOxGraphicsContext* graphics, VOxPrimAttrCtx* attributes) final;
    virtual void DrawItems(VOxGraphicsContext* graphics, VOxPrimAttrCtx* attributes);
    bool AreItemsPlain() const { return m_areItemsPlain; } // none ever had attributes of its own
    void OnSelect(VOxDLSelectionContext& context, bool isWholeInside) override;

private:
    friend class VOxDisplayListItem;
    friend class VOxDisplayListNode;

    struct Whereabouts;

    void Changed();
    void FindPlaces();
    template <class Volume, class Visit> void Query(const Volume& volume, bool withBodyEdges, const Visit& visit);

    bool m_areItemsPlain = true;
    std::vector<TQuRef<VOxDisplayListItem>> m_items;
    std::vector<Whereabouts> m_places;               // of the items, once a pick has needed them; empty after a change
    uint32_t m_prefetched = 0;                       // a bit for each item of a short list
    std::unique_ptr<VOxBoundingTree> m_tree;         // the same of a long list
    std::unique_ptr<const PkGeMatrix3d> m_transform; // null: the identity
    TQuRef<VOxDisplayListNode> m_node;               // that shows the list, when no other list does
};
