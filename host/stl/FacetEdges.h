// The edges of a mesh's facets, drawn over the mesh.
#pragma once

#include "QvSrv/Print/DataManager.h"
#include "VOData/DisplayListItem.h"

class FacetEdges : public VOxDisplayListItem
{
    TQU_META(FacetEdges)

public:
    explicit FacetEdges(QVxDataManager::Facets facets);

    BBox BoundingBox(VOxDLContext*) override { return m_box; }
    bool OnQualify(VOxDLSelectionContext*, PkGePoint3d&) override { return false; } // there is nothing to pick

protected:
    void OnDraw(VOxGraphicsContext* graphics, VOxPrimAttrCtx* attributes) override;

private:
    QVxDataManager::Facets m_facets;
    BBox m_box;
};
