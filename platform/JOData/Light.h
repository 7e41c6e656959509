// Lights that shine from far away on everything that is drawn.
#pragma once

#include "JOData/Color.h"
#include "pkge232/Geometry3d.h"

#include <vector>

class JOxLight
{
public:
    enum ESpace : int
    {
        TurnsWithCamera = 1,
        StaysWithModel = 4
    };
    friend constexpr ESpace TQuLast(ESpace) { return StaysWithModel; }

    JOxLight() = default;
    explicit JOxLight(const JOxColor& color) : m_diffuse(color), m_specular(color) {}
    JOxLight(const JOxColor& ambient, const JOxColor& diffuse, const JOxColor& specular)
        : m_ambient(ambient), m_diffuse(diffuse), m_specular(specular)
    {
    }

    const JOxColor& GetAmbient() const { return m_ambient; }   // reaches what is turned away, too
    const JOxColor& GetDiffuse() const { return m_diffuse; }   // on what is turned towards the light
    const JOxColor& GetSpecular() const { return m_specular; } // in the reflections of shiny materials
    void SetColor(const JOxColor& color) { m_diffuse = m_specular = color; }

    float GetIntensity() const { return m_intensity; } // of all its colours, 0 to 1
    void SetIntensity(float intensity) { m_intensity = intensity; }

    // Where it shines to: right, up, and out of the picture for one that turns with the camera, otherwise along the
    // axes of the model.
    const PkGeVector3d& GetDirection() const { return m_direction; }
    void SetDirection(const PkGeVector3d& direction) { m_direction = direction; }
    ESpace GetSpace() const { return m_space; }
    void SetSpace(ESpace space) { m_space = space; }

    bool operator==(const JOxLight&) const = default;
    template <class Archive> friend void TQuFields(Archive& archive, JOxLight& light)
    {
        for (JOxColor* color : {&light.m_ambient, &light.m_diffuse, &light.m_specular})
            archive(color->red, color->green, color->blue, color->alpha);
        archive(light.m_intensity, light.m_direction.x, light.m_direction.y, light.m_direction.z, light.m_space);
    }

private:
    JOxColor m_ambient{0, 0, 0, 1}, m_diffuse{1, 1, 1, 1}, m_specular{1, 1, 1, 1};
    float m_intensity = 1;
    PkGeVector3d m_direction{0, 0, -1};
    ESpace m_space = TurnsWithCamera;
};

using JOxLights = std::vector<JOxLight>;
