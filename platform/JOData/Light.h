// A light that shines from far away on everything that is drawn.
#pragma once

#include "JOData/Color.h"
#include "pkge232/Geometry3d.h"

class JOxLight
{
public:
    JOxLight() = default;
    JOxLight(const JOxColor& ambient, const JOxColor& diffuse, const JOxColor& specular)
        : m_ambient(ambient), m_diffuse(diffuse), m_specular(specular)
    {
    }

    const JOxColor& GetAmbient() const { return m_ambient; }   // reaches what is turned away, too
    const JOxColor& GetDiffuse() const { return m_diffuse; }   // on what is turned towards the light
    const JOxColor& GetSpecular() const { return m_specular; } // in the reflections of shiny materials

    // Where it shines to, seen by the viewer: right, up, and out of the picture.
    const PkGeVector3d& GetDirection() const { return m_direction; }
    void SetDirection(const PkGeVector3d& direction) { m_direction = direction; }

private:
    JOxColor m_ambient{0, 0, 0, 1}, m_diffuse{1, 1, 1, 1}, m_specular{1, 1, 1, 1};
    PkGeVector3d m_direction{0, 0, -1};
};
