// Asks what is to go with features and components that the user deletes: what is made from them, and sketches that only
// they have used.
#include "Areas.h"
#include "Command/Document/DeleteCtx.h"
#include "Command/Document/Resources.h"
#include "QvSrv/Selection/Assembly/OccurrenceSelection.h"
#include "QvSrv/Selection/GeometrySelection.h"
#include "Util/BrowserFolderUtil.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/CommandGroup.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ky/Assembly/Assembly.h"
#include "ky/Assembly/OccurrenceNode.h"
#include "ky/Browser/BrowserCollector.h"
#include "ky/Component/Component.h"
#include "ky/Sketch/PlanarSketch.h"
#include "ky/Sketch3d/Sketch3d.h"
#include "ky/WorkFeature/UCS.h"

namespace {
using Features = std::set<TQuRef<KYxFeature>>;

bool IsWorkFeature(const TQuRef<KYxFeature>& feature)
{
    return TQuRefCast<KYxGeometry3>(feature) || TQuRefCast<KYxUCS>(feature);
}

// GetConsumedSketches also passes null here, for nodes that aren't features, and counts on getting
// false.
bool IsSketch(const TQuRef<KYxFeature>& feature)
{
    return TQuRefCast<KYxPlanarSketch>(feature) || TQuRefCast<KYxSketch3d>(feature);
}

bool IsEdited(const TQuRef<KYxFeature>& feature)
{
    return IsSketch(feature) && feature->HasState(KYxPlanarSketch::Edited); // the bit is the same in space
}

// Goes down through nested collectors. Children that aren't features are left out.
void AddWithContents(const TQuRef<KYxFeature>& feature, Features& features)
{
    features.insert(feature);
    if (const auto holder = TQuRefCast<KYxBrowserCollector>(feature))
        for (const TQuRef<KYxNode>& held : holder->GetChildren())
            if (const auto step = TQuRefCast<KYxFeature>(held))
                AddWithContents(step, features);
}

// With all that goes with them without a question.
Features GetDeletedFeatures(const ZOxSelectionSet& selected)
{
    Features features;
    for (const SmartPtr<ZOxSelection>& each : selected.GetSelections()) {
        const auto object = DynamicCast<QVxObjectSelection>(each);
        const auto feature = object ? TQuRefCast<KYxFeature>(object->GetSelectionObject()) : nullptr;
        // Folders of the user are left out, and so is what can't be deleted or what its parent
        // won't let go, so nothing else goes on their account.
        if (feature && !TQuRefCast<KYxUserBrowserFolder>(feature) && each->CanDelete() &&
            QVxBrowserFolderUtil::ParentAllowDeleteChild(each))
            AddWithContents(feature, features);
    }
    return features;
}

// Sketches and work features that stand on a component that goes. Welds and cuts go on with those that are left.
std::vector<TQuRef<KYxFeature>> GetMadeOfComponents(const ZOxSelectionSet& selected, const KYxComponent& assembly)
{
    std::set<TQuRef<KYxNode>> deleted;
    for (const SmartPtr<ZOxSelection>& each : selected.GetSelections())
        if (const auto component = DynamicCast<WOxOccurrenceSelection>(each); component && each->CanDelete())
            deleted.insert(component->GetInstance());
    // Only the first instance of the path is compared: for a node reached through A and then B, it
    // counts as deleted when A is selected, but not for B alone.
    const auto isDeleted = [&](const TQuRef<KYxNode>& node) {
        const auto shown = TQuRefCast<KYxOccurrenceNode>(node);
        const KYxOccurrencePath path = shown ? shown->GetPath() : KYxOccurrencePath();
        return !path.IsEmpty() && deleted.contains(path[0]);
    };
    std::vector<TQuRef<KYxFeature>> made;
    // Without a deleted component nothing can match, which spares the walk over all features.
    if (!deleted.empty())
        std::ranges::copy_if(assembly.GetAllFeatures(), std::back_inserter(made), [&](const auto& feature) {
            return (IsWorkFeature(feature) || IsSketch(feature)) &&
                   std::ranges::any_of(feature->GetDependencies(), isDeleted);
        });
    return made;
}

// A sketch is returned if something deleted uses it and no feature that stays does. Used by A and
// B, it stays when only A goes, and is returned when both do.
Features GetConsumedSketches(const Features& deleted)
{
    // Nodes that aren't features, and collectors, don't hold a sketch back.
    const auto usesNoMore = [&](const TQuRef<KYxNode>& dependent) {
        const auto feature = TQuRefCast<KYxFeature>(dependent);
        return !feature || TQuRefCast<KYxBrowserCollector>(feature) || deleted.contains(feature);
    };
    Features sketches;
    for (const TQuRef<KYxFeature>& feature : deleted)
        for (const TQuRef<KYxNode>& used : feature->GetDependencies())
            if (const auto sketch = TQuRefCast<KYxFeature>(used);
                IsSketch(sketch) && !deleted.contains(sketch) &&
                std::ranges::all_of(sketch->GetDependents(), usesNoMore))
                sketches.insert(sketch);
    return sketches;
}

class DependentsAsker : public ZOxDocCommandGroup
{
    DECLARE_MESSAGE_MAP()

public:
    using ZOxDocCommandGroup::ZOxDocCommandGroup;

    // The losses are worked out twice: first with all three answers true, to fill the dialog, then
    // with what the user chose. The requests are added to the one that deletes the selection.
    int OnExtendDelete(void* data)
    {
        const auto& context = *static_cast<const QVxDeleteCtx*>(data);
        const TQuRef<KYxComponent> component = KYxComponent::Of(GetDocument()->GetTQuDb());
        if (!component || GetDocument() != KAxDocUtil::GetActiveServerDocument())
            return 0; // that other document is asked too, in whose views this one is edited
        const Features selected = GetDeletedFeatures(*context.GetSelectionSet());
        const auto madeOfComponents = GetMadeOfComponents(*context.GetSelectionSet(), *component);
        // There is nothing to ask about, for instance when only folders of the user are selected,
        // so the dialog isn't shown.
        if (selected.empty() && madeOfComponents.empty())
            return 0;
        // The lambdas below capture these by reference, so the second run of findLost sees the
        // answers from the dialog.
        bool deletesSketches = true, deletesFeatures = true, deletesWorkFeatures = true;
        const auto goesToo = [&](const TQuRef<KYxFeature>& feature) {
            if (TQuRefCast<KYxBrowserCollector>(feature))
                return true; // nothing is left in it
            // A sketch that is being edited stays whatever the answers are.
            return !IsEdited(feature) && (IsWorkFeature(feature) ? deletesWorkFeatures : deletesFeatures);
        };
        // What stands on deleted components is added to gone first, so GetLostWithout reckons with
        // its loss as well.
        const auto findLost = [&] {
            std::vector<TQuRef<KYxFeature>> lost;
            Features gone = selected;
            for (const TQuRef<KYxFeature>& each : madeOfComponents)
                if (!gone.contains(each) && goesToo(each)) {
                    lost.push_back(each);
                    gone.insert(each);
                }
            std::ranges::copy(component->GetLostWithout(gone, goesToo), std::back_inserter(lost));
            return lost;
        };
        // The selection counts as deleted along with the losses, so a sketch that is shared by the
        // two is found too.
        const auto findConsumed = [&](const std::vector<TQuRef<KYxFeature>>& lost) {
            Features deleted = selected;
            deleted.insert(lost.begin(), lost.end());
            return GetConsumedSketches(deleted);
        };

        const std::vector<TQuRef<KYxFeature>> dependents = findLost();
        const Features consumed = findConsumed(dependents);
        const KYxNodeSet sketches(consumed.begin(), consumed.end());
        KYxNodeSet features, workFeatures;
        // Collectors go without being shown in the dialog.
        for (const TQuRef<KYxFeature>& each : dependents)
            if (!TQuRefCast<KYxBrowserCollector>(each))
                (IsWorkFeature(each) ? workFeatures : features).insert(each);
        if (!QVxDeleteCtx::ShowDeleteDialog(context.GetSelectionSet(), !sketches.empty(), !features.empty(),
                                            !workFeatures.empty(), sketches, features, workFeatures, deletesSketches,
                                            deletesFeatures, deletesWorkFeatures)) {
            // Refusing drops the whole deletion, the selected objects included, and not just what
            // would go with them.
            context.GetDeleteRequest()->RemoveAllRequests();
            return 0;
        }
        const std::vector<TQuRef<KYxFeature>> lost = findLost();
        // With a before b in the list, b is deleted first.
        for (auto each = lost.rbegin(); each != lost.rend(); ++each) // what is made from others before these
            context.GetDeleteRequest()->AddRequest(QVxDeleteFeatureReq::Make(*each));
        // Worked out again from the second list: a sketch stays if the user keeps a feature that
        // uses it. These requests come after those of the features, which are its users.
        if (deletesSketches)
            for (const TQuRef<KYxFeature>& sketch : findConsumed(lost))
                context.GetDeleteRequest()->AddRequest(QVxDeleteFeatureReq::Make(sketch));
        return 0; // others may want to add theirs
    }
};

BEGIN_MESSAGE_MAP(DependentsAsker, ZOxDocCommandGroup)
ON_FRAMEWORK_EVENT(ID_EXTEND_DELETE, OnExtendDelete)
END_MESSAGE_MAP()

const CommandArea deleteDependentsCommands([](ZOxSceneDoc* document) {
    // One asker for each document, since the group answers for the document it was made with.
    document->UI()->AddCommandGroup(std::make_unique<DependentsAsker>(document));
});
} // namespace
