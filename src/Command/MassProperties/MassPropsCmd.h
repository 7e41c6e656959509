// Computes the mass properties of the document anew.
#pragma once

#include "ZOUI/Command/DocCmd.h"
#include "ZOUI/Command/TargetResolver.h"

class QVxMassPropsCmd : public ZOxDocCmd
{
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxMassPropsCmd(ZOxSceneDoc* document) : ZOxDocCmd(document, true) {}

    void OnActivate() override;
    YUxTargetResolver* GetResolver() override { return &m_resolver; }

protected:
    void OnUpdateCommand(CCmdUI* ui);

private:
    // Given null: OnActivate does the whole work and ends the context itself, so no step of this
    // command waits for a pick.
    ZOxTargetResolver m_resolver{nullptr};
};
