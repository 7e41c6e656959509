// Shows a linked or embedded object as a picture in the scene, below the node of its component.
#pragma once

#include "VOData/ImageNode.h"
#include "ky/Text/PlacedPicture.h"

class ZOxOleClientItem;

class QVxOleImageNode : public VOxImageNode
{
    TQU_META(QVxOleImageNode)

public:
    explicit QVxOleImageNode(const TQuRef<KYxPlacedPicture>& picture) : m_picture(picture) {}

    const TQuRef<KYxPlacedPicture>& GetPicture() const { return m_picture; } // which requests name
    ZOxOleClientItem* GetCntrItem() const;                                   // null when there is none
    void Update();                                                           // shows the picture as it is now

private:
    TQuRef<KYxPlacedPicture> m_picture;
};
