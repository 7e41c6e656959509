// A scene node that shows a picture: a rectangle that hangs below the X axis of the node, from its origin to the right.
#pragma once

#include "VOData/DisplayListNode.h"

struct Image;

class VOxImageNode : public VOxDisplayListNode
{
    TQU_META(VOxImageNode)

public:
    double GetWidth() const { return m_width; }
    double GetHeight() const { return m_height; }
    PkGePoint3d GetUpperLeft() const { return {}; }
    PkGePoint3d GetLowerRight() const { return {m_width, -m_height, 0}; }

    void SetPicture(const Image& image, double width, double height); // an empty one shows as a grey area

protected:
    VOxImageNode();

private:
    double m_width = 0, m_height = 0;
};
