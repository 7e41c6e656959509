// Picking in sketches, and entering them: while one is edited, the default command takes what that task needs.
#include "Areas.h"
#include "Command/Select/SelectCmd.h"
#include "Command/Select/SelectCmdEditSelectorState.h"
#include "JAxShared/TextCommand.h"
#include "QvSrv/Document/CommandCtx.h"
#include "QvVoObjects/SketchPlaneNode.h"
#include "Scene/Sketch/ImageFilter.h"
#include "Scene/Sketch/RigidSetFilter.h"
#include "Scene/Sketch/SketchFilter.h"
#include "Scene/Sketch/SketchPlaneSelection.h"
#include "Scene/Task/SketchTask.h"
#include "Scene/Task/TaskSelectFilter.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/SceneDocUI.h"
#include "ky/Part.h"

namespace {
template <class Item, auto... arguments> SmartPtr<ZOxFilterItem> Make()
{
    return MakeCounted<Item>(arguments...);
}
const PickKind curves(L"curves", Make<WUxCurveFilter, 0x10>);
const PickKind points(L"sketch-points", Make<WUxPointFilter, 0x88>);
const PickKind constraints(L"constraints", Make<WUxConstraintFilter, 2>);
const PickKind texts(L"texts", Make<QVxTextFilter, 2>);
const PickKind images(L"images", Make<WUxImageFilter, 2>);
const PickKind planes(L"sketch-planes", [] {
    return SmartPtr<ZOxFilterItem>(MakeCounted<VOxTypeFilterItem>(typeid(WUxSketchPlaneSelection), 0u, true));
});
const PickKind blocks(L"blocks", Make<QVxSketchRigidSetInstFilter>);

TQuRef<KYxPlanarSketch> FindSketch(const ZOxSceneDoc& document, const std::wstring& name)
{
    if (const auto part = TQuRefCast<KYxPart>(KYxComponent::Of(document.GetTQuDb())))
        for (const TQuRef<KYxFeature>& feature : part->GetAllFeatures())
            if (const auto sketch = TQuRefCast<KYxPlanarSketch>(feature); sketch && sketch->GetName() == name)
                return sketch;
    return {};
}

void Leave(ZOxSceneDoc& document, QVxCommandCtx& context, QVxSelectCmd& command)
{
    command.OnSketchActivate(false);
    if (const TQuRef<KYxPlanarSketch> sketch = context.GetSketch()) {
        sketch->SetFlag(KYxPlanarSketch::Edited, false);
        WUxSketchPlaneNode::Hide(sketch);
    }
    context.Deactivate();
    command.GetSelectionFilter()->Clear();
    for (const auto& [name, make] : PickKind::GetAll())
        command.AddFilterItem(make());
    command.GetSelectCmdState()->SetSelectorState(
        new QVxSelectorState(document.GetPreSelectionSet(), command.GetSelectionFilter(), QVxSelectorState::StaticCmd));
    document.GetPreSelectionSet()->RemoveAll();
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
        ZOxSceneDoc* document = KAxDocUtil::GetActiveDocument();
        auto* command = document ? dynamic_cast<QVxSelectCmd*>(document->UI()->GetStaticCommand()) : nullptr;
        if (!command)
            return L"There is no document.";
        TQuRef<KYxPlanarSketch> sketch;
        if (parameters.Parameters() && !(sketch = FindSketch(*document, parameters.Parameter(0))))
            return L"No sketch is called " + parameters.Parameter(0) + L".";
        QVxCommandCtx& context = *document->GetCommandContext(ZOxSceneDoc::ECommandContext::Sketch, true);
        if (context.IsActive())
            Leave(*document, context, *command);
        if (sketch) {
            document->GetPreSelectionSet()->RemoveAll();
            context.Activate(sketch);
            sketch->SetFlag(KYxPlanarSketch::Edited);
            WUxSketchPlaneNode::Show(sketch);
            *command->GetSelectionFilter() = QVxSketchTaskSelectFilter();
            command->GetSelectCmdState()->SetSelectorState(new QVxSelectCmdEditSelectorState(
                document->GetPreSelectionSet(), command->GetSelectionFilter(),
                QVxSelectorState::StaticCmd | QVxSelectorState::AreaSelect, std::make_shared<QVxSketchTaskAdjustor>()));
            command->GetSelectCmdState()->GetSelectorState()->SetSorter(new QVxSketchTasksSelectSorter(document), true);
            command->OnSketchActivate(true);
        }
        document->UpdateViews();
        return {};
    }
} editSketchCommand;
} // namespace
