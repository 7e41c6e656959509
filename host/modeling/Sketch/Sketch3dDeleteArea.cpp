// Deletes what the user has selected in the space sketch that is edited.
#include "Areas.h"
#include "Command/Document/DeleteCtx.h"
#include "Command/Document/Resources.h"
#include "QvSrv/Selection/Sketch3dSelection.h"
#include "QvSrv/Sketch/DeleteSketch3dObjectsRequest.h"
#include "QvVoObjects/ConstraintProxy.h"
#include "Scene/Sketch3D/ConstraintSelection.h"
#include "Util/BrowserFolderUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/CommandGroup.h"
#include "ZOUI/SceneDocUI.h"

#include <map>

namespace {
// Takes part in a deletion that others share: it sorts the selection by sketch and adds its
// requests to the one in the context, without running them.
class Sketch3dDeleter : public ZOxDocCommandGroup
{
    DECLARE_MESSAGE_MAP()

public:
    using ZOxDocCommandGroup::ZOxDocCommandGroup;

    // The event carries its data untyped; for ID_EXTEND_DELETE it is taken to be a QVxDeleteCtx.
    int OnExtendDelete(void* data)
    {
        const auto& context = *static_cast<const QVxDeleteCtx*>(data);
        // Grouped so that each sketch gets one request: two lines and a dimension of one sketch go
        // together as three objects. If nothing fits, the map stays empty and nothing is added.
        std::map<TQuRef<KYxSketch3d>, std::vector<TQuRef<KYxNode>>> selected;
        // Both the object and its parent in the browser must allow it.
        for (const SmartPtr<ZOxSelection>& each : context.GetSelectionSet()->GetSelections())
            if (each->CanDelete() && QVxBrowserFolderUtil::ParentAllowDeleteChild(each))
                Collect(each, selected);
        for (const auto& [sketch, objects] : selected)
            context.GetDeleteRequest()->AddRequest(MakeCounted<QVxDeleteSketch3dObjectsRequest>(sketch, objects));
        return 0; // others may want to add theirs
    }

private:
    // Finds the sketch and the node to delete for each kind of selection. What fits no branch is
    // passed over, and is left to others.
    static void Collect(const SmartPtr<ZOxSelection>& selection,
                        std::map<TQuRef<KYxSketch3d>, std::vector<TQuRef<KYxNode>>>& selected)
    {
        // For a bend the arc is deleted, not the constraint that was selected.
        if (const auto bend = DynamicCast<J4xBendConstraintSelection>(selection))
            selected[bend->GetSketch3d()].push_back(bend->GetBendConstraint()->GetArc());
        else if (const auto dimension = DynamicCast<J4xConstraintSelection>(selection))
            selected[dimension->GetSketch3d()].push_back(dimension->GetConstraint());
        else if (const auto drawn = DynamicCast<J4xSketch3dSelection>(selection)) {
            if (drawn->GetNode() != drawn->GetSketch3d()) // a whole sketch goes by itself
                selected[drawn->GetSketch3d()].push_back(drawn->GetNode());
        } else if (const auto picked = DynamicCast<VOxDLSelection>(selection)) {
            // Null for models of another kind, and a glyph may have no constraint; both are
            // skipped.
            const auto glyph = DynamicCast<QVxGeoConstraint3ModelProxy>(picked->GetModelProxy());
            if (glyph && glyph->GetConstraint())
                selected[glyph->GetSketch()].push_back(glyph->GetConstraint());
        }
    }
};

BEGIN_MESSAGE_MAP(Sketch3dDeleter, ZOxDocCommandGroup)
ON_FRAMEWORK_EVENT(ID_EXTEND_DELETE, OnExtendDelete)
END_MESSAGE_MAP()

const CommandArea sketch3dDeleteCommands([](ZOxSceneDoc* document) {
    document->UI()->AddCommandGroup(std::make_unique<Sketch3dDeleter>(document));
});
} // namespace
