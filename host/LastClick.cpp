/*
 * Listens to the events and the preselection of a document, and notes the line of sight of the
 * last click and the next free object id of the edited database. These ids serve as a clock: what
 * has a smaller one was there already. The static questions look for the listener in the
 * document's UI; without one they answer empty or false.
 */
#include "LastClick.h"

#include "Jo/DrawTarget.h"
#include "KU/SelectionSet.h"
#include "VO/SceneUtil.h"
#include "VOData/GraphicsContext.h"
#include "Windows/Message.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/SceneDocUI.h"

LastClick::LastClick(ZOxSceneDoc& document) : m_document(document)
{
    document.GetPreSelectionSet()->AddObserver(this);
}

YUxTargetStatus LastClick::OnEvent(YUxEvent* event)
{
    const bool isClick = event->message == WM_LBUTTONUP && !event->dragging;
    const VOxGraphicsContext* graphics = isClick ? VOxSceneUtil::GetEventGraphicsContext(event) : nullptr;
    // A click without a picture leaves the former sight as it was.
    if (const JOxDrawTarget* picture = graphics ? graphics->GetDrawTarget() : nullptr)
        m_sight = {VOxSceneUtil::GetPoint3dFromEvent(event),
                   picture->GetViewTransform().GetRay(event->position.x, event->position.y).direction()};
    if (isClick && !m_document.UI()->IsCommandContext()) {
        m_clicked = &GetEdited();
        m_clickedId = m_clicked->MainSegment().GetNextId();
    }
    return {}; // others hear it too
}

const TQuDatabase& LastClick::GetEdited() const
{
    return KAxDocUtil::GetServerDocument(&m_document)->GetTQuDb();
}

void LastClick::OnSelect()
{
    m_nextId = GetEdited().MainSegment().GetNextId();
}

const LastClick* LastClick::Of(const ZOxSceneDoc& document)
{
    for (const YUxEventTarget* listener : document.UI()->GetCommonListeners())
        if (const auto* click = dynamic_cast<const LastClick*>(listener))
            return click;
    return nullptr;
}

std::optional<PkGeLine3d> LastClick::In(const ZOxSceneDoc& document)
{
    const LastClick* click = Of(document);
    return click ? click->m_sight : std::nullopt;
}

bool LastClick::HasSelectedSince(const ZOxSceneDoc& document, const TQuIDed& object)
{
    const LastClick* click = Of(document);
    // With ids that count up, object 7 is older than a selection that noted 8, but not than one
    // that noted 7.
    return click && object.GetObjID() < click->m_nextId;
}

bool LastClick::HasClickedSince(const ZOxSceneDoc& document, const TQuIDed& object)
{
    const LastClick* click = Of(document);
    // Ids of different databases can't be compared, so the click must have been made while the
    // object's own was edited.
    return click && TQu::DatabaseOf(&object) == click->m_clicked && object.GetObjID() < click->m_clickedId;
}
