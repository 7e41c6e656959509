/*
 * Activates, copies, edits, shows and hides the analyses stored in a document, and offers these
 * commands in the browser's context menu. The update handlers decide from the selection and the
 * state of the document whether a command is enabled; the activation then takes the first selected
 * analysis and sends a request to the document. Copying and editing choose the request class by
 * the kind of the analysis style. Editing first reads the stored values into a data object and
 * leaves the dialog to the base command. Showing works without a selection and creates a zebra
 * analysis if the document has none.
 */
#include "Command/Analysis/StoredAnalysisCmds.h"

#include "Command/Analysis/AnalysisCmdGroup.h"
#include "Command/Analysis/Resources.h"
#include "JAx/Message.h"
#include "MFC/CmdUI.h"
#include "QvQeObjects/AnalysisEntry.h"
#include "QvSrv/Analysis/AnalysisCommon.h"
#include "QvSrv/Analysis/AnalysisRequests.h"
#include "Scene/Selector/Resources.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Frame/View.h"
#include "ZOUI/MenuContext.h"
#include "ky/Part/Part.h"

namespace {
const QVxATCommandEntry s_visibilityCommand(QVxATCommandEntry::Visibility,
                                            &QVxATCommandEntry::Make<QVxATVisibilityCmd>);
const QVxATCommandEntry s_copyCommand(QVxATCommandEntry::Copy, &QVxATCommandEntry::Make<QVxATCopyCmd>);
const QVxATCommandEntry s_editCommand(QVxATCommandEntry::Edit, &QVxATCommandEntry::Make<QVxATEditCmd>);
const QVxATCommandEntry s_activateCommand(QVxATCommandEntry::Activate, &QVxATCommandEntry::Make<QVxATActivateCmd>);

using Context = ZOxSceneDoc::ECommandContext;

// In either of these states the update handlers disable their commands, the menus offer nothing,
// and the visibility command makes no new analysis.
bool IsStoringNothing(const ZOxSceneDoc* document)
{
    return QVxATCommon::IsInCE(document) || QVxATCommon::IsInCRE(document);
}

// Asked by the update handlers, which disable their commands while one of the two repair contexts
// is active.
bool IsRepairing(ZOxSceneDoc* document)
{
    return document->FindActiveContext(Context::RepairEnvironment) ||
           document->FindActiveContext(Context::SurfaceRepair);
}

// Gives a result only if exactly one thing is selected and it has the wanted type. Two selected
// analyses give null, just as a missing set does, so callers need a single test.
template <class Selection> SmartPtr<Selection> GetOnly(const SmartPtr<ZOxSelectionSet>& selections)
{
    return selections && selections->GetCount() == 1 ? DynamicCast<Selection>(selections->GetFirst()) : nullptr;
}

// Unlike GetOnly, this accepts a larger selection and looks at its first element. A result that is
// not null has a setup, so the callers use GetSetup() without a further test.
SmartPtr<QVxATSelection> GetFirstAnalysis(const ZOxDocCmd& command)
{
    const SmartPtr<ZOxSelectionSet> selections = command.GetPreSelectionSet();
    const auto analysis = selections ? DynamicCast<QVxATSelection>(selections->GetFirst()) : nullptr;
    return analysis && analysis->GetSetup() ? analysis : nullptr;
}

// While a part is edited in an assembly, both documents have these commands: the part's are for its own analyses.
bool IsIn(const ZOxSceneDoc* document, const SmartPtr<QVxATSelection>& analysis)
{
    // A null analysis gives false, so results of GetOnly can be passed on untested.
    return analysis && analysis->GetSetup() && KAxDocUtil::DocumentOf(analysis->GetSetup()) == document;
}

TQuRef<QExEntry> GetBrowserEntry(const QVxBrowserSelection& selection)
{
    return selection.GetBrowserPath().Entry();
}

// Shared by the commands for activating, copying and editing. The result is 0 whether or not an
// entry was added.
int OfferForAnalysis(const ZOxSceneDoc* document, ZOxCtxMenuExtender& extender, UINT command, UINT text)
{
    const SmartPtr<QVxATSelection> analysis = GetOnly<QVxATSelection>(extender.GetSelectionSet());
    if (!analysis || IsStoringNothing(document))
        return 0;
    // The setup is taken from the browser entry here, not from the selection; an entry of another
    // type leaves it null and adds nothing.
    const auto entry = TQuRefCast<QVxATEntry>(GetBrowserEntry(*analysis));
    const TQuRef<VOxAnalysisSetup> setup = entry ? entry->GetSetup() : nullptr;
    // The commands of two documents may be asked about the same menu. Only the one whose document
    // owns the setup adds its entry, otherwise it would appear twice.
    if (setup && KAxDocUtil::DocumentOf(setup) == document &&
        (!QVxATCommon::IsInTSpline(document) || QVxATCommon::IsAnalysisTypeAvailableInTSpline(setup)))
        extender.GetMenuContext()->InsertMenuW(0, MF_BYPOSITION, command, JAxUtil::LoadJAxMessage(text));
    return 0;
}

// Each kind has its own request class. None gives null, which the caller has to check. A new kind
// needs a case both here and in ReadAnalysis below.
SmartPtr<ZOxChangeRequest> MakeCopyRequest(VOxAnalysisStyle::EKind kind, const std::wstring& name)
{
    switch (kind) {
    case VOxAnalysisStyle::Zebra:
        return MakeCounted<QVxATZebraCopyRequest>(name);
    case VOxAnalysisStyle::Draft:
        return MakeCounted<QVxATDraftCopyRequest>(name);
    case VOxAnalysisStyle::Gaussian:
        return MakeCounted<QVxATGaussianCopyRequest>(name);
    case VOxAnalysisStyle::Curvature:
        return MakeCounted<QVxATCurvatureCopyRequest>(name);
    case VOxAnalysisStyle::CrossSection:
        return MakeCounted<QVxATCrossSectionCopyRequest>(name);
    case VOxAnalysisStyle::None:
        break;
    }
    return nullptr;
}

// The request fills the data object through a reference, so the object is created first and handed
// out only if the query succeeds. A failed query gives null, and the half-filled object is
// dropped.
template <class Data, class ReadRequest>
std::unique_ptr<QVxATData> ReadAnalysis(ZOxSceneDoc* document, const std::wstring& name)
{
    auto data = std::make_unique<Data>(document);
    const auto request = MakeCounted<ReadRequest>(name, *data);
    return document->ProcessQueryRequest(*request).IsOk() ? std::move(data) : nullptr;
}

// Picks the data and request types that belong to the kind of the style. The analysis is found by
// its name, so the name is read from the setup at the time of the call.
std::unique_ptr<QVxATData> ReadAnalysis(ZOxSceneDoc* document, const VOxAnalysisSetup& setup)
{
    const std::wstring name = setup.GetName();
    switch (setup.GetStyle().kind) {
    case VOxAnalysisStyle::Zebra:
        return ReadAnalysis<QVxATZebraData, QVxATZebraReadDataRequest>(document, name);
    case VOxAnalysisStyle::Draft:
        return ReadAnalysis<QVxATDraftData, QVxATDraftReadDataRequest>(document, name);
    case VOxAnalysisStyle::Gaussian:
        return ReadAnalysis<QVxATGaussianData, QVxATGaussianReadDataRequest>(document, name);
    case VOxAnalysisStyle::Curvature:
        return ReadAnalysis<QVxATCurvatureData, QVxATCurvatureReadDataRequest>(document, name);
    case VOxAnalysisStyle::CrossSection:
        return ReadAnalysis<QVxATCrossSectionData, QVxATCrossSectionReadDataRequest>(document, name);
    case VOxAnalysisStyle::None:
        break;
    }
    return nullptr;
}
} // namespace

// --- Activate --------------------------------------------------------------------------------------------------------

BEGIN_MESSAGE_MAP(QVxATActivateCmd, ZOxDocCmd)
ON_COMMAND(ID_ACTIVATE_ANALYSIS, OnCommand)
ON_UPDATE_COMMAND_UI(ID_ACTIVATE_ANALYSIS, OnUpdateActivate)
ON_FRAMEWORK_EVENT(ZOX_MENU_EDIT, OnExtendContextMenu)
END_MESSAGE_MAP()

void QVxATActivateCmd::OnActivate()
{
    ZOxDocCmd::OnActivate();
    if (const SmartPtr<QVxATSelection> analysis = GetFirstAnalysis(*this)) {
        const auto request = MakeCounted<QVxATActivateRequest>(analysis->GetSetup(), false);
        GetDocument()->ProcessChangeRequest(*request);
        UpdateViews(ZOX_UPDATE_SCENE);
    }
}

void QVxATActivateCmd::OnUpdateActivate(CCmdUI* ui)
{
    ZOxSceneDoc* document = GetDocument();
    const SmartPtr<QVxATSelection> analysis = GetOnly<QVxATSelection>(GetPreSelectionSet());
    const TQuRef<VOxAnalysisSetup> setup = IsIn(document, analysis) ? analysis->GetSetup() : nullptr;
    // The order matters: without a setup the test ends before IsActive is called. An analysis that
    // is already active cannot be activated again, and in a T-spline environment its type must be
    // available there.
    ui->Enable(setup && !IsStoringNothing(document) && !IsRepairing(document) && !setup->IsActive() &&
               (!QVxATCommon::IsInTSpline(document) || QVxATCommon::IsAnalysisTypeAvailableInTSpline(setup)));
}

int QVxATActivateCmd::OnExtendContextMenu(ZOxCtxMenuExtender* extender)
{
    return OfferForAnalysis(GetDocument(), *extender, ID_ACTIVATE_ANALYSIS, MSG_MENU_ACTIVATE_ANALYSIS);
}

// --- Copy ------------------------------------------------------------------------------------------------------------

BEGIN_MESSAGE_MAP(QVxATCopyCmd, ZOxDocCmd)
ON_COMMAND(ID_COPY_ANALYSIS, OnCommand)
ON_UPDATE_COMMAND_UI(ID_COPY_ANALYSIS, OnUpdateCopy)
ON_FRAMEWORK_EVENT(ZOX_MENU_EDIT, OnExtendContextMenu)
END_MESSAGE_MAP()

void QVxATCopyCmd::OnActivate()
{
    ZOxDocCmd::OnActivate();
    const SmartPtr<QVxATSelection> analysis = GetFirstAnalysis(*this);
    if (!analysis)
        return;
    // The entry may have got another name since it was selected.
    const VOxAnalysisSetup& setup = *analysis->GetSetup();
    // The request is null for a style of kind None; then nothing is copied and only the views are
    // updated.
    if (const SmartPtr<ZOxChangeRequest> request = MakeCopyRequest(setup.GetStyle().kind, setup.GetName()))
        GetDocument()->ProcessChangeRequest(*request);
    UpdateViews(ZOX_UPDATE_SCENE);
}

void QVxATCopyCmd::OnUpdateCopy(CCmdUI* ui)
{
    ZOxSceneDoc* document = GetDocument();
    // An active analysis may be copied too, so IsActive is not asked here as it is for activating.
    ui->Enable(IsIn(document, GetOnly<QVxATSelection>(GetPreSelectionSet())) && !IsStoringNothing(document) &&
               !IsRepairing(document));
}

int QVxATCopyCmd::OnExtendContextMenu(ZOxCtxMenuExtender* extender)
{
    return OfferForAnalysis(GetDocument(), *extender, ID_COPY_ANALYSIS, MSG_MENU_COPY_ANALYSIS);
}

// --- Edit ------------------------------------------------------------------------------------------------------------

BEGIN_MESSAGE_MAP(QVxATEditCmd, QVxATBaseCmd)
ON_COMMAND(ID_EDIT_ANALYSIS, OnCommand)
ON_UPDATE_COMMAND_UI(ID_EDIT_ANALYSIS, OnUpdateEdit)
ON_FRAMEWORK_EVENT(ZOX_MENU_EDIT, OnExtendContextMenu)
END_MESSAGE_MAP()

void QVxATEditCmd::OnActivate()
{
    const SmartPtr<QVxATSelection> analysis = GetFirstAnalysis(*this);
    // The data must be set before the base command is activated below, as that works with it. Null
    // is passed if no analysis is selected or if reading it failed.
    SetData(analysis ? ReadAnalysis(GetDocument(), *analysis->GetSetup()) : nullptr);
    QVxATBaseCmd::OnActivate();
}

void QVxATEditCmd::OnUpdateEdit(CCmdUI* ui)
{
    ZOxSceneDoc* document = GetDocument();
    const SmartPtr<QVxATSelection> analysis = GetFirstAnalysis(*this);
    // An empty selection does not disable the command; an analysis of another document does. Since
    // only the first element counts, several may be selected.
    ui->Enable((!analysis || IsIn(document, analysis)) && !IsStoringNothing(document) && !IsRepairing(document));
}

int QVxATEditCmd::OnExtendContextMenu(ZOxCtxMenuExtender* extender)
{
    return OfferForAnalysis(GetDocument(), *extender, ID_EDIT_ANALYSIS, MSG_MENU_EDIT_ANALYSIS);
}

// --- Show and hide ---------------------------------------------------------------------------------------------------

BEGIN_MESSAGE_MAP(QVxATVisibilityCmd, ZOxDocCmd)
ON_COMMAND(ID_SHOW_ANALYSES, OnCommand)
ON_UPDATE_COMMAND_UI(ID_SHOW_ANALYSES, OnUpdateVisibility)
ON_FRAMEWORK_EVENT(ZOX_MENU_EDIT, OnExtendContextMenu)
END_MESSAGE_MAP()

void QVxATVisibilityCmd::OnActivate()
{
    ZOxDocCmd::OnActivate();
    ZOxSceneDoc* document = GetDocument();
    // With at least one analysis in the document, the request needs no target and no data. The
    // other branch is for a document that has none yet.
    if (QVxATCommon::IsATExisting(document)) {
        const auto request = MakeCounted<QVxATVisibilityRequest>();
        document->ProcessChangeRequest(*request);
    } else {
        QVxATZebraData data(document);
        // Leaves before anything is stored or redrawn, if the document may not take an analysis or
        // gives no starting values for one.
        if (IsStoringNothing(document) || !data.InitFromDocument(document))
            return;
        data.SetName(QVxATCommon::CreateName(document, data.GetATType()));
        // The request gets a pointer to the local data, so it has to be processed before this
        // block ends.
        const auto request = MakeCounted<QVxATZebraRequest>(&data);
        document->ProcessChangeRequest(*request);
    }
    UpdateViews(ZOX_UPDATE_SCENE);
}

void QVxATVisibilityCmd::OnUpdateVisibility(CCmdUI* ui)
{
    ZOxSceneDoc* document = GetDocument();
    if (!document || IsStoringNothing(document) || IsRepairing(document))
        return ui->Enable(false);
    // Null if the document's component is not a part; then only an active analysis can enable the
    // command.
    const auto part = TQuRefCast<KYxPart>(KYxComponent::Of(document->GetTQuDb()));
    ui->SetCheck(QVxATCommon::IsATVisible(document));
    // Without an active analysis the command would have to create one, which needs a part with at
    // least one body.
    ui->Enable(QVxATCommon::GetActiveAT(document) || (part && !part->GetSolidModelerBodies().empty()));
}

int QVxATVisibilityCmd::OnExtendContextMenu(ZOxCtxMenuExtender* extender)
{
    ZOxSceneDoc* document = GetDocument();
    const SmartPtr<QVxATFolderSelection> folder = GetOnly<QVxATFolderSelection>(extender->GetSelectionSet());
    const auto entry = folder ? TQuRefCast<QVxATFolderEntry>(GetBrowserEntry(*folder)) : nullptr;
    // Continues only for a single selected folder whose target belongs to this document, so that a
    // part edited in an assembly does not get the entries twice.
    if (!entry || !entry->GetTarget() || KAxDocUtil::DocumentOf(entry->GetTarget()) != document ||
        IsStoringNothing(document))
        return 0;
    ZOxMenuContext& menu = *extender->GetMenuContext();
    menu.InsertMenuW(0, MF_BYPOSITION, ID_SHOW_ANALYSES, JAxUtil::LoadJAxMessage(MSG_MENU_SHOW_ANALYSES));
    menu.AppendMenuResource(IDM_SEPARATOR);
    const bool isTSpline = QVxATCommon::IsInTSpline(document);
    // The flag tells whether an analysis is also offered in a T-spline environment.
    constexpr struct
    {
        UINT command, text;
        bool isForTSplines;
    } kCommands[] = {{ID_ZEBRA_ANALYSIS, MSG_MENU_ZEBRA, true},
                     {ID_DRAFT_ANALYSIS, MSG_MENU_DRAFT, true},
                     {ID_CURVATURE_ANALYSIS, MSG_MENU_CURVATURE, false},
                     {ID_GAUSSIAN_ANALYSIS, MSG_MENU_GAUSSIAN, true},
                     {ID_CROSS_SECTION_ANALYSIS, MSG_MENU_CROSS_SECTION, false}};
    // The position moves on only when an entry is really inserted, so skipped ones leave no gap.
    // Normally the five entries take positions 2 to 6; in a T-spline environment zebra, draft and
    // Gaussian take 2, 3 and 4.
    UINT position = 2;
    for (const auto& [command, text, isForTSplines] : kCommands)
        if (!isTSpline || isForTSplines)
            menu.InsertMenuW(position++, MF_BYPOSITION, command, JAxUtil::LoadJAxMessage(text));
    return 0;
}
