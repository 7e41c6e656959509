// Lets the user point at a dimension and click it while a command runs.
#pragma once

#include "Scene/Edit/RefListener.h"

class ZOxDocCmd;

class QVxRefDimListener : public QVxRefListener
{
public:
    // The document that the command works on may restrict what is admitted. Without a command nothing does.
    QVxRefDimListener(std::unique_ptr<QVxRefHandler> handler, const ZOxDocCmd* command);
};
