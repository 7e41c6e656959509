// Deletes what the user has selected in the sketch that is edited.
#include "Areas.h"
#include "Command/Document/DeleteCtx.h"
#include "Command/Document/Resources.h"
#include "QvSrv/Selection/SketchSelection.h"
#include "QvSrv/Sketch/SketchObjectRequests.h"
#include "Util/BrowserFolderUtil.h"
#include "ZOUI/CommandGroup.h"
#include "ZOUI/SceneDocUI.h"
#include "ZOSrv/SceneDoc.h"

namespace {
class SketchDeleter : public ZOxDocCommandGroup
{
    DECLARE_MESSAGE_MAP()

public:
    using ZOxDocCommandGroup::ZOxDocCommandGroup;

    int OnExtendDelete(void* data)
    {
        const auto& context = *static_cast<const QVxDeleteCtx*>(data);
        std::map<TQuRef<KYxPlanarSketch>, std::vector<TQuRef<KYxNode>>> selected;
        for (const SmartPtr<ZOxSelection>& each : context.GetSelectionSet()->GetSelections())
            if (const auto inSketch = DynamicCast<WUxSketchSelection>(each);
                inSketch && inSketch->CanDelete() && QVxBrowserFolderUtil::ParentAllowDeleteChild(each))
                selected[inSketch->GetOwningSketch()].push_back(inSketch->GetNode());
        for (const auto& [sketch, objects] : selected)
            context.GetDeleteRequest()->AddRequest(MakeCounted<QVxDeleteSketchObjectsRequest>(sketch, objects));
        return 0; // others may want to add theirs
    }
};

BEGIN_MESSAGE_MAP(SketchDeleter, ZOxDocCommandGroup)
ON_FRAMEWORK_EVENT(ID_EXTEND_DELETE, OnExtendDelete)
END_MESSAGE_MAP()

const CommandArea area([](ZOxSceneDoc* document) {
    document->UI()->AddCommandGroup(std::make_unique<SketchDeleter>(document));
});
} // namespace
