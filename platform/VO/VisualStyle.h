// How a scene view shows the model: its rendering mode, and the effects that the user wants. The picture has none of
// the effects yet.
#pragma once

#include <cstdint>

class VOxVisualStyle
{
public:
    enum ERenderingMode : int
    {
        Wireframe = 0,
        Shaded = 1,
        HiddenEdge = 2, // shaded, and the edges behind faces are dashed
        WireframeWithHiddenEdges = 3,
        WireframeWithoutHiddenEdges = 4,
        Realistic = 5,
        ShadedWithEdges = 6,
        Monochrome = 7,
        Watercolor = 8,
        Illustration = 9,
        TechnicalIllustration = 10,
    };

    int GetRenderingMode() const { return m_renderingMode; }
    void SetRenderingMode(int mode) { m_renderingMode = mode; }
    bool IsWireframe() const
    {
        return m_renderingMode == Wireframe || m_renderingMode == WireframeWithHiddenEdges ||
               m_renderingMode == WireframeWithoutHiddenEdges;
    }

    bool EnabledGroundReflection() const { return m_hasGroundReflection; }
    void EnabledGroundReflection(bool enable) { m_hasGroundReflection = enable; }
    bool TexturesOnOff() const { return m_hasTextures; }
    void TexturesOnOff(bool on) { m_hasTextures = on; }

    // Ray tracing. The flag stays through modes that can't use it.
    uint32_t GetVelorinFlag() const { return m_velorinFlag; }
    void SetVelorinFlag(uint32_t flag) { m_velorinFlag = flag; }
    bool SupportVelorin() const { return !IsWireframe(); }
    bool UseVelorin() const { return SupportVelorin() && m_velorinFlag; }

private:
    int m_renderingMode = ShadedWithEdges;
    bool m_hasGroundReflection = false, m_hasTextures = true;
    uint32_t m_velorinFlag = 0;
};
