/*
 * Fills the copy source and accepts pasted data for sketches in answer to four framework events,
 * and offers static helpers that place a paste and check its blocks. A copy collects nodes and
 * writes them to the clipboard; a paste is prepared by SketchPaste, whose change request is handed
 * back in the data object. The pre-commit and post-commit handlers are a pair that share
 * m_savedSelection. s_pastes carries the mouse position of the last copy on to the pastes.
 */
#include "Command/Sketch/Clipboard/CopyPasteSketchCmd.h"

#include "Jo/SeenPlane.h"
#include "MFC/App.h"
#include "QvSrv/Triad/XfmSceneUtil.h"
#include "VO/SceneUtil.h"
#include "VO/SceneView.h"
#include "Windows/Input.h"
#include "ZOSrv/CommandCtx.h"
#include "ZOSrv/Linked/DataObject.h"
#include "ZOSrv/Linked/SourceObject.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Prompter.h"
#include "ZOUI/Resources.h"
#include "ky/Sketch/SketchUtil.h"

#include <algorithm>

IMPLEMENT_DYNAMIC(QIxCopyPasteSketchCmd, ZOxDocStateCmd)
BEGIN_MESSAGE_MAP(QIxCopyPasteSketchCmd, ZOxDocStateCmd)
ON_FRAMEWORK_EVENT(ID_POPULATE_DATA, OnPopulateData)
ON_FRAMEWORK_EVENT(ID_ACCEPT_DATA, OnAcceptData)
ON_FRAMEWORK_EVENT(ID_PRE_COMMIT_DATA, OnPreCommitData)
ON_FRAMEWORK_EVENT(ID_POST_COMMIT_DATA, OnPostCommitData)
END_MESSAGE_MAP()

SketchPastes QIxCopyPasteSketchCmd::s_pastes;

QIxCopyPasteSketchCmd::QIxCopyPasteSketchCmd(ZOxSceneDoc* document) : ZOxDocStateCmd(document, false) {}

int QIxCopyPasteSketchCmd::OnPopulateData(void* object)
{
    ZOxSourceObject& source = *static_cast<ZOxSourceObject*>(object);
    const uint32_t operation = source.GetOperation();
    if (!(operation & (ZOxSourceObject::Copy | ZOxSourceObject::CopyWithoutClipboard)))
        return 0;
    const CopiedNodes copied = CollectCopyNodes(source.GetSelectionSet()->GetSelections(), GetDocument());
    if (copied.nodes.empty())
        return 0;
    source.SetIsPopulated(true);
    // Only a plain Copy writes the clipboard and starts the record of pastes afresh; whether the
    // source counts as populated then depends on the write. CopyWithoutClipboard leaves it
    // populated.
    if (operation == ZOxSourceObject::Copy) {
        s_pastes = {};
        GetCursorPos(&s_pastes.mouse);
        source.SetIsPopulated(WriteClipboardBlock(source, copied));
    }
    return 1;
}

int QIxCopyPasteSketchCmd::OnAcceptData(void* object)
{
    ZOxDataObject& data = *static_cast<ZOxDataObject*>(object);
    if (data.GetOperation() != ZOxDataObject::Paste && data.GetOperation() != ZOxDataObject::PasteInDocument)
        return data.GetAccepted();
    const CWaitCursor wait;
    SketchPaste paste(*GetDocument(), data, s_pastes);
    if (!paste.Prepare()) {
        data.SetAccepted(false);
        return 0;
    }
    if (paste.GetRequest()) // what others want to paste stays theirs
        data.SetChangeRequestInfo({paste.GetRequest(), GetDocument()});
    return data.GetAccepted();
}

// --- The selection around a paste ------------------------------------------------------------------------------------

int QIxCopyPasteSketchCmd::OnPreCommitData(void* object)
{
    const auto* data = static_cast<const ZOxDataObject*>(object);
    if (!data || !data->GetAccept())
        return 0;
    m_savedSelection->RemoveAll();
    const SmartPtr<ZOxSelectionSet> selected = GetPreSelectionSet();
    const uint8_t flags = data->GetOperation() == ZOxDataObject::Paste ? ReadClipboardFlags(*data) : 0;
    // Flags are read only for Paste, so other operations have 0 and leave the selection. It is put
    // away only for copied elements that aren't in space, and only if something is selected.
    if (flags & CopiedNodes::Elements && !(flags & CopiedNodes::InSpace) && !selected->IsEmpty()) {
        m_savedSelection->SetSelections(selected);
        selected->RemoveAll();
    }
    return data->GetAccepted();
}

int QIxCopyPasteSketchCmd::OnPostCommitData(void*)
{
    const SmartPtr<ZOxSelectionSet> selected = GetPreSelectionSet();
    // What is selected after the paste wins; the old selection returns only when there is nothing.
    if (!m_savedSelection->IsEmpty() && selected->IsEmpty())
        selected->SetSelections(m_savedSelection);
    m_savedSelection->RemoveAll();
    return 1;
}

// --- What a paste asks -----------------------------------------------------------------------------------------------

PkGePoint2d QIxCopyPasteSketchCmd::GetPlacedPoint(ZOxSceneDoc& document, const TQuRef<KYxPlanarSketch>& sketch,
                                                  CPoint pixel)
{
    constexpr PkGePoint2d kNowhere = CloneSketchRequest::kNoPlace;
    VOxSceneView* view = VOxSceneUtil::GetActiveView();
    const QVxCommandCtx* context = document.GetCommandContext(ZOxSceneDoc::ECommandContext::Sketch, false);
    const JOxDrawTarget* target = view ? view->GetGraphicsContext()->GetDrawTarget() : nullptr;
    if (!target || !sketch || !context)
        return kNowhere;
    // Without a given pixel the cursor counts, clamped to the view's window: at x 950 with a right
    // edge of 900 it becomes 900. Both are screen coordinates, so the conversion to the client
    // area has to come after.
    if (pixel == CPoint(ZOxDataObject::kNoPlace, ZOxDataObject::kNoPlace)) {
        GetCursorPos(&pixel);
        CRect window;
        view->GetWindowRect(&window);
        pixel = {std::clamp(pixel.x, window.left, window.right), std::clamp(pixel.y, window.top, window.bottom)};
        view->ScreenToClient(&pixel);
    }
    // The context's own transform is taken for its sketch, the stored one for any other; the
    // result is then carried from the edited part to the root.
    const PkGeMatrix3d toScene =
        QVx3dXfmSceneUtil::GetXformFromEditedPartToRoot() *
        (context->GetSketch() == sketch ? context->GetSketchTransform() : sketch->GetTransform());
    PkGePoint3d origin;
    PkGeVector3d x, y, z;
    toScene.getCoordSystem(origin, x, y, z);
    const std::optional<PkGePoint3d> place =
        JOxFindSeenPoint(target->GetViewTransform(), pixel.x, pixel.y, PkGePlane(origin, x, y));
    if (!place)
        return kNowhere;
    // Back in the sketch's own space the point lies in its plane, so z can be dropped.
    const PkGePoint3d inSketch = toScene.inverse() * *place;
    return {inSketch.x, inSketch.y};
}

bool QIxCopyPasteSketchCmd::CheckExistingBlockDef(const KYxFragment& target,
                                                  const std::vector<TQuRef<KYxSketchRigidSetDef>>& blocks)
{
    const auto there = blocks.empty() ? blocks : KYxSketchUtil::GetAllSketchRigidSetDefs(target);
    std::wstring names;
    // A block is listed only if name and GUID agree and the checksum doesn't. A target block with
    // the same name but another GUID is no conflict, and neither is an equal one.
    for (const TQuRef<KYxSketchRigidSetDef>& block : blocks)
        if (std::ranges::any_of(there, [&](const TQuRef<KYxSketchRigidSetDef>& each) {
                return each->GetName() == block->GetName() && each->GetGuid() == block->GetGuid() &&
                       KYxSketchUtil::GetCheckSum(*each) != KYxSketchUtil::GetCheckSum(*block);
            }))
            names += block->GetName() + L"\n";
    // Without conflicts nobody is asked; otherwise every answer but Cancel lets the paste go on.
    return names.empty() || ZOxPrompter::PromptEx(L"qi_COPYSKETCH_EXISTINGBLOCK_PROMPT", nullptr, names) != IDCANCEL;
}
