// Makes the bodies of parts pickable.

#include "Command/Select/SelectCmd.h"
#include "QvVoObjects/BodyNode.h"
#include "Scene/Part/BodyNodeSelectionCreator.h"
#include "Scene/Part/BodyNodeSelector.h"
#include "Scene/Selector/SelectorState.h"
#include "VO/SceneUtil.h"
#include "VO/SceneView.h"
#include "VOData/NodeExtension.h"
#include "VOData/SelectionContext.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/SceneDocUI.h"

namespace {

// Whether the user, with no command running, picks bodies and not what is on them.
bool IsPickingBodies(const VOxSelectionContextBase& context)
{
    if (!context.IsBodyPickAllowed() || !QVxSelectCmd::IsBodyLevelTask())
        return false;
    const VOxSceneView* view = VOxSceneUtil::GetActiveView();
    const ZOxSceneDoc* document = view ? view->GetDocument() : nullptr;
    return document && document->UI() && document->UI()->GetActiveCommand() == document->UI()->GetStaticCommand();
}

class QIxBodyNodeUIEx : public VOxNodeExtension
{
public:
    QIxBodyNodeUIEx() : VOxNodeExtension(QIxBodyNode::_GetMeta()) {}

    bool Select(VOxSceneNode& sceneNode, VOxSelectionContextBase* context) override
    {
        auto& node = static_cast<QIxBodyNode&>(sceneNode);
        if (!node.GetBody())
            return true;
        const PartBodyNodeSelectionCreator creator;
        QIxBodyNodeSelector selector(context, TQuRef<QIxBodyNode>(&node), &creator);
        if (VOxScenePath path = context->Path(); !selector.OnSelectFilterTest(context->GetSelectionFilter(), path))
            return true;
        if (IsPickingBodies(*context))
            context->SetBodyPickState(VOxSelectionContextBase::BodyPickWanted);
        node.GetBodyDisplayList().Select(context, &selector);
        context->SetBodyPickState(VOxSelectionContextBase::BodyPickOff);
        return true;
    }
};

const QIxBodyNodeUIEx s_extension;

} // namespace
