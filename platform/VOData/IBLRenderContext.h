// Draws an environment: what lies straight ahead, and in front of it a ball in its light.
#pragma once

#include "Jo/ImageDesc.h"
#include "Windows/Drawing/Image.h"

class VOxIBLRenderContext
{
public:
    explicit VOxIBLRenderContext(const JOxImageDesc& picture) : m_picture(picture) {}

    void SetRotation(double degrees); // of the environment, anticlockwise seen from above
    void SetFront(const PkGeVector3d& front, const PkGeVector3d& up); // of the model; see JOxSurroundings
    float GetExposure() const { return m_exposure; }
    void SetExposure(float steps) { m_exposure = steps; }      // each doubles the light
    void FindExposure();                                       // that shows the picture neither dark nor glaring
    void UseToneMapping(bool use) { m_usesToneMapping = use; } // keeps differences in what is too bright to be shown

    Image Render(int width, int height) const;
    uint32_t GetPixelBehind(const PkGeVector3d& direction) const // as a screen shows it
    {
        return GetPixel(m_picture.GetSmoothColor(m_place.FromWorld(direction)));
    }

private:
    static JOxColor GetLightOn(const PkGeVector3d& normal, const JOxSurroundings& surroundings); // as the picture lies
    uint32_t GetPixel(const JOxColor& color) const;

    const JOxImageDesc& m_picture;
    JOxSurroundings m_place; // how the picture lies around the model
    float m_exposure = 0;
    bool m_usesToneMapping = true;
};
