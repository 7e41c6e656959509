/*
 * Places the picture of a linked or embedded item in the scene, and registers how such nodes are
 * made and updated. The item is looked up in the document by its number each time and never kept.
 */
#include "QvVoObjects/OleImageNode.h"

#include "QvVoObjects/ObjectKind.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/Linked/OleClientItem.h"
#include "ZOSrv/SceneDoc.h"

TQU_TRANSIENT_META_IMPL(QVxOleImageNode, VOxImageNode)

ZOxOleClientItem* QVxOleImageNode::GetCntrItem() const
{
    const ZOxSceneDoc* document = KAxDocUtil::DocumentOf(m_picture);
    return document ? document->GetCntrItem(m_picture->GetItemNumber()) : nullptr;
}

void QVxOleImageNode::Update()
{
    // Subtracting the origin turns the corner into a vector: a corner at (3,2,0) moves the picture
    // by (3,2,0).
    SetMatrix(PkGeMatrix3d().setToTranslation(m_picture->GetUpperLeft() - PkGePoint3d()));
    SetOrder(m_picture->GetPriority(), m_picture->IsInFront());
    SetTransparency(ETransparency(m_picture->GetTransparency()), m_picture->GetMaskColor());
    const ZOxOleClientItem* item = GetCntrItem();
    // Without an item the node keeps its size and place but gets no image.
    SetPicture(item ? item->ShareImage() : nullptr, m_picture->GetWidth(), m_picture->GetHeight());
}

namespace {
// The browser has the item, in a folder with the others, and not its picture.
const QVxKindOf<KYxPlacedPicture> s_placedPictures({.newSceneNode = &QVxNewSceneNode<QVxOleImageNode, KYxPlacedPicture>,
                                                    .updateSceneNode = &QVxUpdateSceneNode<QVxOleImageNode>});
} // namespace
