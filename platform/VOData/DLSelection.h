// Selections of single items of a display list, which stand for what the item's proxy leads to.
#pragma once

#include "VOData/DisplayListItem.h"
#include "VOData/Selection.h"

class VOxDLModelProxy : public VOxModelProxy
{
    TQU_META(VOxDLModelProxy)

public:
    const TQuRef<VOxDisplayListItem>& GetDisplayListItem() const { return m_item; } // to which it was given last

    // Draws the item on its own. The draw target is set up for the node.
    virtual void Draw(VOxGraphicsContext* graphics);

private:
    friend class VOxDisplayListItem;

    TQuRef<VOxDisplayListItem> m_item;
};

// Draws a display list as a selection shows it: on its own, at the place to which the matrix leads.
void DrawSelected(VOxGraphicsContext& context, const PkGeMatrix3d& place, VOxDisplayList& list);

class VOxDLSelection : public VOxSelection
{
public:
    using VOxSelection::VOxSelection;

    void Draw(VOxGraphicsContext* context, bool isPreview) final;
    BBox BoundingBox() const override;

    virtual void OnDraw(VOxGraphicsContext* context, bool isPreview); // in the coordinates of the node
    virtual SmartPtr<VOxDLModelProxy> GetModelProxy() const { return nullptr; }
};
