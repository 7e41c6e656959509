// Deletes what the user has selected in the sketch that is edited, in the plane or in space, and blocks in the browser.
#include "Areas.h"
#include "Command/Document/DeleteCtx.h"
#include "Command/Document/Resources.h"
#include "QvSrv/Selection/Sketch/SketchSelectionBase.h"
#include "QvSrv/Sketch/SketchObjectRequests.h"
#include "QvVoObjects/Sketch/ConstraintProxy.h"
#include "Scene/Feature/GeoConstraintSelection.h"
#include "Scene/Sketch/RigidSetSelection.h"
#include "Scene/Sketch3D/ConstraintSelection.h"
#include "Util/BrowserFolderUtil.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/CommandGroup.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ky/Sketch/SketchDeletion.h"

#include <map>

namespace {
// Empty for selections that make requests of their own.
TQuRef<KYxNode> FindObject(const SmartPtr<ZOxSelection>& selection)
{
    // The casts are tried in turn and the first that fits decides, even if what it returns is
    // null.
    if (const auto inSketch = DynamicCast<QVxSketchSelectionBase>(selection))
        return inSketch->GetNode();
    // A bend is stood for by its arc. Without a constraint the result is null, and the caller
    // passes over the selection.
    if (const auto bend = DynamicCast<J4xBendConstraintSelection>(selection))
        return bend->GetBendConstraint() ? TQuRef<KYxNode>(bend->GetBendConstraint()->GetArc()) : nullptr;
    if (const auto dimension = DynamicCast<J4xConstraintSelection>(selection))
        return dimension->GetConstraint();
    // A glyph counts only if its proxy is that of a constraint in space; any other falls through
    // to the empty result.
    if (const auto glyph = DynamicCast<QVxGeoConstraintSelection>(selection))
        if (const auto inSpace = DynamicCast<QVxGeoConstraint3ModelProxy>(glyph->GetModelProxy()))
            return inSpace->GetConstraint();
    return {};
}

// Sorts the selection into blocks and objects of sketches, and adds requests for them to the one
// that the delete context carries. It deletes nothing itself.
class SketchDeleter : public ZOxDocCommandGroup
{
    DECLARE_MESSAGE_MAP()

public:
    using ZOxDocCommandGroup::ZOxDocCommandGroup;

    int OnExtendDelete(void* data)
    {
        if (GetDocument() != KAxDocUtil::GetActiveServerDocument())
            return 0; // that other document is asked too, in whose views this one is edited
        // The event hands over an untyped pointer, so whoever sends ID_EXTEND_DELETE must pass a
        // QVxDeleteCtx.
        const auto& context = *static_cast<const QVxDeleteCtx*>(data);
        // Grouped so that each sketch gets a single request: three lines of one sketch and a point
        // of another make two requests, with three objects and one.
        std::map<TQuRef<KYxNode>, std::vector<TQuRef<KYxNode>>> selected; // in each sketch
        std::vector<TQuRef<KYxSketchRigidSetDef>> blocks;
        for (const SmartPtr<ZOxSelection>& each : context.GetSelectionSet()->GetSelections()) {
            if (!each->CanDelete() || !QVxBrowserFolderUtil::ParentAllowDeleteChild(each))
                continue;
            // Block definitions go into a list of their own and never reach FindObject. Of the
            // rest, what has no object or belongs to no sketch is left out.
            if (const auto block = DynamicCast<QVxSketchRigidSetDefSelection>(each))
                blocks.push_back(block->GetSketchRigidSetDef());
            else if (const TQuRef<KYxNode> object = FindObject(each))
                if (const TQuRef<KYxNode> sketch = kyx::SketchDeletion::GetSketchOf(object))
                    selected[sketch].push_back(object);
        }
        // No request is made for an empty list. The map needs no such test, as a sketch enters it
        // only together with an object.
        if (!blocks.empty())
            context.GetDeleteRequest()->AddRequest(MakeCounted<QVxDeleteBlocksRequest>(blocks));
        for (const auto& [sketch, objects] : selected)
            context.GetDeleteRequest()->AddRequest(MakeCounted<QVxDeleteSketchObjectsRequest>(sketch, objects));
        return 0; // others may want to add theirs
    }
};

BEGIN_MESSAGE_MAP(SketchDeleter, ZOxDocCommandGroup)
ON_FRAMEWORK_EVENT(ID_EXTEND_DELETE, OnExtendDelete)
END_MESSAGE_MAP()

const CommandArea sketchDeleteCommands([](ZOxSceneDoc* document) {
    // Each document that this is called for gets its own group, which the document's UI then owns.
    document->UI()->AddCommandGroup(std::make_unique<SketchDeleter>(document));
});
} // namespace
