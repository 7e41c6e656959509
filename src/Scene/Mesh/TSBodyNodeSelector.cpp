#include "Scene/Mesh/TSBodyNodeSelector.h"

#include "KU/SelectionFilter.h"
#include "QvSrv/Selection/TSBodyNodeSelection.h"
#include "VOData/SelectionContext.h"

// A step for whole bodies alone gets none: they come with what is on them.
bool QVxTSBodyNodeSelector::OnSelectFilterTest(ZOxSelectionFilter* filter, VOxScenePath& path)
{
    return filter->PreQualify(path) &&
           (filter->PreQualify(typeid(QVxTSBodyNodeSelection)) || filter->PreQualify(typeid(QVxTSVertexSelection)) ||
            filter->PreQualify(typeid(QVxTSEdgeSelection)) || filter->PreQualify(typeid(QVxTSFaceSelection)));
}

bool QVxTSBodyNodeSelector::OnSelection(SmartPtr<VOxSelection>* selection, VOxDisplayListItem* item,
                                        VOxDLSelectionContext*, PkGePoint3d& point)
{
    *selection = nullptr;
    if (TQuRefCast<QVxTSBodyNode>(m_context->Path().Top()))
        Offer<QVxTSBodySelection>(m_context->Path(), point);
    const KOxENTITY entity = m_node->GetEntity(*item);
    switch (entity.type) {
    case KOxENTITY::Vertex:
        Offer<QVxTSVertexSelection>(KOxVERTEX(entity.body, entity.index), m_context->Path(),
                                    entity.body.GetMesh()->points[entity.index]);
        break;
    case KOxENTITY::Edge:
        Offer<QVxTSEdgeSelection>(KOxEDGE(entity.body, entity.index), m_context->Path(), point);
        Offer<QVxTSEdgePointSelection>(KOxEDGE(entity.body, entity.index), m_context->Path(), point);
        break;
    case KOxENTITY::Face:
        Offer<QVxTSFaceSelection>(KOxFACE(entity.body, entity.index), m_context->Path(), point);
        break;
    }
    return false;
}

template <class Selection, class... Arguments> void QVxTSBodyNodeSelector::Offer(const Arguments&... arguments)
{
    const ZOxSelectionFilter& filter = *m_context->GetSelectionFilter();
    if (!filter.PreQualify(typeid(Selection)))
        return;
    if (const auto selection = MakeCounted<Selection>(m_node, arguments...); filter.Qualify(selection))
        m_context->AddSelection(selection);
}
