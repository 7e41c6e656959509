// Inserts a drawing of the other program, from its file, into the sketch that is edited.
#pragma once

#include "ZOUI/Command/DocCmd.h"
#include "ZOUI/Command/TargetResolver.h"

class WUxImportPELMCmd : public ZOxDocCmd
{
    DECLARE_MESSAGE_MAP()

public:
    explicit WUxImportPELMCmd(ZOxSceneDoc* document) : ZOxDocCmd(document, true) {}

    void OnActivate() override;
    YUxTargetResolver* GetResolver() override { return &m_resolver; }

    // Tells the translator whether drawings go into a sketch. Where it has no settings there is nothing to tell; false
    // only when it could not be written.
    static bool SetInsertToSketchKey(bool isIntoSketch);

private:
    ZOxTargetResolver m_resolver;
};
