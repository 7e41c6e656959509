// Draws into a picture: shaded triangles, lines that win over the faces they bound, markers and text, with a depth
// buffer.
//
// What is drawn is kept until Finish, which works on the tiles of the picture on all cores. Every pixel is the average
// of several samples, so all edges are smooth.
#pragma once

#include "Jo/DrawTarget.h"
#include "Windows/Image.h"

class JOxImageDrawTarget : public JOxStateDrawTarget
{
public:
    JOxImageDrawTarget(int width, int height, const JOxCamera& camera);

    void SetBackground(const JOxColor& top, const JOxColor& bottom);
    Image Finish();
    // What was drawn up to now shows in each further picture, too. Those take only as long as what differs from it.
    void Keep();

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
    // In samples, from the upper left corner; the depth grows away from the eye and is linear in the picture.
    struct Vertex
    {
        float x, y, depth;
        uint32_t color; // 0xAARRGGBB, not multiplied
    };
    // Things hide only what is in the same layer, or in one before it.
    enum Layer : uint8_t
    {
        Scene,
        AlwaysVisible,
        OtherCamera
    };
    struct Triangle
    {
        uint32_t corner[3];
        float bias; // added to the depth
        Layer layer;
        bool isTransparent;
    };
    struct Label
    {
        PkGePoint3d device;
        std::wstring text;
        JOxTextStyle style;
        JOxColor color;
    };
    struct Tile
    {
        std::vector<uint32_t> triangles; // that may reach into it, in the order in which they were drawn
        size_t kept = 0;                 // so many of them are in every picture
        bool isDone = false;             // shows just those
    };
    struct Samples;

    float DepthOf(double distance, const JOxViewTransform& view) const;
    Vertex MakeVertex(const PkGePoint3d& device, const JOxViewTransform& view, uint32_t color) const;
    void AddTriangle(uint32_t a, uint32_t b, uint32_t c, float bias, Layer layer);
    void AddSegment(const Vertex& start, const Vertex& end, double halfWidth, float bias, Layer layer);
    Layer CurrentLayer() const;
    float CurrentBias() const;
    void Distribute();
    void DrawTile(size_t index, Samples& samples);
    void DrawLabels(Image& image) const;

    int m_width, m_height;
    JOxViewTransform m_view;
    double m_depthRange; // so far from the eye the depth grows by about 1
    JOxColor m_top{0.80f, 0.85f, 0.91f, 1}, m_bottom{0.97f, 0.98f, 0.99f, 1};
    std::vector<Vertex> m_vertices;
    std::vector<Triangle> m_triangles;
    std::vector<Label> m_labels;
    size_t m_keptVertices = 0, m_keptTriangles = 0, m_keptLabels = 0;
    int m_tileColumns;
    std::vector<Tile> m_tiles;
    size_t m_distributed = 0; // so many triangles are in the tiles
    Image m_picture;          // without labels
};
