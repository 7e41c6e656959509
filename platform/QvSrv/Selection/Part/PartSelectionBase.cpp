/*
 * Finds the component to which a selection belongs from the leading piece of its path, and from
 * that the part and the placement. Deleting and the place in the history go by the selection
 * object instead, and only a class that returns true from IsWholeStep can be deleted here.
 */
#include "QvSrv/Selection/Part/PartSelectionBase.h"

#include "QvSrv/Document/DeleteReq.h"
#include "QvVoObjects/Part/PartNode.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/EditContext.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Browser/BrowserUtil.h"

constinit const VOxSelectionRecord QIxPartSelectionBase::kRecord{.type = 382};

TQuRef<KYxPart> QIxPartSelectionBase::GetPart() const
{
    return TQuRefCast<KYxPart>(GetComponent());
}

TQuRef<KYxComponent> QIxPartSelectionBase::GetComponent() const
{
    const auto node = TQuRefCast<QVxComponentNode>(QVxComponentNode::GetPathToComponent(GetPath()).Top());
    return node ? node->GetComponent() : nullptr;
}

PkGeMatrix3d QIxPartSelectionBase::GetOccNetXForm() const
{
    return QVxComponentNode::GetPathToComponent(GetPath()).NetXform();
}

bool QIxPartSelectionBase::AfterStopNode() const
{
    const auto node = TQuRefCast<KYxNode>(GetSelectionObject());
    // The flag is enough by itself; without it the node is looked up, and an object that is no
    // node counts as not after the stop.
    return m_isAfterStopNode || (node && !KYxBrowserUtil::IsAnyNodeAboveStopNode(node));
}

bool QIxPartSelectionBase::CanDelete() const
{
    const auto step = IsWholeStep() ? TQuRefCast<KYxFeature>(GetSelectionObject()) : nullptr;
    return step && KAxDocUtil::DocumentOf(step) == KAxDocUtil::GetActiveServerDocument() &&
           KAxDocUtil::GetActiveDocument()->GetEditContext()->IsInScope(GetPath());
}

JAxResult QIxPartSelectionBase::Delete(SmartPtr<ZOxChangeRequest>& request)
{
    // Otherwise the request is left untouched. Document and edit scope are checked in CanDelete,
    // not here.
    if (const auto step = IsWholeStep() ? TQuRefCast<KYxFeature>(GetSelectionObject()) : nullptr)
        request = QVxDeleteFeatureReq::Make(step);
    return {};
}
