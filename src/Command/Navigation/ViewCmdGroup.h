// The commands of a document that move the camera of its views, and that open its browser's tree. Commands of a single
// view aren't among them.
#pragma once

#include "ZOUI/Command/CommandGroup.h"

class QVxViewCmdGroup : public ZOxDocCommandGroup
{
public:
    explicit QVxViewCmdGroup(ZOxSceneDoc* document);

    bool WorksOnViews() const override { return true; }
};
