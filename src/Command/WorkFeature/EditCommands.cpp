/*
 * Lets an axis, point or plane be defined anew, the distance or angle of a plane be edited in
 * place, and the side of planes be flipped. The redefining commands share a base that asks the
 * FindFeature of the derived class which selected feature qualifies, both to enable the command
 * and to start it. OnActivate then hands that feature to the tool, and OnTerminate takes it back,
 * since the tool is made with the command and may serve several runs. Editing a value builds on
 * the same start, then reads the data of the plane by a query and locks other commands until the
 * end. Flipping needs no tool: it sends one request for the whole selection.
 */
#include "Command/WorkFeature/EditCommands.h"

#include "Command/WorkFeature/AxisCommands.h"
#include "Command/WorkFeature/PlaneCommands.h"
#include "Command/WorkFeature/PointCommands.h"
#include "Control/MiniToolbar/HoverMiniToolbar.h"
#include "JAx/Message.h"
#include "MFC/CmdUI.h"
#include "QvSrv/Assembly/AssemblyUtil.h"
#include "QvSrv/Selection/WorkFeature/WorkplaneSelection.h"
#include "QvSrv/WorkFeature/CGPlaneData.h"
#include "QvSrv/WorkFeature/CGRequestBuilders.h"
#include "QvSrv/WorkFeature/CGUtil.h"
#include "ZOSrv/App.h"
#include "ZOSrv/CommandCtx.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Frame/View.h"
#include "ZOUI/MenuContext.h"
#include "ZOUI/Util.h"
#include "ky/Assembly/OccurrenceNode.h"
#include "ky/Part/3DPrinterPlaneAttribute.h"
#include "ky/Part/ClientFeature.h"
#include "ky/Part/DerivedPartUtil.h"
#include "ky/Part/PointCloudHolder.h"

namespace {
bool IsSketchActive(ZOxSceneDoc* document)
{
    return document->GetCommandContext(ZOxSceneDoc::ECommandContext::Sketch, true)->IsActive();
}

// The plane was made from a component that was left out since: no value moves it.
bool HasLostComponent(const KYxGeometry3& plane)
{
    // References to anything but an occurrence are passed over. An occurrence counts as lost if
    // its path is empty or some instance along it is suppressed: with a path of A, B and C,
    // suppressing B is enough, though C itself is not suppressed.
    return std::ranges::any_of(plane.GetReferences(), [](const KYxWorkReference& reference) {
        const auto picked = TQuRefCast<KYxOccurrenceNode>(reference.node);
        const KYxOccurrencePath path = picked ? picked->GetPath() : KYxOccurrencePath();
        return picked && (path.IsEmpty() ||
                          std::ranges::any_of(path, [](const auto& instance) { return instance->IsSuppressed(); }));
    });
}
} // namespace

// --- Any feature -----------------------------------------------------------------------------------------------------

IMPLEMENT_DYNAMIC(QVxCGRedefineCommand, QVxCGCommand)

BEGIN_MESSAGE_MAP(QVxCGRedefineCommand, QVxCGCommand)
END_MESSAGE_MAP()

void QVxCGRedefineCommand::Refuse()
{
    GetEventContext()->SetResolver(nullptr);
}

// FindFeature is virtual, so each derived command decides here what it accepts. On refusal the
// tool is left without a feature, which is how an overriding OnActivate can tell.
void QVxCGRedefineCommand::OnActivate()
{
    const TQuRef<KYxGeometry3> feature = FindFeature(GetPreSelectionSet());
    if (!feature)
        return Refuse();
    GetTool()->SetActionType(QVxCGTool::Redefine);
    GetTool()->SetWorkFeatureToEdit(feature);
    // The feature can't be made from itself or from what depends on it, so the tool is given the
    // one before it as the place to roll to.
    GetTool()->SetFeatureRolledTo(feature->GetPrevious());
    // Needs the feature to be in the selection as a QVxObjectSelection, because the result of
    // FindSelection is dereferenced.
    m_partBefore.emplace(*this, feature, *FindSelection(feature));

    // What was made from a point cloud is made anew from one.
    QVxCGToolOptions& options = GetTool()->GetOptions();
    // Both options are assigned, not merely switched on, so that a run on a point cloud feature
    // leaves nothing behind for the next run on another one.
    options.supportPointCloudPlaneSelect = KYxPointCloudHolder::IsPointCloudPlane(*feature);
    options.supportPointCloudSelect = KYxPointCloudHolder::IsPointCloudPoint(*feature);
    if (options.supportPointCloudPlaneSelect)
        AddOverrideRequestBuilder(RUNTIME_CLASS(PointCloudPlaneReqBuilder));
    if (options.supportPointCloudSelect)
        AddOverrideRequestBuilder(RUNTIME_CLASS(PointCloudPointReqBuilder));
}

// The tool is put back before the base class ends the command, and m_partBefore goes first, while
// the tool still knows the feature.
void QVxCGRedefineCommand::OnTerminate(int64_t reason)
{
    m_partBefore.reset();
    GetTool()->SetWorkFeatureToEdit(nullptr);
    GetTool()->SetFeatureRolledTo(nullptr);
    // Takes out just the two builders that OnActivate may have added. Those added in the
    // constructors of derived commands have to stay, as nothing would add them again for the next
    // run.
    std::erase_if(GetTool()->GetOptions().overrideRequestBuilders, [](const CRuntimeClass* builder) {
        return builder == RUNTIME_CLASS(PointCloudPlaneReqBuilder) ||
               builder == RUNTIME_CLASS(PointCloudPointReqBuilder);
    });
    QVxCGCommand::OnTerminate(reason);
}

// Gives the selection that stands for the feature, as opposed to the feature itself; the first
// match wins, and null means that it isn't selected.
SmartPtr<QVxObjectSelection> QVxCGRedefineCommand::FindSelection(const TQuRef<KYxGeometry3>& feature) const
{
    for (const SmartPtr<ZOxSelection>& each : GetPreSelectionSet()->GetSelections())
        if (const auto found = DynamicCast<QVxObjectSelection>(each); found && found->GetSelectionObject() == feature)
            return found;
    return nullptr;
}

// Passes the feature through or turns it into null, so that a FindFeature can return the result
// directly.
TQuRef<KYxGeometry3> QVxCGRedefineCommand::IfRedefinable(const TQuRef<KYxGeometry3>& feature) const
{
    return IsGeometry3Redefinable(feature.get()) ? feature : nullptr;
}

// The base class decides first and this can merely disable, so a refusal from there is not
// overturned.
void QVxCGRedefineCommand::OnUpdateEdit(CCmdUI* ui)
{
    OnUpdateCommand(ui);
    if (!IsModelingChangeAllowed() || !FindFeature(GetPreSelectionSet()))
        ui->Enable(false);
}

// Position 0 puts the entry at the top, above those inserted before it. The selection comes from
// the menu and not from the command, since the command isn't running yet.
int QVxCGRedefineCommand::AddMenuEntry(ZOxCtxMenuExtender& extender, UINT command) const
{
    if (!IsSketchActive(GetDocument()) && FindFeature(extender.GetSelectionSet()))
        extender.GetMenuContext()->InsertMenuW(0, MF_BYPOSITION, command, JAxUtil::LoadJAxMessage(command));
    return 0;
}

// --- Axes and points -------------------------------------------------------------------------------------------------

IMPLEMENT_DYNAMIC(QVxCGAxisEditCommand, QVxCGRedefineCommand)

BEGIN_MESSAGE_MAP(QVxCGAxisEditCommand, QVxCGRedefineCommand)
ON_COMMAND(ID_CG_EDIT_AXIS, OnCommand)
ON_UPDATE_COMMAND_UI(ID_CG_EDIT_AXIS, OnUpdateEdit)
ON_FRAMEWORK_EVENT(ZOX_MENU_EDIT, OnExtendAxisEditMenu)
END_MESSAGE_MAP()

QVxCGAxisEditCommand::QVxCGAxisEditCommand(ZOxSceneDoc* document, const TQuRef<KYxComponent>& component)
    : QVxCGRedefineCommand(document, std::make_unique<QVxCGAxisTool>(component))
{
}

TQuRef<KYxGeometry3> QVxCGAxisEditCommand::FindFeature(const SmartPtr<ZOxSelectionSet>& selections) const
{
    return IfRedefinable(QVxCGUtil::GetSelectedWorkaxis(selections));
}

IMPLEMENT_DYNAMIC(QVxCGPointEditCommand, QVxCGRedefineCommand)

BEGIN_MESSAGE_MAP(QVxCGPointEditCommand, QVxCGRedefineCommand)
ON_COMMAND(ID_CG_EDIT_POINT, OnCommand)
ON_UPDATE_COMMAND_UI(ID_CG_EDIT_POINT, OnUpdateEdit)
ON_FRAMEWORK_EVENT(ZOX_MENU_EDIT, OnExtendPointEditMenu)
END_MESSAGE_MAP()

QVxCGPointEditCommand::QVxCGPointEditCommand(ZOxSceneDoc* document, const TQuRef<KYxComponent>& component)
    : QVxCGRedefineCommand(document, std::make_unique<QVxCGPointTool>(component))
{
    GetTool()->GetOptions().supportLoopSelect = !GetTool()->IsInAssembly();
}

TQuRef<KYxGeometry3> QVxCGPointEditCommand::FindFeature(const SmartPtr<ZOxSelectionSet>& selections) const
{
    return IfRedefinable(QVxCGUtil::GetSelectedWorkpoint(selections));
}

// --- Planes ----------------------------------------------------------------------------------------------------------

IMPLEMENT_DYNAMIC(QVxCGPlaneEditCommand, QVxCGRedefineCommand)

BEGIN_MESSAGE_MAP(QVxCGPlaneEditCommand, QVxCGRedefineCommand)
ON_COMMAND(ID_CG_EDIT_PLANE, OnCommand)
ON_UPDATE_COMMAND_UI(ID_CG_EDIT_PLANE, OnUpdateEdit)
ON_FRAMEWORK_EVENT(ZOX_MENU_EDIT, OnExtendPlaneEditMenu)
END_MESSAGE_MAP()

QVxCGPlaneEditCommand::QVxCGPlaneEditCommand(ZOxSceneDoc* document, const TQuRef<KYxComponent>& component)
    : QVxCGRedefineCommand(document, std::make_unique<QVxCGPlaneTool>(component))
{
    GetTool()->GetOptions().supportPlaneOffset = true;
}

TQuRef<KYxGeometry3> QVxCGPlaneEditCommand::FindFeature(const SmartPtr<ZOxSelectionSet>& selections) const
{
    const TQuRef<KYxPlane> plane = QVxCGUtil::GetSelectedWorkplane(selections);
    // A plane of the 3D printer is turned down even if it could be redefined otherwise. The planar
    // face and angle commands inherit this rule.
    return plane && !KYx3DPrinterPlaneAttribute::Is3DPrintPlane(*plane) ? IfRedefinable(plane) : nullptr;
}

// Handling ZOX_MENU_EDIT with AddNothing hides the handler inherited from the general plane
// command, as the nearest message map is searched first. The angle command below does the same.
IMPLEMENT_DYNAMIC(QVxCGPlanarFacePlaneEditCommand, QVxCGPlaneEditCommand)

BEGIN_MESSAGE_MAP(QVxCGPlanarFacePlaneEditCommand, QVxCGPlaneEditCommand)
ON_COMMAND(ID_CG_EDIT_OFFSET_PLANE, OnCommand)
ON_UPDATE_COMMAND_UI(ID_CG_EDIT_OFFSET_PLANE, OnUpdateEdit)
ON_FRAMEWORK_EVENT(ZOX_MENU_EDIT, AddNothing)
END_MESSAGE_MAP()

QVxCGPlanarFacePlaneEditCommand::QVxCGPlanarFacePlaneEditCommand(ZOxSceneDoc* document,
                                                                 const TQuRef<KYxComponent>& component)
    : QVxCGPlaneEditCommand(document, component)
{
    InitTool(MSG_CG_PICK_PLANAR_FACE, false, false, true);
    // Added once in the constructor, so it stays for the life of the command; OnTerminate removes
    // no builder of this class.
    AddOverrideRequestBuilder(RUNTIME_CLASS(PlanarFacePlaneReqBuilder));
}

IMPLEMENT_DYNAMIC(QVxCGLinePlanePlaneEditCommand, QVxCGPlaneEditCommand)

BEGIN_MESSAGE_MAP(QVxCGLinePlanePlaneEditCommand, QVxCGPlaneEditCommand)
ON_COMMAND(ID_CG_EDIT_ANGLE_PLANE, OnCommand)
ON_UPDATE_COMMAND_UI(ID_CG_EDIT_ANGLE_PLANE, OnUpdateEdit)
ON_FRAMEWORK_EVENT(ZOX_MENU_EDIT, AddNothing)
END_MESSAGE_MAP()

QVxCGLinePlanePlaneEditCommand::QVxCGLinePlanePlaneEditCommand(ZOxSceneDoc* document,
                                                               const TQuRef<KYxComponent>& component)
    : QVxCGPlaneEditCommand(document, component)
{
    InitTool(MSG_CG_PICK_LINE_AND_PLANE, false, true, true);
    // Has to be switched off here because the constructor of the base class has just switched it
    // on.
    GetTool()->GetOptions().supportPlaneOffset = false;
    AddOverrideRequestBuilder(RUNTIME_CLASS(LinePlanePlaneReqBuilder));
}

// --- The distance or angle of a plane --------------------------------------------------------------------------------

IMPLEMENT_DYNAMIC(QVxCGPlaneDMUIEditCommand, QVxCGPlaneEditCommand)

BEGIN_MESSAGE_MAP(QVxCGPlaneDMUIEditCommand, QVxCGPlaneEditCommand)
ON_COMMAND(ID_CG_EDIT_PLANE_VALUE, OnCommand)
ON_UPDATE_COMMAND_UI(ID_CG_EDIT_PLANE_VALUE, OnUpdatePlaneDMUIEdit)
ON_FRAMEWORK_EVENT(ZOX_MENU_EDIT, OnExtendPlaneDMUIEditMenu)
ON_FRAMEWORK_EVENT(QVxSelectionGlyphContext::kRequest, OnExtendPlaneDMUIEditGlyph)
END_MESSAGE_MAP()

TQuRef<KYxGeometry3> QVxCGPlaneDMUIEditCommand::FindFeature(const SmartPtr<ZOxSelectionSet>& selections) const
{
    // Replaces the rule for redefining: what counts is a parameter that can be changed, as a plane
    // without one has no distance or angle to edit.
    const TQuRef<KYxPlane> plane = QVxCGUtil::GetSelectedWorkplane(selections);
    if (!plane || !plane->GetParameter() || plane->HasState(KYxGeometry3::OfOrigin | KYxGeometry3::FixedValue) ||
        KYxDerivedPartUtil::IsGeometryDerived(*plane) || KYxClientFeature::IsNonEditableElement(*plane))
        return nullptr;
    const ZOxSceneDoc* document = KAxDocUtil::DocumentOf(plane);
    const auto* util = TQu::StaticInterfaceSet().Find<QOxAssemblyUIUtil>(JAxGuidForQOxAssemblyUIUtil);
    // The plane must belong to the document being edited, or the assembly utility must allow an
    // edit from outside. That utility may not be registered, hence the check for null; without it
    // the first condition alone decides.
    const bool isEditable = document == KAxDocUtil::GetActiveServerDocument() ||
                            (util && document && util->CanEditOutOfScope(*document, *KAxDocUtil::GetActiveDocument()));
    return isEditable ? plane : nullptr;
}

int QVxCGPlaneDMUIEditCommand::OnExtendPlaneDMUIEditGlyph(QVxSelectionGlyphContext* context)
{
    constexpr int kPriority = 11;
    // FindFeature works on a set, while the glyph is offered for a single selection, so that one
    // is wrapped in a set of its own.
    const auto selected = MakeCounted<ZOxSelectionSet>();
    selected->Add(context->GetSelection());
    if (!IsSketchActive(GetDocument()) && !GetTool()->IsInAssembly() && FindFeature(selected))
        context->AddGlyph(ID_CG_EDIT_PLANE_VALUE, kPriority);
    return 0;
}

void QVxCGPlaneDMUIEditCommand::OnUpdatePlaneDMUIEdit(CCmdUI* ui)
{
    OnUpdateEdit(ui);
    const TQuRef<KYxPlane> plane = QVxCGUtil::GetSelectedWorkplane(GetPreSelectionSet());
    // These two cases disable the command but are not part of FindFeature, which therefore still
    // accepts such a plane when the glyph is offered.
    if (plane && (plane->IsGrounded() || HasLostComponent(*plane)))
        ui->Enable(false);
}

void QVxCGPlaneDMUIEditCommand::OnActivate()
{
    // Comes first because it sets the feature and also the action type Redefine, which is replaced
    // by DMUIEdit below. In the other order the tool would end up redefining.
    QVxCGPlaneEditCommand::OnActivate();
    QVxCGTool& tool = *GetTool();
    const auto plane = TQuRefCast<KYxGeometry3>(tool.GetWorkFeatureToEdit());
    // The base class returns nothing, so a missing feature is the sign that it has refused.
    if (!plane)
        return;
    tool.SetActionType(QVxCGTool::DMUIEdit);

    const SmartPtr<ZOxSelectionSet> selections = GetPreSelectionSet();
    // Fetched before the selection is emptied further down; the smart pointer keeps it for the
    // query and the highlight.
    const SmartPtr<ZOxSelection> selected = FindSelection(plane);
    // The query fills the plane data held by the value entry. What is asked of these data below,
    // such as the face selection, is valid after it has been processed.
    const SmartPtr<ZOxChangeRequest> query =
        QVxCGPlaneDataReadReqFactroy::GetRequest(selected, *tool.GetValueEntry().GetEditWorkPlaneData());
    if (!query || GetActiveDocument()->ProcessQueryRequest(*query).IsError())
        return Refuse();

    // A plane that is unhealthy or has no face to count from can still be edited. The plane itself
    // is then highlighted in place of what it was made from.
    const bool isMissing = !plane->IsHealthy() || !tool.GetValueEntry().GetEditWorkPlaneData()->GetFaceSelection();
    tool.SetReferenceGeomMissing(isMissing);
    if (isMissing) {
        m_partBefore.reset(); // there is nothing to be seen of what it was made from
        tool.AddWorkPlaneSelectionForHighlight(selected);
    }
    selections->RemoveAll();
    GetActiveDocument()->GetDrawSelectionSet()->RemoveAll();
    UpdateViews(ZOX_UPDATE_SELECTION);
    // Stands after the last refusal, so that a start that fails locks nothing. OnTerminate is the
    // counterpart.
    ZOxUtil::GetApp()->LockDownCommands(GetDocument());
}

void QVxCGPlaneDMUIEditCommand::OnTerminate(int64_t reason)
{
    QVxCGPlaneEditCommand::OnTerminate(reason);
    // Unlocked last, so that other commands stay locked while the tool is being put back.
    ZOxUtil::GetApp()->UnLockDownCommands(GetDocument());
}

// --- The side of planes ----------------------------------------------------------------------------------------------

IMPLEMENT_DYNAMIC(CGFlipCommand, ZOxDocCmd)

BEGIN_MESSAGE_MAP(CGFlipCommand, ZOxDocCmd)
ON_COMMAND(ID_CG_FLIP, OnCommand)
ON_UPDATE_COMMAND_UI(ID_CG_FLIP, OnUpdateFlip)
ON_FRAMEWORK_EVENT(ZOX_MENU_FIRST, OnExtendFlipMenu)
ON_FRAMEWORK_EVENT(ID_CG_MORE_ENTRIES_FOR_PLANES, OnExtendFlipMenu)
END_MESSAGE_MAP()

void CGFlipCommand::OnUpdateFlip(CCmdUI* ui)
{
    OnUpdateCommand(ui);
    if (!CanFlipWorkPlanes(*GetPreSelectionSet()))
        ui->Enable(false);
}

void CGFlipCommand::OnActivate()
{
    const SmartPtr<ZOxSelectionSet> selections = GetPreSelectionSet();
    // The request is made from the contents of the selection, so these are removed after it has
    // been processed.
    GetDocument()->ProcessChangeRequest(*MakeCounted<QVxCGFlipRequest>(selections->GetSelections()));
    selections->RemoveAll();
}

// One unsuitable item refuses the whole selection: with two plain planes and an edge, the cast
// gives null for the edge and the answer is false. The check for an empty selection is needed
// because all_of is true for an empty range.
bool CGFlipCommand::CanFlipWorkPlanes(const ZOxSelectionSet& selections)
{
    using enum KYxGeometry3::EModelState;
    const auto canFlip = [](const SmartPtr<ZOxSelection>& selection) {
        const auto picked = DynamicCast<QVxWorkplaneSelection>(selection);
        const TQuRef<KYxPlane> plane = picked ? picked->GetWorkplane() : nullptr;
        // The plane has to belong to a part, and the listed states rule it out.
        return plane && plane->GetPart() &&
               !plane->HasState(Base | Derived | FixedDefinition | Grounded | Adaptive | OfPrinter | OfClient);
    };
    return !selections.IsEmpty() && std::ranges::all_of(selections.GetSelections(), canFlip);
}

// Serves two menu events, and tests the selection of the menu, while OnUpdateFlip tests the one
// the command would start with.
int CGFlipCommand::OnExtendFlipMenu(ZOxCtxMenuExtender* extender)
{
    if (CanFlipWorkPlanes(*extender->GetSelectionSet()))
        extender->GetMenuContext()->InsertMenuW(0, MF_BYPOSITION, ID_CG_FLIP, JAxUtil::LoadJAxMessage(ID_CG_FLIP));
    return 0;
}
