// Fills triangles into a picture, with a depth buffer.
//
// What is added is kept until Finish, which works on the tiles of the picture on all cores. Every pixel is the average
// of several samples, so all edges are smooth.
#pragma once

#include "JOData/Color.h"
#include "Jo/Texture.h"
#include "Windows/Drawing/Image.h"

#include <functional>
#include <memory>
#include <optional>
#include <span>

class JOxRasterizer
{
public:
    static constexpr int kSamples = 3; // in each direction of a pixel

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
    enum class Kind : uint8_t
    {
        Surface,
        Line, // wins over the surfaces that it bounds
        // Of line drawings:
        Blank,     // a surface that hides things, but looks like the background
        HiddenLine // shows only behind opaque things
    };

    JOxRasterizer(int width, int height);
    ~JOxRasterizer();

    void SetBackground(const JOxColor& top, const JOxColor& bottom);
    // Finds the colours of so many neighbouring pixels of a row, from the place on. All threads ask it.
    using Backdrop = std::function<void(int x, int y, std::span<uint32_t> colors)>;
    void SetBackground(Backdrop backdrop);
    void Clear(); // of all that was added

    // How what is added from now on takes part in the depth; a smaller bias puts it further to the front.
    void SetDepth(Layer layer, float bias);
    // What the triangles show that are added from now on; of their colours only the alpha counts. Without one: those.
    void SetTexture(std::optional<JOxSeenTexture> texture);
    uint32_t AddVertex(const Vertex& vertex);
    void AddTriangle(Kind kind, uint32_t a, uint32_t b, uint32_t c);
    size_t CountTriangles() const { return m_triangles.size(); }
    // Those from the first one on are a flat face: what is translucent is drawn as one, so that no triangle shows in
    // it.
    void MakeFace(size_t first);
    void Add(const JOxRasterizer& other); // all that was added to it

    // What was added up to now shows in each further picture, too. Those take only as long as what differs from it.
    void Keep();
    // Whether an opaque surface of the scene lies before it, of those that the next picture shows.
    bool Hides(const Vertex& place);
    const Image& Finish();

private:
    static constexpr uint32_t kNoTexture = ~0u;
    struct Triangle
    {
        uint32_t corner[3];
        uint32_t texture; // its number
        float bias;
        float middle;                     // its depth in the order of what is translucent
        int16_t left, top, right, bottom; // tiles that it may reach into, wherever the picture ends
        Layer layer;
        Kind kind;
        bool isTransparent; // of a texture: shows only what is translucent there, unless all is
    };
    struct Tile
    {
        std::vector<uint32_t> triangles; // that may reach into it, in the order in which they were drawn
        size_t kept = 0;                 // so many of them are in every picture
        bool isDone = false;             // shows just those
    };
    struct Samples;

    void Distribute();
    void DrawTile(size_t index, Samples& samples);
    void DrawTriangle(const Triangle& triangle, Samples& samples) const;
    void DrawTriangles(const Tile& tile, Samples& samples) const;
    void GetBackground(int x, int y, std::span<uint32_t> colors) const;

    int m_tileColumns;
    std::vector<Tile> m_tiles;
    std::vector<std::unique_ptr<Samples>> m_samples; // one for each thread; new memory would cost more than the drawing
    Image m_picture;
    JOxColor m_top{0.76f, 0.82f, 0.89f, 1}, m_bottom{0.96f, 0.97f, 0.98f, 1};
    Backdrop m_backdrop; // null: those colours

    Layer m_layer = Scene;
    float m_bias = 0;
    uint32_t m_texture = kNoTexture;
    std::vector<Vertex> m_vertices;
    std::vector<Triangle> m_triangles;
    std::vector<JOxSeenTexture> m_textures;
    size_t m_keptVertices = 0, m_keptTriangles = 0, m_keptTextures = 0;
    size_t m_distributed = 0; // so many triangles are in the tiles
};
