// Shows a picture of a plane sketch, below the sketch's node.
#pragma once

#include "VOData/ImageNode.h"
#include "ky/Text/Picture.h"

class WUxImageNode : public VOxImageNode
{
    TQU_META(WUxImageNode)

public:
    explicit WUxImageNode(const TQuRef<KYxPicture>& picture) : m_picture(picture) {}

    const TQuRef<KYxPicture>& GetPicture() const { return m_picture; }
    void Update(); // shows the picture as it is now

private:
    TQuRef<KYxPicture> m_picture;
};
