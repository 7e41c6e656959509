// A scene node that shows a display list, and whose selector turns hits on it into selections.
#pragma once

#include "VOData/DisplayList.h"
#include "VOData/GroupNode.h"

class VOxDisplayListSelector;

class VOxDisplayListNode : public VOxGroupNode
{
    TQU_META(VOxDisplayListNode)

public:
    VOxDisplayListNode();
    ~VOxDisplayListNode() override;

    TQuRef<VOxDisplayList> GetDisplayList();                 // made when first asked for
    void SetDisplayList(const TQuRef<VOxDisplayList>& list); // deletes the one before
    void ClearDisplayList() { GetDisplayList()->RemoveAll(); }

    VOxDisplayListSelector* GetSelector() const { return m_selector.get(); }
    void SetSelector(std::unique_ptr<VOxDisplayListSelector> selector); // null: the node can't be picked

    BBox BoundingBox(VOxSceneContext* context) override;
    BBox BoundingBoxViewDependent(VOxSceneContext* context) override;
    bool IsViewDependent() override;
    void Select(VOxSelectionContextBase* context) override;
    void Prefetch(const VOxPickLine* line, int step) override;
    void Render(VOxRenderContext* context) override;
    std::vector<TQuDumpRef> Dump_Children(int relation, std::wstring& label) const override; // with the list

private:
    TQuRef<VOxDisplayList> m_displayList;
    std::unique_ptr<VOxDisplayListSelector> m_selector;
    bool m_askedForSelector = false;
};
