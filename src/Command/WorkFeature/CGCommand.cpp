/*
 * Runs one tool and turns what it leaves into a document change. The command owns a state and the
 * state owns the tool, which is the state's child. Questions about picks go to the selector of the
 * innermost sub tool, so inputs made on the way use the same command. When the tool reports its
 * end, the state cleans it up, chooses whether it starts again, executes the request, drops it and
 * refreshes the views, in that order. The update handlers decide when such a command is offered.
 */
#include "Command/WorkFeature/CGCommand.h"

#include "Command/WorkFeature/CGToolSelector.h"
#include "MFC/CmdUI.h"
#include "QiKy/FlatPatternUtil.h"
#include "QvSrv/Dimension/EditFeatureDimensionReq.h"
#include "QvSrv/WorkFeature/CGPlaneData.h"
#include "QvVoObjects/Mesh/PointCloudNode.h"
#include "QvVoObjects/Part/PartNode.h"
#include "Util/ModelingChange.h"
#include "Util/UIUtil.h"
#include "VOData/DataUtil.h"
#include "ZOSrv/CommandCtx.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/Util.h"
#include "ZOUI/Frame/View.h"
#include "ky/Browser/BrowserUtil.h"
#include "ky/Part/ClientFeature.h"
#include "ky/Part/DerivedPartUtil.h"

IMPLEMENT_DYNAMIC(QVxCGCommand, ZOxDocStateCmd)

BEGIN_MESSAGE_MAP(QVxCGCommand, ZOxDocStateCmd)
END_MESSAGE_MAP()

QVxCGCommand::QVxCGCommand(ZOxSceneDoc* document, std::unique_ptr<QVxCGTool> tool)
    : QVxCGCommand(document, std::make_unique<QVxCGCommandState>(std::move(tool)))
{
}

// The resolver is built from the state's pointer, so m_commandState must stay declared before
// m_resolver: members are initialized in the order of their declaration, not of this list.
QVxCGCommand::QVxCGCommand(ZOxSceneDoc* document, std::unique_ptr<QVxCGCommandState> state)
    : ZOxDocStateCmd(document, true), m_commandState(std::move(state)), m_resolver(m_commandState.get())
{
}

// Defined where the state's class is complete, since the unique_ptr has to delete it.
QVxCGCommand::~QVxCGCommand() = default;

QVxCGTool* QVxCGCommand::GetTool() const
{
    return m_commandState->GetTool();
}

void QVxCGCommand::InitTool(uint32_t prompt, bool okToAddPoint, bool okToAddAxis, bool okToAddPlane)
{
    // A reference into the tool, so the values take effect in the tool that the command already
    // has.
    QVxCGToolOptions& options = GetTool()->GetOptions();
    options.statusTextId = prompt;
    options.okToAddPointCmd = okToAddPoint;
    options.okToAddAxisCmd = okToAddAxis;
    options.okToAddPlaneCmd = okToAddPlane;
}

ZOxState* QVxCGCommand::GetCurrentCommandState()
{
    // With a tool that has a sub tool, which has one of its own, the third tool's selector is
    // returned. Without a sub tool it is the outer tool's.
    const QVxCGTool* tool = GetTool();
    while (tool->GetSubTool())
        tool = tool->GetSubTool();
    return tool->GetSelector();
}

SmartPtr<ZOxSelectionSet> QVxCGCommand::GetSelectionSet()
{
    // The cast relies on GetCurrentCommandState returning a tool's selector. An override that
    // returns another state would break this method and the two below.
    return static_cast<QVxCGToolSelector*>(GetCurrentCommandState())->GetSelectionSet();
}

ZOxSelectionFilter* QVxCGCommand::GetSelectionFilter()
{
    auto* selector = static_cast<QVxCGToolSelector*>(GetCurrentCommandState());
    // The flag is read from the tool of the current selector, not from the outer tool. A sub tool
    // can therefore pick although the tool that called it has its selector disabled.
    return selector->GetTool()->SelectorDisabled() ? selector->GetNoFilter() : selector->GetFilter();
}

void QVxCGCommand::OnRefused(const SmartPtr<ZOxSelection>& clicked)
{
    static_cast<QVxCGToolSelector*>(GetCurrentCommandState())->TellIfLater(clicked);
}

void QVxCGCommand::OnActivate()
{
    ZOxDocStateCmd::OnActivate();
    // Set again on each activation, so a derived command that edits has to set its own type after
    // calling this method.
    GetTool()->SetActionType(QVxCGTool::Create);
}

void QVxCGCommand::OnUpdateCGCommand(CCmdUI* ui)
{
    // In a sketch, work features have commands of their own.
    const QVxCommandCtx* sketch = GetDocument()->GetCommandContext(ZOxSceneDoc::ECommandContext::Sketch, true);
    if (sketch->IsActive())
        return ui->Enable(false);
    // The base class decides first and the tests below only disable, so what it has refused stays
    // refused. If the flat pattern interface isn't found, that test is left out.
    OnUpdateCommand(ui);
    const auto* flatPattern = TQu::StaticInterfaceSet().Find<QOxFlatPatternUtil>(JAxGuidForQOxFlatPatternUtil);
    if (!IsModelingChangeAllowed() || !CanMakeWorkFeatures(*GetDocument()) ||
        (flatPattern && flatPattern->IsEditingFlatPattern(GetDocument())))
        ui->Enable(false);
}

void QVxCGCommand::OnUpdatePointCloud(CCmdUI* ui)
{
    using Context = ZOxSceneDoc::ECommandContext;
    for (const Context kind : {Context::Sketch, Context::Sketch3d, Context::RepairEnvironment})
        if (GetDocument()->FindActiveContext(kind))
            return ui->Enable(false);
    // Runs before the search for clouds, which can then only disable the command further.
    OnUpdateCGCommand(ui);
    const bool isInAssembly = GetTool()->IsInAssembly();
    const auto canBePicked = [&](const TQuRef<QVxPointCloudBaseNode>& node) {
        const TQuRef<KYxPointCloudHolder>& cloud = node->GetHolder();
        // In an assembly the place in the browser doesn't matter; in a part the cloud must also
        // lie above the stop node.
        return cloud && cloud->IsVisible() && (isInAssembly || KYxBrowserUtil::IsAnyNodeAboveStopNode(cloud));
    };
    // One cloud that can be picked is enough. With no nodes at all none_of is true, which disables
    // the command.
    if (std::ranges::none_of(QVxPointCloudUtil::GetPointCloudNodes(*GetDocument()->GetSceneRoot(), true), canBePicked))
        ui->Enable(false);
}

bool QVxCGCommand::IsModelingChangeAllowed() const
{
    // Without the leading colons the name would find this member, which takes no argument.
    return ::IsModelingChangeAllowed(*GetDocument());
}

// All conditions must hold. Null gives false before anything is dereferenced, and geometry of a
// document other than the active server document is refused.
bool QVxCGCommand::IsGeometry3Redefinable(const KYxGeometry3* geometry) const
{
    // While a 3D sketch is edited, the rest of the part can't be changed.
    return geometry && !geometry->IsBaseOrUCSGeometry() && !geometry->IsDwgGeometry() &&
           !KYxDerivedPartUtil::IsGeometryDerived(*geometry) && !geometry->HasState(KYxGeometry3::FixedDefinition) &&
           !KYxClientFeature::IsNonEditableElement(*geometry) &&
           KAxDocUtil::DocumentOf(geometry) == KAxDocUtil::GetActiveServerDocument() &&
           !GetDocument()->GetCommandContext(ZOxSceneDoc::ECommandContext::Sketch3d, true)->IsActive();
}

// --- The state -------------------------------------------------------------------------------------------------------

IMPLEMENT_DYNAMIC(QVxCGCommandState, ZOxComplexState)

BEGIN_MESSAGE_MAP(QVxCGCommandState, ZOxComplexState)
END_MESSAGE_MAP()

void QVxCGCommandState::SetTool(std::unique_ptr<QVxCGTool> tool)
{
    // The other methods use m_tool unchecked, so null must not replace it. The earlier tool is
    // deleted here; after activation the caller must follow with SetNextState, as m_nextState may
    // point to the old one.
    if (tool)
        m_tool = std::move(tool);
}

YUxEventTarget* QVxCGCommandState::OnActivate()
{
    // OnNextState just hands out this pointer, so this makes the tool the first child to run.
    m_nextState = m_tool.get();
    m_tool->SetComponentNode(VOxDataUtil::GetSceneTagMap().GetScene<QVxComponentNode>(m_tool->GetComponent()));
    QVxUIUtil::GiveVKLFlatPatternWarning(GetDocument());
    return nullptr;
}

void QVxCGCommandState::OnTerminate(int64_t)
{
    ReleaseToolRequest();
}

void QVxCGCommandState::OnChildFinished(ZOxState*, int64_t reason)
{
    if (reason == yux::kDone) {
        // Clears picks, preview and sub tools before the document changes. The tool's request
        // package is not touched by this and is still there for ProcessToolRequest.
        m_tool->CleanUp();
        // A tool that edits or was cancelled is not repeated, whatever the preference says. For a
        // creating tool either its own wish to continue or the preference is enough.
        const bool isRepeated =
            m_tool->IsCreatingTool() && !m_tool->GetCancelFlag() &&
            (m_tool->GetContinues() || KAxUtil::GetPreferences()->GetPartPreferences()->GetRepeatCommand());
        m_nextState = isRepeated ? m_tool.get() : nullptr;
        ProcessToolRequest();
    } else if (reason == yux::kCancel)
        m_nextState = nullptr;
    else
        return;
    // Must follow the processing. A package left in a repeated tool would make
    // QVxCGTool::OnChildFinished end it at its first finished pick.
    ReleaseToolRequest();
    UpdateViews(ZOX_UPDATE_SCENE);
    UpdateRefingDocViews();
}

void QVxCGCommandState::ReleaseToolRequest()
{
    m_tool->GetSelector()->SetCurrentBuilder(nullptr);
    m_tool->GetSelector()->SetBuilderComplete(false);
    m_tool->SetReqPackage(nullptr);
}

// The document tells the user when the change fails, and takes back all of it.
void QVxCGCommandState::ProcessToolRequest()
{
    if (m_tool->IsDMUIEditingTool())
        return ProcessEditDimensionRequest();
    // A tool may end without a request; then the document isn't changed.
    const SmartPtr<QVxCGRequest> request = m_tool->GetRequest();
    if (!request)
        return;
    GetDocument()->ProcessChangeRequest(*MakeCounted<QVxCGRequestWrapperReq>(request, m_tool->GetComponent()));
}

// A plane whose value was edited where it is: nothing else of it changes.
void QVxCGCommandState::ProcessEditDimensionRequest()
{
    const TQuRef<KYxReal> parameter = m_tool->GetValueEntry().GetEditWorkPlaneData()->GetParameter();
    // An empty value, such as OnDialogCancel leaves, means there is nothing to change.
    if (m_tool->GetValueEntry().GetCommitValue().empty() || !parameter)
        return;
    // A tolerance request without values is replaced by null, so that the dimension request
    // carries the new value alone.
    SmartPtr<RVECModifyToleranceReq> tolerance = m_tool->GetValueEntry().GetToleranceRequest(false);
    if (tolerance && !tolerance->HasToleranceValues())
        tolerance = nullptr;
    const auto dimension =
        MakeCounted<QVxEditFeatureDimensionReq>(parameter, m_tool->GetValueEntry().GetCommitValue(), tolerance);
    if (const auto format = m_tool->GetValueEntry().GetDimFormatOverrideReq(false);
        format && format->GetRequestModified())
        dimension->SetDimFormatOverrideRequest(format);

    // The new value and the update of the plane's component go into one composite, so the document
    // gets a single request. A plane that isn't healthy gets the new value without the partial
    // update.
    const auto request = MakeCounted<QVxEditDimensionCompositeReq>();
    request->AddRequest(dimension);
    if (const auto plane = TQuRefCast<KYxGeometry3>(m_tool->GetWorkFeatureToEdit()); plane && plane->IsHealthy())
        request->AddRequest(MakeCounted<QVxPartialUpdateRequest>(KYxComponent::Of(*plane)));
    KAxDocUtil::DocumentOf(parameter)->ProcessChangeRequest(*request); // the plane may be that of a component
}
