// Picking in sketches, and entering them: while one is edited, the default command takes what that task needs.
#include "Areas.h"
#include "Command/Select/SelectCmd.h"
#include "Command/Select/SelectCmdEditSelectorState.h"
#include "JAxShared/TextCommand.h"
#include "QvSrv/Document/CommandCtx.h"
#include "QvVoObjects/ComponentNode.h"
#include "QvVoObjects/SketchPlaneNode.h"
#include "Scene/Part/EditTargetFilter.h"
#include "Scene/Sketch/ImageFilter.h"
#include "Scene/Sketch/RigidSetFilter.h"
#include "Scene/Sketch/SketchFilter.h"
#include "Scene/Sketch/SketchPlaneSelection.h"
#include "Scene/Sketch3D/Sketch3dFilter.h"
#include "Scene/Task/SketchTask.h"
#include "Scene/Task/TaskSelectFilter.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/EditContext.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/SceneDocUI.h"
#include "ky/Part/Part.h"
#include "ky/Sketch/SketchRigidSetDef.h"

namespace {
const PickKind curves(L"curves", PickKind::MakeOf<WUxCurveFilter, 0x10>);
const PickKind sketchPoints(L"sketch-points", PickKind::MakeOf<WUxPointFilter, 0x88>);
const PickKind constraints(L"constraints", PickKind::MakeOf<WUxConstraintFilter, 2>);
const PickKind texts(L"texts", PickKind::MakeOf<QVxTextFilter, 2>);
const PickKind images(L"images", PickKind::MakeOf<WUxImageFilter, 2>);
const PickKind planes(L"sketch-planes", [] {
    return SmartPtr<ZOxFilterItem>(MakeCounted<VOxTypeFilterItem>(typeid(WUxSketchPlaneSelection), 0u, true));
});
const PickKind blocks(L"blocks", PickKind::MakeOf<QVxSketchRigidSetInstFilter>);

const PickKind curvesInSpace(L"space-curves", PickKind::MakeOf<J4xCurveFilter, 0x10>);
const PickKind pointsInSpace(L"space-points", PickKind::MakeOf<J4xPointFilter, 8>);
const PickKind midpointsInSpace(L"space-midpoints", PickKind::MakeOf<J4xMidPointFilter, 0x10>, PickKind::Request);
const PickKind placesOnCurves(L"space-curve-points", PickKind::MakeOf<J4xCurvePointFilter>, PickKind::Request);
const PickKind constraintsInSpace(L"space-constraints", PickKind::MakeOf<J4xGeoConstraintFilter, 2>);
const PickKind dimensionsInSpace(L"space-dimensions", PickKind::MakeOf<J4xConstraintFilter>);

using Context = ZOxSceneDoc::ECommandContext;

// In the plane or in space.
TQuRef<KYxFeature> FindSketch(const ZOxSceneDoc& document, const std::wstring& name)
{
    if (const TQuRef<KYxComponent> component = KYxComponent::Of(document.GetTQuDb()))
        for (const TQuRef<KYxFeature>& feature : component->GetAllFeatures())
            if (feature->GetName() == name &&
                (TQuRefCast<KYxPlanarSketch>(feature) || TQuRefCast<KYxSketch3d>(feature)))
                return feature;
    return {};
}

// The instances that lead from the sketch to the block; empty when it doesn't show it.
KYxSketchOccPath FindInstance(const KYxPlanarSketch& sketch, const KYxPlanarSketch& block,
                              const KYxSketchOccPath& around = {})
{
    for (const TQuRef<KYxGeometry2>& geometry : sketch.GetGeometries())
        if (const auto instance = TQuRefCast<KYxSketchInstance2>(geometry); instance && instance->GetDefinition()) {
            KYxSketchOccPath path = around;
            path.Append(instance);
            if (instance->GetDefinition().get() != &block)
                path = FindInstance(*instance->GetDefinition(), block, path);
            if (!path.IsEmpty())
                return path;
        }
    return {};
}

// A block is edited where an instance shows it: the one that is selected, or else the first.
KYxSketchOccPath FindPlace(const TQuRef<KYxFeature>& edited, const ZOxSelectionSet& selected)
{
    const auto block = TQuRefCast<KYxSketchRigidSetDef>(edited);
    if (!block)
        return {};
    for (const SmartPtr<ZOxSelection>& selection : selected.GetSelections())
        if (const auto instance = DynamicCast<WUxSketchSelection>(selection)) {
            const KYxSketchOccPath path = instance->GetSketchOccPath();
            if (!path.IsEmpty() && path[path.GetCount() - 1]->GetDefinition() == block)
                return path;
        }
    for (const TQuRef<KYxFeature>& feature : KYxComponent::Of(*block)->GetAllFeatures())
        if (const auto sketch = TQuRefCast<KYxPlanarSketch>(feature);
            sketch && !TQuRefCast<KYxSketchRigidSetDef>(sketch))
            if (const KYxSketchOccPath path = FindInstance(*sketch, *block); !path.IsEmpty())
                return path;
    return {};
}

// The one that is edited is seen with its dimensions, even where the user has hidden sketches.
void SetEdited(const TQuRef<KYxFeature>& sketch, bool isEdited)
{
    const bool isInPlane = bool(TQuRefCast<KYxPlanarSketch>(sketch));
    sketch->SetFlag(isInPlane ? uint32_t(KYxPlanarSketch::Edited) : uint32_t(KYxSketch3d::Edited), isEdited);
    QVxComponentNode::GetNodeOf(KYxComponent::Of(*sketch))->Update();
}

// The views may be those of an assembly, in which the part is edited in its place.
void Enter(ZOxSceneDoc& document, const TQuRef<KYxFeature>& sketch, const KYxSketchOccPath& place, ZOxSceneDoc& shown,
           QVxSelectCmd& command)
{
    const auto inPlane = TQuRefCast<KYxPlanarSketch>(sketch);
    shown.GetPreSelectionSet()->RemoveAll();
    document.GetCommandContext(inPlane ? Context::Sketch : Context::Sketch3d, true)->Activate(sketch, place);
    SetEdited(sketch, true);
    if (inPlane)
        WUxSketchPlaneNode::Show(inPlane);
    *command.GetSelectionFilter() = QVxSketchTaskSelectFilter();
    command.AddFilterItem(
        MakeCounted<QVxDisallowOtherInstancesOfEditTargetFilter>(nullptr, shown.GetEditContext()->GetScenePath()));
    command.GetSelectCmdState()->SetSelectorState(new QVxSelectCmdEditSelectorState(
        shown.GetPreSelectionSet(), command.GetSelectionFilter(),
        QVxSelectorState::StaticCmd | QVxSelectorState::AreaSelect, std::make_shared<QVxSketchTaskAdjustor>()));
    command.GetSelectCmdState()->GetSelectorState()->SetSorter(new QVxSketchTasksSelectSorter(&shown), true);
    command.OnSketchActivate(true);
}

void Leave(QVxCommandCtx& context, ZOxSceneDoc& shown, QVxSelectCmd& command)
{
    command.OnSketchActivate(false);
    if (const TQuRef<KYxPlanarSketch> sketch = context.GetSketch()) {
        SetEdited(sketch, false);
        WUxSketchPlaneNode::Hide(sketch);
    } else if (const auto inSpace = TQuRefCast<KYxSketch3d>(context.GetEditedObject()))
        SetEdited(inSpace, false);
    context.Deactivate();
    command.GetSelectionFilter()->Clear();
    for (const SmartPtr<ZOxFilterItem>& item : PickKind::MakeDefaults(&shown))
        command.AddFilterItem(item);
    command.GetSelectCmdState()->SetSelectorState(
        new QVxSelectorState(shown.GetPreSelectionSet(), command.GetSelectionFilter(), QVxSelectorState::StaticCmd));
    shown.GetPreSelectionSet()->RemoveAll();
}

class EditSketchCommand : public JAxTextCommand
{
public:
    EditSketchCommand()
        : JAxTextCommand(L"EditSketch", L"Enters a sketch, or leaves the one that is edited.\r\n"
                                        L"Usage: EditSketch [name]")
    {
    }

protected:
    std::wstring Execute(const JAxTextCommandParameters& parameters) override
    {
        ZOxSceneDoc* shown = KAxDocUtil::GetActiveDocument();
        ZOxSceneDoc* document = KAxDocUtil::GetServerDocument(shown);
        auto* command = shown ? dynamic_cast<QVxSelectCmd*>(shown->UI()->GetStaticCommand()) : nullptr;
        if (!command)
            return L"There is no document.";
        TQuRef<KYxFeature> sketch;
        if (parameters.Parameters() && !(sketch = FindSketch(*document, parameters.Parameter(0))))
            return L"No sketch is called " + parameters.Parameter(0) + L".";
        const auto isOpen = [&](Context kind) { return document->GetCommandContext(kind, true)->IsActive(); };
        if (sketch || isOpen(Context::Sketch) || isOpen(Context::Sketch3d))
            shown->UI()->TerminateDynamicContexts(); // what runs belongs to where the user was
        const KYxSketchOccPath place =
            FindPlace(sketch, *shown->GetPreSelectionSet()); // which leaving a sketch empties
        for (const Context kind : {Context::Sketch, Context::Sketch3d})
            if (QVxCommandCtx& context = *document->GetCommandContext(kind, true); context.IsActive())
                Leave(context, *shown, *command);
        if (sketch)
            Enter(*document, sketch, place, *shown, *command);
        KAxDocUtil::UpdateViews();
        return {};
    }
} editSketchCommand;
} // namespace
