// Draws into a picture: shaded triangles, lines that win over the faces they bound, markers and text.
#pragma once

#include "Jo/DrawTarget.h"
#include "Jo/Lighting.h"
#include "Jo/Rasterizer.h"

// A light as surfaces see it: unit vectors towards it, and halfway between it and the viewer.
struct JOxLamp
{
    const JOxLight* light;
    PkGeVector3d towards, half;
};

class JOxImageDrawTarget : public JOxStateDrawTarget
{
public:
    JOxImageDrawTarget(int width, int height, const JOxCamera& camera);
    // Begins an empty picture in the memory of the one before, which costs much less than new memory.
    void StartAgain(const JOxCamera& camera);

    void SetBackground(const JOxColor& top, const JOxColor& bottom) { m_rasterizer.SetBackground(top, bottom); }
    void SetBackground(JOxRasterizer::Backdrop backdrop) { m_rasterizer.SetBackground(std::move(backdrop)); }
    const JOxLighting& GetLighting() const { return m_lighting; }
    void SetLighting(JOxLighting lighting) { m_lighting = std::move(lighting); } // of triangles
    const Image& Finish();                                                       // as long as nothing else is drawn
    // What was drawn up to now shows in each further picture, too. Those take only as long as what differs from it.
    void Keep();

    void DrawApart(const std::function<void(JOxDrawTarget&)>& draw) override { m_apart.push_back({GetState(), draw}); }
    void DrawTriangles(const JOxTriangles& triangles) override;
    void DrawPolyline(std::span<const PkGePoint3d> points) override;
    void DrawMarker(const PkGePoint3d& point, double pixels) override;
    void DrawText(const PkGePoint3d& anchor, double pixelsRight, double pixelsUp, std::wstring_view text,
                  const JOxTextStyle& style) override;
    double GetWidth() const override { return m_width; }
    double GetHeight() const override { return m_height; }

protected:
    const JOxViewTransform& GetSceneView() const override { return m_view; }

private:
    using Vertex = JOxRasterizer::Vertex;
    using Kind = JOxRasterizer::Kind;
    struct Seen;
    struct Label
    {
        PkGePoint3d device;
        std::wstring text;
        JOxTextStyle style;
        JOxColor color;
        std::optional<Vertex> anchor; // where the scene can hide it
        bool isHidden = false;
    };

    struct Apart
    {
        JOxDrawState state;
        std::function<void(JOxDrawTarget&)> draw;
    };

    JOxImageDrawTarget(int width, int height); // only takes in, for a picture of that size
    void TakeInApart();

    void SetDepth(float bias);
    Seen See(const PkGePoint3d& model, uint32_t color) const;
    std::array<JOxSeenTexture::Corner, 3> SeeTriangle(const std::array<PkGePoint3d, 3>& triangle) const;
    JOxSeenTexture SeeTexture(const JOxTriangles& triangles, uint32_t a, uint32_t b, uint32_t c) const;
    Vertex MakeVertex(const Seen& seen) const;
    void AddCutTriangle(Kind kind, const Seen& a, const Seen& b, const Seen& c);
    void AddLine(const Vertex& start, const Vertex& end, double halfWidth);
    void DrawOutline(const JOxTriangles& triangles, std::span<const Vertex> vertices);
    void DrawLabels(Image& image) const;

    int m_width, m_height;
    JOxLighting m_lighting;
    JOxViewTransform m_view;
    double m_depthRange; // so far from the eye the depth grows by about 1
    JOxRasterizer m_rasterizer;
    std::vector<Label> m_labels;
    size_t m_keptLabels = 0;
    Image m_labelled; // the last picture that had any
    std::vector<Apart> m_apart;
    std::vector<std::unique_ptr<JOxImageDrawTarget>> m_parts; // one for each thread
    std::vector<Vertex> m_seenVertices;                       // of the triangles at hand
    std::vector<char> m_isInside;
    std::vector<JOxLamp> m_lamps; // that shine on them
};
