// Shows a scene in any window, such as a control of a dialog, drawn like the main view.
#pragma once

#include "JOData/Light.h"
#include "VO/SceneViewObserver.h"
#include "VOData/GraphicsContext.h"
#include "Windows/Drawing/Image.h"

#include <map>

class VOxGroupNode;

// What lies behind the scene: one colour, or a grade from the first one above to the second one below.
class VOxBackGroundStrategy
{
public:
    const JOxColor& GetTop() const { return m_isGraded ? m_top : m_color; }
    const JOxColor& GetBottom() const { return m_isGraded ? m_bottom : m_color; }

    void SetBackgroundColor(const JOxColor& color) { m_color = color; }
    void SetBackgroundColor1(const JOxColor& color) { m_top = color; }
    void SetBackgroundColor2(const JOxColor& color) { m_bottom = color; }
    void SetIsUsingGradedBackground(bool isGraded) { m_isGraded = isGraded; }

private:
    JOxColor m_color{1, 1, 1, 1}, m_top{1, 1, 1, 1}, m_bottom{1, 1, 1, 1};
    bool m_isGraded = false;
};

class VOxSceneViewOptions
{
public:
    VOxBackGroundStrategy& GetBackgroundStrategy() { return m_background; }
    const VOxBackGroundStrategy& GetBackgroundStrategy() const { return m_background; }

private:
    VOxBackGroundStrategy m_background;
};

// Draws everything below a node.
class VOxStdSceneRenderObserver : public VOxSceneViewObserver
{
public:
    void SetSceneRoot(const TQuRef<VOxGroupNode>& root) { m_root = root; }
    void OnRenderScene(VOxGraphicsContext& context) override;

private:
    TQuRef<VOxGroupNode> m_root;
};

class VOxSceneViewer
{
public:
    VOxGraphicsContext* GetGraphicsContext() { return &m_context; }
    void Attach(HWND window) { m_context.Attach(window); } // in whose client area it draws
    void SetRenderStyle(uint32_t styles, bool on) { m_context.SetRenderStyle(styles, on); }

    // Neither belongs to the viewer; both must last as long as it draws.
    void SetOptionsRef(const VOxSceneViewOptions* options) { m_options = options; }
    void AddSceneObserver(VOxSceneViewObserver* observer) { m_observers.push_back(observer); }

    // Until the first light is added, those of the main view shine. After the last one was removed it is dark.
    uint32_t AddLight(const JOxLight& light); // its id
    void RemoveLight(uint32_t id);
    std::vector<uint32_t> GetActiveLights() const;

    Image GetPicture(); // empty without a window that has a size
    void OnRenderScene();

private:
    VOxGraphicsContext m_context;
    const VOxSceneViewOptions* m_options = nullptr;
    std::vector<VOxSceneViewObserver*> m_observers;
    std::optional<std::map<uint32_t, JOxLight>> m_lights;
    uint32_t m_lastLight = 0;
};
