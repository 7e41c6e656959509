// All commands for the work features of one document. The application makes a group for each part and assembly.
#pragma once

#include "ZOUI/Command/CommandGroup.h"
#include "ky/Part/Part.h"

class QVxCGCmdGroup : public ZOxDocCommandGroup
{
    DECLARE_DYNAMIC(QVxCGCmdGroup)
    DECLARE_MESSAGE_MAP()

public:
    // Some methods are only for parts.
    QVxCGCmdGroup(ZOxSceneDoc* document, const TQuRef<KYxComponent>& component);

    int IsEnabled() override;

private:
    using ZOxDocCommandGroup::Add;
    template <class Command> void Add(const TQuRef<KYxComponent>& component)
    {
        Add(std::make_unique<Command>(GetDocument(), component));
    }
};
