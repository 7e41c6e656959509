// What a view draws with: its camera, the draw targets on top of each other, attributes and styles that hold at
// present.
#pragma once

#include "Jo/DrawTargetSurrogate.h"
#include "VOData/Detail.h"
#include "VOData/PrimAttr.h"
#include "Windows/Types.h"

class VOxGraphicsContext
{
public:
    enum ERenderStyle : uint32_t
    {
        Faces = 1,
        Edges = 2,
        HiddenEdges = 4,       // those behind faces are dashed
        BlankFaces = 8,        // faces only hide what lies behind them
        FilledHighlights = 32, // selected faces are coloured
        OutlinedHighlights = 128,
    };
    // What happens between the user and the camera, and what the next picture has to do.
    enum EFlag : uint8_t
    {
        Interactive = 0x01,
        Refacet = 0x08, // the next picture makes the meshes of bodies anew, see VOxDisplayPreferences
        Dragging = 0x10,
        Animating = 0x40,
        AnimatingAlways = 0x80,
    };

    VOxGraphicsContext();
    VOxGraphicsContext(const VOxGraphicsContext&) = delete;
    VOxGraphicsContext& operator=(const VOxGraphicsContext&) = delete;
    ~VOxGraphicsContext();

    JOxWorldCamera* GetCamera() { return &m_camera; }
    const JOxWorldCamera& GetCamera() const { return m_camera; }

    // Between two paintings the target draws nothing, but knows where things are in the view. Null without a size.
    JOxDrawTarget* GetDrawTarget() const { return m_width > 0 && m_height > 0 ? m_stack.Top() : nullptr; }
    JOxDrawTargetStack& GetDrawTargetStack() { return m_stack; }
    void PaintOn(JOxDrawTarget* target); // null: the painting is over
    VOxPrimAttrCtx* GetPrimAttrCtx() { return &m_attributes; }
    VOxDetail& GetDetail() { return m_detail; }

    int GetWidth() const { return m_width; }
    int GetHeight() const { return m_height; }
    void SetSize(int width, int height);
    bool IsOnScreen() const { return m_isOnScreen; } // otherwise what is drawn becomes a picture of its own
    void SetOnScreen(bool isOnScreen) { m_isOnScreen = isOnScreen; }
    HWND WindowHandle() const { return m_window; }
    void Attach(HWND window) { m_window = window; }

    VOxPixelLength GetPixelLength() const;
    double GetModelTolerance() const; // the length of a pixel at the camera's target

    bool IsRenderStyleOn(uint32_t styles) const { return (m_styles & styles) != 0; }
    void SetRenderStyle(uint32_t styles, bool on) { m_styles = on ? m_styles | styles : m_styles & ~styles; }
    uint8_t GetFlags() const { return m_flags; }
    void SetFlag(uint8_t flags, bool on) { m_flags = on ? m_flags | flags : m_flags & ~flags; }
    bool GetIsAnimating() const { return (m_flags & Animating) != 0; }
    void SetIsAnimating(bool animating) { SetFlag(Animating, animating); }

    // Abilities of a graphics card; the picture is drawn without one.
    static bool IsFeatureEnabled(int /*feature*/) { return false; }

private:
    class IdleTarget;

    JOxWorldCamera m_camera;
    int m_width = 0, m_height = 0;
    bool m_isOnScreen = true;
    HWND m_window = nullptr;
    std::unique_ptr<IdleTarget> m_idleTarget;
    JOxDrawTargetStack m_stack;
    VOxPrimAttrCtx m_attributes;
    VOxDetail m_detail;
    uint32_t m_styles = Faces | Edges | FilledHighlights;
    uint8_t m_flags = 0;
};
