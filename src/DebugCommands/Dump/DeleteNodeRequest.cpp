/*
 * Passes its one node to the deletion by KYxFeatureUtil and exchanges it as the argument "Node".
 * _Execute has to come before Script, which depends on the flag set there.
 */
#include "DebugCommands/Dump/DeleteNodeRequest.h"

#include "DebugCommands/Dump/Resources.h"
#include "QvSrv/Document/FeatureUtil.h"
#include "ZOSrv/RequestArguments.h"

IMPLEMENT_CHANGE_REQUEST(QVxDeleteNodeRequest, ZOxChangeRequest, L"DeleteNode")

QVxDeleteNodeRequest::QVxDeleteNodeRequest(const TQuRef<KYxNode>& node)
    : ZOxChangeRequest(MSG_DELETE_NODE, TQU_CHANGES_MODEL), m_node(node)
{
}

void QVxDeleteNodeRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"Node", m_node);
}

JAxResult QVxDeleteNodeRequest::_Execute(ZOxSceneDoc*)
{
    // Remembers whether there was a node; without one, Script returns an empty result.
    m_hasDeleted = bool(m_node);
    return KYxFeatureUtil::DeleteNodes({m_node});
}

JAxResult QVxDeleteNodeRequest::Script(ZOxSceneDoc* document)
{
    return m_hasDeleted ? ZOxChangeRequest::Script(document) : JAxResult();
}
