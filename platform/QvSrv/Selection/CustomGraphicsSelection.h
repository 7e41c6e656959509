// Selections of graphics that other applications put into the scene.
#pragma once

#include "VOData/Selection.h"

class VOxCustomGraphicsSelection : public VOxSelection
{
    DECLARE_SELECTION(VOxSelection)

public:
    using VOxSelection::VOxSelection; // the path ends with the display list node that shows them

    bool IsBurnThrough() const; // nothing of the model hides them, so they are picked before it

    void Draw(VOxGraphicsContext* context, bool isPreview) override;
    BBox BoundingBox() const override;
};
