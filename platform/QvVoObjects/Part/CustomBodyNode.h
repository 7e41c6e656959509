// Shows a body that an application has made for itself, below a group of its graphics.
#pragma once

#include "VOData/BodyDisplayList.h"
#include "VOData/DisplayListItems.h"
#include "Vy-Qoj/Entity.h"

#include <set>

class VOxCustomBodyNode : public VOxBodyDLNode
{
    TQU_META(VOxCustomBodyNode)

public:
    // Only a body that shows its vertices has something there that can be picked.
    explicit VOxCustomBodyNode(const VYxBODY& body, bool showsVertices = true, bool isNonTransacted = false);

    bool IsNonTransacted() const { return m_isNonTransacted; } // made outside a transaction: undo leaves it alone

    // Between the display entities and what they show.
    VYxENTITY GetEntity(const VOxBodyDLEntity& item) const;
    TQuRef<VOxDisplayListItem> GetItem(const VYxVERTEX& vertex) const; // empty when it isn't shown

    // Whether its faces, edges and vertices can be picked, or only the group as a whole.
    bool GetChildrenAreSelectable() const { return m_areChildrenSelectable; }
    void SetChildrenAreSelectable(bool selectable) { m_areChildrenSelectable = selectable; }
    bool GetChildSelectable(const VOxDisplayListItem& child) const { return !m_unselectable.contains(&child); }
    void SetChildSelectable(const VOxDisplayListItem& child, bool selectable);

    // --- For other modules
    const VYxBODY& GetBody() const { return m_body; }

private:
    VYxBODY m_body;
    std::vector<TQuRef<VOxDisplayListItem>> m_vertices; // by their number in the body
    bool m_isNonTransacted;
    bool m_areChildrenSelectable = true;
    std::set<const VOxDisplayListItem*> m_unselectable;
};
