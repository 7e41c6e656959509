// The commands of a document for what other programs have made and it shows.
#pragma once

#include "ZOUI/Command/CommandGroup.h"

class QVxOlePropertiesCmdGroup : public ZOxDocCommandGroup
{
public:
    explicit QVxOlePropertiesCmdGroup(ZOxSceneDoc* document);
};
