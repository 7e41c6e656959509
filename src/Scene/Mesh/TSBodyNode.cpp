/*
 * Picks on a freeform body through the spatial index if the context has a compiled node, and
 * otherwise through the display list, once the filter test has let the path through.
 */
#include "Scene/Mesh/TSBodyNode.h"

#include "Scene/Mesh/TSBodyNodeSelector.h"
#include "VOData/SelectionContext.h"

TQU_TRANSIENT_META_IMPL(QVxTSBodyNode, VOxTSBodyDLNode)

void QVxTSBodyNode::Select(VOxSelectionContextBase* context)
{
    if (!context)
        return;
    QVxTSBodyNodeSelector selector(context, TQuRef<QVxTSBodyNode>(this));
    if (VOxCompiledSceneNode* compiled = context->GetCompiledNode())
        selector.SelectFromIndex(*compiled);
    else if (VOxScenePath path = context->Path(); selector.OnSelectFilterTest(context->GetSelectionFilter(), path))
        GetBodyDisplayList().Select(context, &selector);
}
