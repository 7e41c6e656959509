// Closes the bar of constraints whose sign the user has selected in a sketch.
#pragma once

#include "ZOUI/Command/DocCmd.h"
#include "ZOUI/Command/TargetResolver.h"

class QVxCloseSketchConstraintBarCmd : public ZOxDocCmd
{
    DECLARE_DYNAMIC(QVxCloseSketchConstraintBarCmd)
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxCloseSketchConstraintBarCmd(ZOxSceneDoc* document) : ZOxDocCmd(document, true) {}

    void OnActivate() override;
    YUxTargetResolver* GetResolver() override { return &m_resolver; }

private:
    ZOxTargetResolver m_resolver{nullptr}; // there is nothing to pick
};
