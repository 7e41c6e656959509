/*
 * Keeps one node for a command's preview dimensions under a parent node in the scene, and takes it
 * out again. InitDimensionPreviewNode adds the node and, when dimensions are selectable, the sink
 * and the listener that let the mouse reach them; RemoveGraphicsNodes undoes both. The command
 * that gets the listener isn't stored but looked up anew each time.
 */
#include "Scene/Edit/DimGraphicsManager.h"

#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/SceneDocUI.h"

DimGraphicsManager::~DimGraphicsManager()
{
    // Takes out just the node: the part of the object that can unregister the listener is already
    // destroyed here, so RemoveGraphicsNodes has to be called before.
    TakeNodeFromScene();
}

void DimGraphicsManager::InitDimensionPreviewNode()
{
    if (m_previewNode)
        return;
    m_parentNode = GetParentNode();
    // Without a parent no node is made, so a later call tries again.
    if (!m_parentNode)
        return;
    m_previewNode = TQuOwned(new QVxFeaturePlacementPreviewNode);
    m_previewNode->PushAttribute(MakeCounted<VOxSceneSelectabilityAttr>(IsDimensionSelectable()));
    m_parentNode->AddChild(m_previewNode);
    if (!IsDimensionSelectable())
        return;
    m_previewNode->SetSelectorSink(std::make_unique<QVxDimensionPreviewEditSelectorSink>());
    RegisterDimensionPreviewEditListener();
}

void DimGraphicsManager::RemoveGraphicsNodes()
{
    if (IsDimensionSelectable())
        UnregisterDimensionPreviewEditListener();
    TakeNodeFromScene();
}

void DimGraphicsManager::TakeNodeFromScene()
{
    // The parent is the one remembered from the insertion, whatever GetParentNode would answer
    // now.
    if (m_parentNode && m_previewNode)
        m_parentNode->RemoveChild(m_previewNode);
    m_previewNode.reset();
    m_parentNode = {};
}

void DimGraphicsManager::RemoveDimensionsPreview()
{
    if (m_previewNode)
        m_previewNode->CleanDimensions();
}

void DimGraphicsManager::RemoveDimensionsPreview(int index)
{
    if (!m_previewNode || index < 0)
        return;
    const TQuRef<VOxDisplayList> list = m_previewNode->GetDisplayList();
    if (const TQuRef<VOxDisplayListItem> item = list->GetItemAt(index))
        list->Remove(item, true);
}

void DimGraphicsManager::StartPreviewListener()
{
    if (m_listener)
        m_listener->StartListen();
}

void DimGraphicsManager::StopPreviewListener()
{
    if (m_listener)
        m_listener->StopListen();
}

ZOxCommand* QVxDimGraphicsManager::GetActiveCommand() const
{
    const ZOxSceneDoc* document = KAxDocUtil::GetEditingDocument(m_document); // in whose window it runs
    const ZOxSceneDocUI* ui = document ? document->UI() : nullptr;
    return ui ? ui->GetActiveCommand() : nullptr;
}

void QVxDimGraphicsManager::RegisterDimensionPreviewEditListener()
{
    if (!m_listener)
        m_listener = std::make_unique<QVxDimensionPreviewEditListener>();
    // The command gets a plain pointer while this object owns the listener, which must therefore
    // outlive the registration.
    if (ZOxCommand* command = GetActiveCommand())
        command->AddListener(m_listener.get());
}

void QVxDimGraphicsManager::UnregisterDimensionPreviewEditListener()
{
    ZOxCommand* command = m_listener ? GetActiveCommand() : nullptr;
    if (command)
        command->RemoveListener(m_listener.get());
}
