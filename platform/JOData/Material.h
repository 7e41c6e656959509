// How light comes back from a surface.
#pragma once

#include "JOData/Color.h"

class JOxMaterial
{
public:
    JOxMaterial() = default;
    explicit JOxMaterial(const JOxColor& color, float shininess = 0.15f) : m_color(color), m_shininess(shininess) {}

    const JOxColor& GetColor() const { return m_color; }
    void SetColor(const JOxColor& color) { m_color = color; }
    float GetShininess() const { return m_shininess; }
    float GetTransparency() const { return m_color.alpha; } // 1: opaque
    // Only the alpha of the stored colour changes, so a later SetColor replaces it with the alpha
    // of its own colour: 0.5 set here is gone once a colour with alpha 1 follows.
    void SetTransparency(float transparency) { m_color.alpha = transparency; }

    bool operator==(const JOxMaterial&) const = default;

private:
    JOxColor m_color{0.72f, 0.75f, 0.79f, 1};
    float m_shininess = 0.15f;
};
