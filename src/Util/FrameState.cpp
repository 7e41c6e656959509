/*
 * Takes down what the views of one frame show when it is constructed, and writes it back in
 * ApplyState. Both go through ForEachView, which picks the views of the document that belong to
 * the frame and hands each over as a scene, a browser or neither. There is one camera, one view
 * type and one browser state: of several scenes the last one visited is remembered, and all of
 * them get it back.
 */
#include "Util/FrameState.h"

#include "VO/SceneView.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Browser/BrowserView.h"
#include "ZOUI/Frame/MainFrame.h"
#include "ZOUI/Util.h"

namespace {

// A view that is docked in the main window belongs to the frame of its owner.
ZOxSceneFrm* GetSceneFrame(const ZOxView* view)
{
    CFrameWnd* parent = view->GetParentFrame();
    ZOxSceneFrm* frame = ZOxSceneFrm::FromMFCFrame(parent);
    if (!frame && parent == ZOxUtil::GetMainFrameWindow())
        if (const CWnd* owner = view->GetOwner())
            frame = ZOxSceneFrm::FromMFCFrame(owner->GetParentFrame());
    return frame;
}

template <class Visit> void ForEachView(const ZOxSceneDoc* document, const ZOxSceneFrm* frame, const Visit& visit)
{
    // GetNextView also moves the position on, so it has to run for each view, before the test of
    // the frame. Without a frame no view is visited.
    for (POSITION position = document->GetFirstViewPosition(); position;)
        if (ZOxView* view = document->GetNextView(position); frame && GetSceneFrame(view) == frame)
            visit(dynamic_cast<VOxSceneView*>(view), dynamic_cast<ZOxBrowserView*>(view));
}

} // namespace

QVxFrameState::QVxFrameState(ZOxSceneDoc* document, ZOxSceneFrm* frame) : ZOxFrameState(document, frame)
{
    ForEachView(document, frame, [this](VOxSceneView* scene, ZOxBrowserView* browser) {
        if (scene) {
            // A copy, so that later movements of the view don't reach the stored camera.
            m_camera = *scene->GetGraphicsContext()->GetCamera();
            m_viewType = scene->GetViewType();
        } else if (browser)
            m_browserState = browser->GetCurrentState();
    });
}

void QVxFrameState::ApplyState(ZOxSceneDoc* document, ZOxSceneFrm* frame)
{
    ForEachView(document, frame, [this](VOxSceneView* scene, ZOxBrowserView* browser) {
        if (scene) {
            *scene->GetGraphicsContext()->GetCamera() = m_camera;
            scene->SetViewType(m_viewType);
        } else if (browser)
            browser->ApplyState(m_browserState);
    });
}
