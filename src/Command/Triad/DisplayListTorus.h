// A thick arc. The tube keeps its width on the screen, and is picked by the arc itself.
#pragma once

#include "VOData/DisplayListItem.h"
#include "pkge232/Curves3d.h"

class QVxDisplayListTorus : public VOxDisplayListItem
{
    TQU_META(QVxDisplayListTorus)

public:
    QVxDisplayListTorus(const PkGeCircArc3d& arc, double pixels, bool hasCaps);

    BBox BoundingBox(VOxDLContext* context) override;
    bool OnQualify(VOxDLSelectionContext* context, PkGePoint3d& hit) override;

protected:
    void OnDraw(VOxGraphicsContext* graphics, VOxPrimAttrCtx* attributes) override;

private:
    PkGeCircArc3d m_arc;
    double m_pixels;
    bool m_hasCaps;
};
