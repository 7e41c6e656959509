// Draws selections in the colour of their set, over the same things in the scene.
#pragma once

#include "Jo/DrawTargetSurrogate.h"
#include "Jo/Texture.h"

class VOxHighlightDrawTarget : public JOxDrawTargetSurrogate
{
public:
    // Without a colour, things keep their own.
    VOxHighlightDrawTarget(const JOxColor& color, bool overridesColor)
        : m_color(color), m_overridesColor(overridesColor)
    {
    }

    // These hold for what begins next. Transparencies are those of materials.
    void SetTransparency(float transparency) { m_transparency = transparency; }
    void SetLineWidth(float pixels) { m_lineWidth = pixels; }
    void SetHandDrawn(bool isHandDrawn) { m_isHandDrawn = isHandDrawn; }

    // Starts with everything highlighted. Call it with the target on the stack, between Push and Pop.
    void Begin()
    {
        SetColor(m_color);
        SetMaterial(JOxMaterial(m_color));
        SetLineStyle({});
        SetDepthPriority(0);
    }

    void SetColor(const JOxColor& color) override
    {
        JOxDrawTargetSurrogate::SetColor(m_overridesColor ? m_color : color);
    }
    void SetOutline(const JOxColor& color) override
    {
        JOxDrawTargetSurrogate::SetOutline(m_overridesColor ? m_color : color);
    }
    void SetMaterial(const JOxMaterial& material) override
    {
        // Lets the shaded surface shine through, so that its shape can still be seen.
        JOxMaterial shown = m_overridesColor ? JOxMaterial(m_color) : material;
        shown.SetTransparency(m_transparency);
        JOxDrawTargetSurrogate::SetMaterial(shown);
    }
    void DrawTriangles(const JOxTriangles& triangles) override
    {
        JOxTriangles shown = triangles;
        if (m_overridesColor && shown.texture && (shown.texture->map || !shown.texture->places.empty()))
            shown.texture = nullptr;
        JOxDrawTargetSurrogate::DrawTriangles(shown);
    }
    void SetLineStyle(const JOxLineStyle& style) override
    {
        JOxDrawTargetSurrogate::SetLineStyle(
            {style.pattern, std::max(style.width, m_lineWidth), style.isHandDrawn || m_isHandDrawn});
    }
    // The scene has hidden already what lies behind; here texts that lie on a face would go.
    void SetHiding(JOxHiding hiding) override
    {
        JOxDrawTargetSurrogate::SetHiding(hiding == JOxHiding::OnlyHides ? JOxHiding::OnlyOutlined : hiding);
    }
    void SetDepthPriority(int priority) override
    {
        JOxDrawTargetSurrogate::SetDepthPriority(priority + kDepthPriority);
    }

    static constexpr float kTransparency = 0.55f;
    static constexpr float kLineWidth = 3;

private:
    static constexpr int kDepthPriority = 20;

    JOxColor m_color;
    bool m_overridesColor;
    bool m_isHandDrawn = false;
    float m_transparency = kTransparency, m_lineWidth = kLineWidth;
};
