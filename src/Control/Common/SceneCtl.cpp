#include "Control/Common/SceneCtl.h"

#include "VOData/GroupNode.h"

IMPLEMENT_DYNCREATE(QVxSceneCtl, CStatic)

BEGIN_MESSAGE_MAP(QVxSceneCtl, CStatic)
ON_WM_SIZE()
END_MESSAGE_MAP()

void QVxSceneCtl::Initialize()
{
    ModifyStyle(0, SS_OWNERDRAW);
    m_viewer = std::make_unique<VOxSceneViewer>();
    m_viewer->SetRenderStyle(
        VOxGraphicsContext::OutlinedHighlights | VOxGraphicsContext::Faces | VOxGraphicsContext::Edges, true);
    VOxBackGroundStrategy& background = m_options.GetBackgroundStrategy();
    background.SetBackgroundColor({0, 0.30196f, 0.592156f, 1});
    background.SetBackgroundColor1({1, 1, 1, 1});
    background.SetBackgroundColor2({0, 0, 0, 1});
    background.SetIsUsingGradedBackground(false);
    m_viewer->SetOptionsRef(&m_options);
    m_viewer->AddSceneObserver(&m_observer);
    m_viewer->Attach(m_hWnd);
    *m_viewer->GetGraphicsContext()->GetCamera() = JOxWorldCamera(2, 2);

    JOxLight key({0.2f, 0.2f, 0.2f, 1}, {0.5f, 0.5f, 0.5f, 1}, {0.5f, 0.5f, 0.5f, 1});
    key.SetDirection({0.305, -0.719, -0.624});
    JOxLight fill({0.141f, 0.146f, 0.161f, 1}, {0.353f, 0.359f, 0.402f, 1}, {0.353f, 0.359f, 0.402f, 1});
    fill.SetDirection({-0.482, 0.643, 0.595});
    AddLight(key);
    AddLight(fill);
    FitToWindow();
}

void QVxSceneCtl::SetSceneRoot(const TQuRef<VOxGroupNode>& root)
{
    m_observer.SetSceneRoot(root);
    Invalidate();
}

void QVxSceneCtl::SetCamera(JOxWorldCamera camera)
{
    if (m_lastSize.cx > 0 && m_lastSize.cy > 0)
        camera.SetAspectRatio(m_lastSize.cx, m_lastSize.cy);
    *m_viewer->GetGraphicsContext()->GetCamera() = camera;
    Invalidate();
}

void QVxSceneCtl::ClearLights()
{
    for (const uint32_t id : m_viewer->GetActiveLights())
        m_viewer->RemoveLight(id);
}

void QVxSceneCtl::DrawItem(DRAWITEMSTRUCT*)
{
    if (m_viewer)
        m_viewer->OnRenderScene();
}

void QVxSceneCtl::OnSize(UINT type, int width, int height)
{
    CStatic::OnSize(type, width, height);
    FitToWindow();
}

// A dialog may send sizes before it is set up, and none at all while it is folded.
void QVxSceneCtl::FitToWindow()
{
    CRect client;
    GetClientRect(&client);
    if (!m_viewer || client.IsRectEmpty() || client.Size() == m_lastSize)
        return;
    m_lastSize = client.Size();
    m_viewer->GetGraphicsContext()->GetCamera()->SetAspectRatio(m_lastSize.cx, m_lastSize.cy);
    Invalidate();
}
