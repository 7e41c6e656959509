/*
 * Keeps the process-wide state of a 3D print preview and undoes it when the previewed document
 * closes. The setters record the frame and the document; after that the application's close event
 * does the cleaning up, so the exit call only has to close the document. The two flags are merely
 * stored for others to read.
 */
#include "ZOUI/3DPrintPreviewUtil.h"

#include "MFC/DialogBar.h"
#include "ZOSrv/AppEvent.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Util.h"

namespace {
bool s_isInSaveCopyAs = false, s_isIn3DPrint = false;
CFrameWnd* s_previewFrame = nullptr;
const ZOxSceneDoc* s_preview = nullptr;

void ClosePreviewBars()
{
    if (!s_previewFrame)
        return;
    for (CWnd* child = s_previewFrame->GetWindow(GW_CHILD); child;) {
        // Taken before DestroyWindow, which removes the child from the sibling list that this loop
        // walks.
        CWnd* const next = child->GetNextWindow();
        if (auto* bar = dynamic_cast<CDialogBar*>(child); bar && bar->IsAtTop())
            bar->DestroyWindow();
        child = next;
    }
    s_previewFrame->RecalcLayout();
}

bool OnPreviewEvent(TQuEvent& event)
{
    const auto* closes = dynamic_cast<const ZOxAppEvent*>(&event);
    if (!s_preview || !closes || closes->GetCode() != ZOxAppEvent::DocumentCloses || closes->GetDocument() != s_preview)
        return false;
    s_preview = nullptr;
    KAxApp::Get()->In3DPrintPreviewMode(false);
    ClosePreviewBars();
    s_previewFrame = nullptr;
    return false;
}
} // namespace

bool ZOx3DPrintPreviewUtil::InSaveCopyAs()
{
    return s_isInSaveCopyAs;
}

void ZOx3DPrintPreviewUtil::SetInSaveCopyAs(bool isIn)
{
    s_isInSaveCopyAs = isIn;
}

bool ZOx3DPrintPreviewUtil::In3DPrint()
{
    return s_isIn3DPrint;
}

void ZOx3DPrintPreviewUtil::SetIn3DPrint(bool isIn)
{
    s_isIn3DPrint = isIn;
}

void ZOx3DPrintPreviewUtil::Set3DPrintPreviewFrameWnd(CFrameWnd* frame)
{
    s_previewFrame = frame;
}

void ZOx3DPrintPreviewUtil::Set3DPrintPreviewMode(const ZOxSceneDoc* preview)
{
    static TQuFunctionalObjectObserver observer(&OnPreviewEvent);
    // The observer is one static object; erasing it first keeps it registered once, however often
    // a preview is set.
    TQuNotifier::EraseObserverOf(KAxApp::Get(), observer);
    TQuNotifier::NotifyOnEventTo(KAxApp::Get(), observer, TQuEventMask(ZOxAppEvent::DocumentCloses));
    s_preview = preview;
}

void ZOx3DPrintPreviewUtil::ExitPreviewEnvironment()
{
    if (s_preview)
        ZOxUtil::GetApp()->CloseDocument(const_cast<ZOxSceneDoc*>(s_preview));
}
