// Makes coordinate systems pickable, each as a whole.
#include "QvSrv/Selection/WorkFeature/UCSSelection.h"
#include "Scene/Work/GripSelector.h"
#include "VOData/DisplayList.h"

namespace {
class QVxUCSSelector : public QVxGripSelector<QVxUCSSelection>
{
public:
    QVxUCSSelector() : QVxGripSelector(kNoGrips) {}

protected:
    SmartPtr<QVxUCSSelection> Make(VOxDisplayListItem& item, const VOxScenePath& path,
                                   const PkGePoint3d& point) override
    {
        auto proxy = DynamicCast<QVxUCSProxy>(item.GetModelProxy());
        if (!proxy && item.GetOwner()) // several items may show one part of the picture
            proxy = DynamicCast<QVxUCSProxy>(item.GetOwner()->GetModelProxy());
        return proxy && proxy->GetUCS() ? MakeCounted<QVxUCSSelection>(proxy, path, point) : nullptr;
    }
};

const QVxSelectorNodeUIEx<QVxUCSNode, QVxUCSSelector> s_systems;
} // namespace
