#include "LastClick.h"

#include "Jo/DrawTarget.h"
#include "VO/SceneUtil.h"
#include "VOData/GraphicsContext.h"
#include "Windows/Message.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/SceneDocUI.h"

YUxTargetStatus LastClick::OnEvent(YUxEvent* event)
{
    const bool isClick = event->message == WM_LBUTTONUP && !event->dragging;
    const VOxGraphicsContext* graphics = isClick ? VOxSceneUtil::GetEventGraphicsContext(event) : nullptr;
    if (const JOxDrawTarget* picture = graphics ? graphics->GetDrawTarget() : nullptr)
        m_sight = {VOxSceneUtil::GetPoint3dFromEvent(event),
                   picture->GetViewTransform().GetRay(event->position.x, event->position.y).direction()};
    return {}; // others hear it too
}

std::optional<PkGeLine3d> LastClick::In(const ZOxSceneDoc& document)
{
    for (const YUxEventTarget* listener : document.UI()->GetCommonListeners())
        if (const auto* click = dynamic_cast<const LastClick*>(listener))
            return click->m_sight;
    return std::nullopt;
}
