// How light comes back from a surface.
#pragma once

#include "JOData/Color.h"

#include <memory>

struct JOxTextureMap;

class JOxMaterial
{
public:
    JOxMaterial() = default;
    explicit JOxMaterial(const JOxColor& color, float shininess = 0.15f) : m_color(color), m_shininess(shininess) {}

    const JOxColor& GetColor() const { return m_color; }
    void SetColor(const JOxColor& color) { m_color = color; }
    float GetShininess() const { return m_shininess; }
    float GetTransparency() const { return m_color.alpha; } // 1: opaque
    void SetTransparency(float transparency) { m_color.alpha = transparency; }

    // What surfaces show in place of the colour; null: nothing. The shape onto which it is laid is a matter of those.
    const std::shared_ptr<const JOxTextureMap>& GetPicture() const { return m_picture; }
    void SetPicture(std::shared_ptr<const JOxTextureMap> picture) { m_picture = std::move(picture); }

    bool operator==(const JOxMaterial&) const = default;

private:
    JOxColor m_color{0.72f, 0.75f, 0.79f, 1};
    float m_shininess = 0.15f;
    std::shared_ptr<const JOxTextureMap> m_picture;
};
