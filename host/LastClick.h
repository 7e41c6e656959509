// Remembers where the user has clicked last in the views of a document, whatever the click has done.
#pragma once

#include "ZOUI/Command/EventTarget.h"
#include "pkge232/Curves3d.h"

#include <optional>

class LastClick : public ZOxEventTarget
{
public:
    // From before everything that the view showed to all that lay under the cursor, in the scene of the document.
    // Empty when it was never clicked.
    static std::optional<PkGeLine3d> In(const ZOxSceneDoc& document);

    YUxTargetStatus OnEvent(YUxEvent* event) override;

private:
    std::optional<PkGeLine3d> m_sight;
};
