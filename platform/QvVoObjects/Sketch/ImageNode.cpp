/*
 * Brings the node in line with its picture, whose image is looked up by item number in the
 * document.
 */
#include "QvVoObjects/Sketch/ImageNode.h"

#include "ZOSrv/DocUtil.h"
#include "ZOSrv/Linked/OleClientItem.h"
#include "ZOSrv/SceneDoc.h"

TQU_TRANSIENT_META_IMPL(WUxImageNode, VOxImageNode)

void WUxImageNode::Update()
{
    SetMatrix(m_picture->GetPlacement());
    const ZOxSceneDoc* document = KAxDocUtil::DocumentOf(m_picture);
    const ZOxOleClientItem* item = document ? document->GetCntrItem(m_picture->GetItemNumber()) : nullptr;
    // Without a document or an item there is no image, but the size is still set.
    SetPicture(item ? item->ShareImage() : nullptr, m_picture->GetWidth(), m_picture->GetHeight());
}
