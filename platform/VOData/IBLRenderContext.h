// Draws an environment: what lies straight ahead, and in front of it a ball in its light.
#pragma once

#include "Jo/ImageDesc.h"
#include "Windows/Drawing/Image.h"

class VOxIBLRenderContext
{
public:
    explicit VOxIBLRenderContext(const JOxImageDesc& picture) : m_picture(picture), m_light(picture.GetSurroundings())
    {
    }

    void SetRotation(double degrees); // of the environment, anticlockwise seen from above
    float GetExposure() const { return m_exposure; }
    void SetExposure(float steps) { m_exposure = steps; }      // each doubles the light
    void FindExposure();                                       // that shows the picture neither dark nor glaring
    void UseToneMapping(bool use) { m_usesToneMapping = use; } // keeps differences in what is too bright to be shown

    Image Render(int width, int height) const;

private:
    JOxColor GetLightOn(const PkGeVector3d& normal) const;
    uint32_t GetPixel(const JOxColor& color) const;
    PkGeVector3d ToPicture(const PkGeVector3d& direction) const;

    const JOxImageDesc& m_picture;
    JOxSurroundings m_light;
    double m_rotation = 0;
    float m_exposure = 0;
    bool m_usesToneMapping = true;
};
