// From which sides small pictures show a document.
#pragma once

#include "pkge232/Geometry3d.h"

class KUxLocalStylesManager;

class ZOxThumbnailUtil
{
public:
    enum ViewOrientationTypeEnum : int32_t // as files hold them
    {
        TopView = 10754,
        RightView = 10755,
        BackView = 10756,
        BottomView = 10757,
        LeftView = 10758,
        IsoTopRightView = 10759,
        IsoTopLeftView = 10760,
        IsoBottomRightView = 10761,
        IsoBottomLeftView = 10762,
        ArbitraryView = 10763,
        FrontView = 10764,
    };

    // Where the view looks, and what is up in it. False when the type says nothing about that. The document decides
    // which side is its front; without one that is seen along −Z, with Y up.
    static bool GetDocViewDirAndUpDir(const KUxLocalStylesManager& document, ViewOrientationTypeEnum type,
                                      PkGeVector3d& direction, PkGeVector3d& up);
    static bool GetDocFixedViewDirAndUpDir(ViewOrientationTypeEnum type, PkGeVector3d& direction, PkGeVector3d& up);
};
