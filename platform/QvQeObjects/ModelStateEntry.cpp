#include "QvQeObjects/ModelStateEntry.h"

#include "QvSrv/Document/ModelStateRequests.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"

TQU_TRANSIENT_META_IMPL(QVxModelStateEntry, QExEntry)

const YAZxRep* QVxModelStateEntry::GetRep() const
{
    const TQuRef<YAZxRep> rep = TQuRefCast<YAZxRep>(GetObject());
    return rep.get();
}

std::optional<YAZxRepInfo> QVxModelStateEntry::GetRepInfo() const
{
    const YAZxRep* rep = GetRep();
    return rep ? std::optional<YAZxRepInfo>(*rep) : std::nullopt;
}

bool QVxModelStateEntry::IsActive() const
{
    const YAZxRep* rep = GetRep();
    return rep && rep->Document() && rep->Document()->GetActiveRep() == rep;
}

bool QVxModelStateEntry::Activate(const QExAbsPath&)
{
    const YAZxRep* rep = GetRep();
    ZOxSceneDoc* document = rep ? KAxDocUtil::DocumentOf(rep->Document()->Database()) : nullptr;
    if (!document || document != KAxDocUtil::GetActiveServerDocument())
        return false; // what stands below a component is changed in its own document
    if (!IsActive())
        document->ProcessChangeRequest(*MakeCounted<QVxActivateLODRequest>(rep->Name()));
    return true;
}
