/*
 * Links a browser entry with the model state it holds: tells whether the document is in that state
 * and puts it there by a change request. An entry without a state is active only if it is the
 * primary one and none of the document's model states is.
 */
#include "QvQeObjects/ModelStateEntry.h"

#include "QvSrv/Document/ModelStateRequests.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"

TQU_TRANSIENT_META_IMPL(QVxModelStateEntry, QExEntry)

bool QVxModelStateEntry::IsPrimary() const
{
    const ZOxSceneDoc* document = KAxDocUtil::DocumentOf(this);
    return document && document->GetYAZxRep()->RepID() == m_repId;
}

bool QVxModelStateEntry::IsActive() const
{
    if (const TQuRef<ZOxModelState> state = GetModelState())
        return state->IsActive();
    // IsPrimary has already found a document, so the pointer can be dereferenced here.
    return IsPrimary() && std::ranges::none_of(ZOxModelState::GetAll(*KAxDocUtil::DocumentOf(this)),
                                               [](const TQuRef<ZOxModelState>& each) { return each->IsActive(); });
}

bool QVxModelStateEntry::Activate(const QExAbsPath&)
{
    ZOxSceneDoc* document = KAxDocUtil::DocumentOf(this);
    if (!document || document != KAxDocUtil::GetActiveServerDocument())
        return false; // what stands below a component is changed in its own document
    if (!IsActive())
        document->ProcessChangeRequest(*MakeCounted<QVxActivateLODRequest>(GetLabel()));
    return true;
}
