// The commands of a document that have to do with its styles.
#pragma once

#include "ZOUI/Command/CommandGroup.h"

class QVxStylesCmdGroup : public ZOxDocCommandGroup
{
public:
    explicit QVxStylesCmdGroup(ZOxSceneDoc* document); // without one it has what all documents have
};
