// From which side a document is shown in its isometric view.
#pragma once

#include "pkge232/Geometry3d.h"

class ZOxSceneDoc;

struct IsometricView
{
    PkGeVector3d toEye{1, 1, 1}; // of unit length once it is made for a document
    PkGeVector3d up{0, 1, 0};

    static IsometricView Of(ZOxSceneDoc* document);        // with the front where the user has put it
    static IsometricView DefaultOf(ZOxSceneDoc* document); // as if nobody had
};
