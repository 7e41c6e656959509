/*
 * Renders the observers' scene into an image in memory and copies that to the window in one go.
 * GetPicture fits the context to the client area, sets background and lights and lets the
 * observers draw; OnRenderScene puts the result on the window.
 */
#include "VO/SceneViewer.h"

#include "Jo/ImageDrawTarget.h"
#include "MFC/DC.h"
#include "MFC/Wnd.h"
#include "VO/ScenePainter.h"
#include "VOData/GroupNode.h"

void VOxStdSceneRenderObserver::OnRenderScene(VOxGraphicsContext& context)
{
    if (m_root)
        VOxScenePainter(context).DrawScene(*m_root);
}

uint32_t VOxSceneViewer::AddLight(const JOxLight& light)
{
    // The map comes with the first light and stays when the last one goes: an empty map means
    // dark, a missing one the default lighting. Ids count up from 1, and removing a light doesn't
    // free its id.
    if (!m_lights)
        m_lights.emplace();
    m_lights->emplace(++m_lastLight, light);
    return m_lastLight;
}

void VOxSceneViewer::RemoveLight(uint32_t id)
{
    if (m_lights)
        m_lights->erase(id);
}

std::vector<uint32_t> VOxSceneViewer::GetActiveLights() const
{
    std::vector<uint32_t> ids;
    if (m_lights)
        for (const auto& [id, light] : *m_lights)
            ids.push_back(id);
    return ids;
}

Image VOxSceneViewer::GetPicture()
{
    RECT client;
    if (!GetClientRect(m_context.WindowHandle(), &client))
        return {};
    m_context.SetSize(client.right, client.bottom);
    if (!m_context.GetDrawTarget())
        return {};
    JOxImageDrawTarget picture(client.right, client.bottom, *m_context.GetCamera());
    if (m_options)
        picture.SetBackground(m_options->GetBackgroundStrategy().GetTop(),
                              m_options->GetBackgroundStrategy().GetBottom());
    if (m_lights) {
        JOxLights lights;
        for (const auto& [id, light] : *m_lights)
            lights.push_back(light);
        picture.SetLighting(JOxLighting(std::move(lights)));
    }
    m_context.PaintOn(&picture);
    VOxScenePainter painter(m_context);
    painter.DrawObserversBefore(m_observers);
    painter.DrawObservers(m_observers);
    // The image is a local, so the context must let go of it before this method returns.
    m_context.PaintOn(nullptr);
    return picture.Finish();
}

void VOxSceneViewer::OnRenderScene()
{
    const Image picture = GetPicture();
    if (picture.IsEmpty())
        return;
    CClientDC dc(CWnd::FromHandle(m_context.WindowHandle()));
    DrawImage(dc, {0, 0, picture.width, picture.height}, picture);
}
