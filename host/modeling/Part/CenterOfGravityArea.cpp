// Shows where the centre of gravity of the part or assembly lies that is edited, and hides it again.
#include "Areas.h"
#include "Part/Resources.h"
#include "Scene/Work/COGFilter.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/CommandSupport.h"
#include "ky/Component/MassProperties.h"

namespace {
const PickKind s_markers(L"gravity-centers",
                         []() -> SmartPtr<ZOxFilterItem> { return MakeCounted<QVxCOGTypeFilter>(); });
const PickKind s_planes(L"gravity-planes",
                        []() -> SmartPtr<ZOxFilterItem> { return MakeCounted<QVxCOGWorkplaneFilter>(); });
const PickKind s_gravityPoints(L"gravity-points",
                               []() -> SmartPtr<ZOxFilterItem> { return MakeCounted<QVxCOGWorkpointFilter>(); });

// The marker in the component is the whole state: the item is checked when there is one, and the
// command removes or creates it, so the two can't drift apart.
class CenterOfGravityCommand : public ZOxCommandSupport
{
public:
    CenterOfGravityCommand() : ZOxCommandSupport(ID_CENTER_OF_GRAVITY) {}

    // Without a component the command is disabled, which OnCommand relies on.
    bool ShouldEnable() const override { return bool(GetComponent()); }
    bool ShouldSetCheck() const override { return bool(QVxCOGNode::Find(GetComponent())); }
    void OnCommand() override
    {
        // The mass is measured only when a marker was created; hiding it gives no message.
        if (const TQuRef<QVxCOGNode> marker = QVxCOGNode::Find(GetComponent()))
            marker->Destroy();
        else if (QVxCOGNode::Create(GetComponent()))
            kyx::TellUnweighed(kyx::MeasureMass(*GetComponent())).PostResult(); // it doesn't show then
        KAxDocUtil::UpdateViews();
    }

private:
    // Looked up anew at each call, since the active document can change between calls. Null when
    // no document is active.
    static TQuRef<KYxComponent> GetComponent()
    {
        const ZOxSceneDoc* document = KAxDocUtil::GetActiveServerDocument();
        return document ? KYxComponent::Of(document->GetTQuDb()) : nullptr;
    }
} s_centerOfGravity;
} // namespace
