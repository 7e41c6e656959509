// What drawings and presentations of a model have in common while they are started.
#pragma once

#include "Windows/SmartPtr.h"

class ZOxSceneDoc;
class ZOxSelection;

class QVxModelViewUtil
{
public:
    // A view refers to the file of its model: a new document is saved first. False when the user doesn't want that.
    static bool EnsureFile(ZOxSceneDoc* document);

    // Whether it stands for a whole document that is there: the one that the view shows, or a component in it.
    static bool IsModel(const SmartPtr<ZOxSelection>& selection);

    static void BringViewToTop(const ZOxSceneDoc& document);
};
