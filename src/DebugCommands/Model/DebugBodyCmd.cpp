/*
 * Runs the debug operations on picked bodies, faces, edges and vertices. The state keeps two sets:
 * m_picks with what the chosen operation admits, and m_otherPicks with what it doesn't. Each
 * change of the operation rebuilds the filter and divides both sets anew. Once the dialog is
 * confirmed, OnAnswered packs the picks and the user's entries into a QVxBodyRun and hands it to
 * RunBodyOperation.
 */
#include "DebugCommands/Model/DebugBodyCmd.h"

#include "DebugCommands/Group/DebugCmdGroup.h"
#include "DebugCommands/Model/BodyOperation.h"
#include "DebugCommands/Model/DebugBodyDlg.h"
#include "DebugCommands/Model/Resources.h"
#include "KU/SelectionSetMgr.h"
#include "Scene/Part/Collector/GeometryFilter.h"
#include "Scene/Part/EdgeFilter.h"
#include "Scene/Part/EditTargetFilter.h"
#include "Scene/Part/FaceFilter.h"
#include "Scene/Part/VertexFilter.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/EditContext.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Frame/View.h"

namespace {
const QVxDebugTool<QVxDebugBodyCmd> s_bodyOperations(15);

constexpr wchar_t kDebugBodySet[] = L"DebugBodySelectionSet";

// Every kind, of solids and surfaces.
constexpr uint32_t kEveryFace = 0x1BF, kEveryEdge = 0x57, kEveryVertex = 0xA;

void AdmitFor(ZOxSelectionFilter& filter, const std::wstring& operation)
{
    // A name without a special kind counts as one for bodies, which are picked by their edges and
    // faces. The empty name counts so too, and isForAll adds the vertices.
    const bool isForFaces = operation == L"_Face" || operation == L"_Surface", isForEdges = operation == L"_Edge",
               isForVertices = operation == L"_Vertex", isForBodies = !isForFaces && !isForEdges && !isForVertices,
               isForAll = operation.empty(); // the user hasn't chosen one yet
    filter.Clear();
    if (isForEdges || isForBodies) {
        filter.Add(MakeCounted<QIxEdgeFilter>(kEveryEdge));
        filter.Add(MakeCounted<QIxViewTypeEdgeFilter>(kEveryEdge));
        filter.Add(MakeCounted<YOxEdgeFilter>());
    }
    if (isForFaces || isForBodies) {
        filter.Add(MakeCounted<QIxFaceFilter>(kEveryFace));
        filter.Add(MakeCounted<QIxViewTypeFaceFilter>(kEveryFace));
        filter.Add(MakeCounted<YOxFaceFilter>());
    }
    if (isForVertices || isForAll) {
        filter.Add(MakeCounted<QIxVertexFilter>(kEveryVertex));
        filter.Add(MakeCounted<QIxViewTypeVertexFilter>(kEveryVertex));
    }
}
} // namespace

BEGIN_MESSAGE_MAP(QVxDebugBodyCmd, ZOxDocStateCmd)
ON_COMMAND(ID_DEBUG_BODY, OnCommand)
ON_UPDATE_COMMAND_UI(ID_DEBUG_BODY, OnUpdateCommand)
END_MESSAGE_MAP()

void QVxDebugBodyCmd::ClearTempDisplayLists()
{
    m_display.Clear();
    UpdateViews(ZOX_UPDATE_SCENE);
}

QVxDebugBodySelState::QVxDebugBodySelState(QVxDebugBodyState& owner)
    : QVxSelectorState(nullptr, owner.GetSelectionFilter(), AutoCtrl), m_owner(owner)
{
}

YUxTargetStatus QVxDebugBodySelState::OnKeyDown(YUxEvent* event)
{
    m_owner.OnKeyInView(event->wParam);
    return {};
}

void QVxDebugBodyState::Admit(const std::wstring& operation)
{
    AdmitFor(m_filter, operation);
    // AdmitFor has cleared the filter, so this restriction must be added again each time, and
    // after it.
    m_filter.Add(MakeCounted<QVxDisallowOtherInstancesOfEditTargetFilter>(nullptr, GetEditContext()->GetScenePath()));
}

bool QVxDebugBodyState::OnOpen()
{
    Admit({});
    m_picks = GetSelectionSetMgr()->Add(kDebugBodySet);
    // A copy, so that taking picks out of it leaves the document's preselection alone.
    m_otherPicks = MakeCounted<ZOxSelectionSet>(*GetDocument()->GetPreSelectionSet());
    m_picks->Populate(m_otherPicks, m_filter);
    m_otherPicks->Subtract(m_picks);
    m_selector.SetSelectionSet(m_picks);
    SetDialog(std::make_unique<QVxDebugBodyDlg>(*this));
    return true;
}

void QVxDebugBodyState::OnOperationChanged(const std::wstring& operation)
{
    Admit(operation);
    // Everything is put together first, so picks that were set aside can return. With a face and
    // an edge picked, "_Edge" sets the face aside; "_Face" then brings it back and sets the edge
    // aside.
    m_otherPicks->Union(m_picks);
    const auto wanted = MakeCounted<ZOxSelectionSet>();
    wanted->Populate(m_otherPicks, m_filter);
    m_otherPicks->Subtract(wanted);
    m_picks->SetSelections(wanted);
    UpdateViews(ZOX_UPDATE_SELECTION);
}

void QVxDebugBodyState::OnAnswered(bool isConfirmed)
{
    if (!isConfirmed)
        return;
    const auto& dialog = static_cast<const QVxDebugBodyDlg&>(*GetDialog());
    // The run only refers to this list, which must therefore live until the operation has ended.
    const ZOxSelectionSet::List picks = m_picks->GetSelections();
    // Maybe one that is edited in its assembly.
    ZOxSceneDoc& document = *KAxDocUtil::GetServerDocument(GetActiveDocument());
    QVxBodyRun run{document, picks, dialog.GetOutputFile(), dialog.GetFaceText(), m_display};
    // Without a window for the report, the operation still runs.
    RunBodyOperation(run, dialog.GetOperation(), dialog.ShowsReport() ? &m_report : nullptr);
    // The operation may have drawn in m_display, which the views show only after an update.
    UpdateViews(ZOX_UPDATE_SCENE);
}

void QVxDebugBodyState::OnTerminate(int64_t reason)
{
    QVxDialogState::OnTerminate(reason);
    // The sets are null if OnOpen hasn't run or they were already released, and then there is
    // nothing to remove.
    if (!m_picks)
        return;
    GetSelectionSetMgr()->Remove(kDebugBodySet, m_picks);
    m_picks = m_otherPicks = nullptr;
}
