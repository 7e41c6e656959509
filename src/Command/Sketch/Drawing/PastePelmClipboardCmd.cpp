/*
 * Takes a drawing offered on the clipboard, lets the user place it and imports it into the sketch.
 * OnAcceptData stores the offer in m_offered and starts the command; the execution context then
 * gets its own copy, which is what the parts of one run share. The view target writes the extents
 * into it, the placing state adds the picked point, and OnChildFinished turns both into the offset
 * for the translator. The point has to be copied before the target is destroyed.
 */
#include "Command/Sketch/Drawing/PastePelmClipboardCmd.h"

#include "Command/Sketch/Drawing/PastePelmSettings.h"
#include "Command/Sketch/Drawing/Resources.h"
#include "KU/Document.h"
#include "Main/GlobalConstants.h"
#include "QvSrv/Document/ClipboardUtil.h"
#include "Windows/System/Path.h"
#include "ZOSrv/AppletManager.h"
#include "ZOSrv/CommandCtx.h"
#include "ZOSrv/InPlaceEditor.h"
#include "ZOSrv/Linked/DataObject.h"
#include "ZOSrv/PrivateEventQueueMgr.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/Util.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/Frame/View.h"
#include "ZOUI/Resources.h"
#include "ZOUI/Util.h"

#include <filesystem>

BEGIN_MESSAGE_MAP(QVxPastePelmViewState, ZOxTargetState)
ON_COMMAND(ID_DONE, OnDoneCommand)
END_MESSAGE_MAP()

BEGIN_MESSAGE_MAP(QVxPastePelmClipboardCmd, ZOxDocStateCmd)
ON_COMMAND(ID_PASTE_PELM, OnCommand)
ON_FRAMEWORK_EVENT(ID_ACCEPT_DATA, OnAcceptData)
END_MESSAGE_MAP()

QVxPastePelmSettings& QVxPastePelmSettings::Get()
{
    // Made at the first call and shared from then on, so what the options dialog stores is what
    // the rectangle and the import read.
    static QVxPastePelmSettings settings;
    return settings;
}

// --- Placing the drawing ---------------------------------------------------------------------------------------------

YUxEventTarget* QVxPastePelmViewState::OnActivate()
{
    if (m_isDone)
        return nullptr;
    if (!m_target)
        m_target = std::make_unique<QVxPastePelmClipboardViewTarget>();
    SetStatusText(MSG_PLACE_DRAWING);
    m_target->SetStatusText(MSG_PLACE_DRAWING); // again after the view was turned
    return m_target.get();
}

void QVxPastePelmViewState::OnDone()
{
    if (auto* context = dynamic_cast<QVxPastePelmClipboardExeCtx*>(GetExecutionContext()); context && m_target)
        context->GetData().pickedPoint = m_target->GetPickedPoint();
}

// From the context menu. Without a click the drawing comes to the sketch's origin.
void QVxPastePelmViewState::OnDoneCommand()
{
    OnDone();
    m_isDone = true;
    GetResolver()->ReActivate(this, yux::kDone); // finds nothing more to do
}

void QVxPastePelmViewState::OnTerminate(int64_t)
{
    // The state is a member of the command and outlives the run. If m_isDone stayed set, the next
    // paste would get no target and could not be placed.
    m_target.reset();
    m_isDone = false;
}

// --- Reading it ------------------------------------------------------------------------------------------------------

namespace {
// Null when the module for such drawings is missing.
QOxDlKdrTranslator* FindTranslator()
{
    const auto find = [] { return TQu::StaticInterfaceSet().Find<QOxDlKdrTranslator>(JAxGuidForQOxDlKdrTranslator); };
    if (QOxDlKdrTranslator* translator = find())
        return translator;
    ZOxAppletManager::GetAppletManager()->GetTranslatorExtensionFromFileExt(L".kdr"); // may bring it along
    return find();
}
} // namespace

void QVxPastePelmClipboardCmdState::OnChildFinished(ZOxState* child, int64_t reason)
{
    auto* context = dynamic_cast<QVxPastePelmClipboardExeCtx*>(GetExecutionContext());
    if (child != &m_placing || (reason != yux::kDone && reason != yux::kNext) || !context)
        return;
    QOxDlKdrTranslator* translator = FindTranslator();
    if (!translator)
        return;
    const QVxPastePelmClipboardData& data = context->GetData();
    QVxPastePelmSettings& settings = QVxPastePelmSettings::Get();
    // The picked point is in centimetres, the file in its own units, so the point is divided,
    // while the distance from the base point to the lower corner is added as it is. With 0.1 cm to
    // the unit, a pick at x = 5, a minimum of 20 and a base point of 15 give 5 / 0.1 + (20 - 15) =
    // 55.
    const double scale = GetCentimetresPerUnit(settings.GetUnits());
    const PkGeVector3d fromBasePoint = data.extents.minimum - data.basePoint;
    translator
        ->Import(data.temporaryFile, {.units = settings.GetUnits(),
                                      .offset = {data.pickedPoint.x / scale + fromBasePoint.x,
                                                 data.pickedPoint.y / scale + fromBasePoint.y, 0},
                                      .joinsEnds = settings.GetEnds().join,
                                      .constrains = settings.GetEnds().constrain,
                                      .keepsConstraints = settings.keepsConstraints,
                                      .isBlock = settings.isBlock})
        .PostResult();
}

// --- The command -----------------------------------------------------------------------------------------------------

YUxExecutionContext* QVxPastePelmClipboardCmd::GetExecutionContext()
{
    // m_offered is copied, so a later look at the clipboard doesn't change the run that is under
    // way.
    if (!m_executionContext)
        m_executionContext = std::make_unique<QVxPastePelmClipboardExeCtx>(this, GetDocument(), m_offered);
    return m_executionContext.get();
}

void QVxPastePelmClipboardCmd::OnTerminate(int64_t)
{
    m_executionContext.reset();
    UpdateViews(ZOX_UPDATE_TRANSIENTS);
}

QVxPastePelmClipboardData* QVxPastePelmClipboardCmd::GetPastePelmData()
{
    return &static_cast<QVxPastePelmClipboardExeCtx*>(GetExecutionContext())->GetData();
}

int QVxPastePelmClipboardCmd::OnAcceptData(void* object)
{
    auto* data = static_cast<ZOxDataObject*>(object);
    // Reading also refreshes m_offered, even when the framework merely asks. The result is 0 on
    // every path; the answer goes through SetAccepted.
    if (!data || data->GetOperation() != ZOxDataObject::Paste || !GetPelmoraDataFromClipboard(*data))
        return 0;
    const bool isDrawing = GetDocument()->GetDocumentType() == QOxDocument::DrawingDocument;
    // Chooses which pair of end options GetEnds returns, so it is set before the command or its
    // dialog can ask.
    QVxPastePelmSettings::Get().isIntoDrawing = isDrawing;
    if (!data->GetAccept()) {
        data->SetAccepted(true);
        return 0;
    }
    if (GetDocument()->GetInPlaceEditor()->IsConnected()) // the component that is edited there takes it
        return 0;
    const QVxCommandCtx* context = GetDocument()->FindActiveContext(ZOxSceneDoc::ECommandContext::Sketch);
    if (context && context->GetSketch()) {
        GetDocument()->UI()->OnCmdMsg(ID_PASTE_PELM, CN_COMMAND, nullptr, nullptr);
        return 0;
    }
    // The other program writes this file when it hands a drawing over to this one.
    const bool isForeign = m_offered.temporaryFile.find(L"zrkclpdata.kdr") == std::wstring::npos;
    // No sketch is open, so another command is invoked and the paste has to wait in the queue. It
    // is posted first so that it is there when that command runs.
    KAxUtil::GetPrivateEventQueueMgr()->PostPrivateEvent({kCommandNameEvent, ID_PASTE_PELM});
    ZOxUtil::InvokeCommand(isDrawing && isForeign ? ID_PASTE_FOREIGN_PELM_IN_DRAWING : ID_PASTE_PELM_IN_DOCUMENT,
                           nullptr, true);
    return 0;
}

bool QVxPastePelmClipboardCmd::GetPelmoraDataFromClipboard(const ZOxDataObject& data)
{
    const std::optional<QVxPelmoraData> record = QVxClipboardUtil::GetPelmoraData(data.GetDataObject());
    std::error_code error;
    // With the error code, a path that can't be read counts as no file instead of throwing. On
    // failure the earlier offer stays in m_offered.
    if (!record || !std::filesystem::is_regular_file(ToPath(record->temporaryFile), error))
        return false;
    // Extents and picked point are empty until the view target and the placing state fill them in.
    m_offered = {.temporaryFile = record->temporaryFile,
                 .sourceDrawing = record->sourceDrawing,
                 .basePoint = record->basePoint,
                 .extents = {},
                 .pickedPoint = {}};
    return true;
}
