/*
 * Collects vertices and triangles, hands the triangles to square tiles by their bounds, and fills
 * the tiles separately at several samples a pixel before averaging them. The depth and texture
 * settings are copied into a triangle when it is added, so they have to be set first. Finish
 * redraws the tiles that changed, then cuts the lists back to what Keep marked. While its threads
 * run they share the triangles, vertices and textures for reading; each writes to its own Samples
 * and to the pixels of the tiles it took.
 */
#include "Jo/Rasterizer.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <thread>
#include <tuple>
#include <utility>
#include <vector>

namespace {
constexpr int kTileSize = 64; // pixels: small enough for the caches
constexpr float kFarthest = std::numeric_limits<float>::max();

uint32_t Blend(uint32_t below, uint32_t above, uint32_t alpha) // alpha of 256
{
    // Red and blue share one multiplication, since the byte between them leaves room: 255 * 256 is
    // 0xFF00 and stays within 16 bits. Alpha may be 256 at most, or 256 - alpha wraps around.
    const uint32_t redBlue = ((below & 0xFF00FF) * (256 - alpha) + (above & 0xFF00FF) * alpha) >> 8 & 0xFF00FF;
    const uint32_t green = ((below & 0xFF00) * (256 - alpha) + (above & 0xFF00) * alpha) >> 8 & 0xFF00;
    return 0xFF000000u | redBlue | green;
}

// A colour that is multiplied with its alpha, and shows only so many 256ths of that.
uint32_t Cover(uint32_t below, uint32_t above, uint32_t part)
{
    // Alpha 255 with part 256 gives 255 here, so rest is 1 and a channel sums to at most 255 * 256
    // + 255 = 65535, which just fits. That holds only while no channel of the upper colour exceeds
    // its alpha.
    const uint32_t rest = 256 - ((above >> 24) * 257 * part >> 16);
    const uint32_t redBlue = ((below & 0xFF00FF) * rest + (above & 0xFF00FF) * part) >> 8 & 0xFF00FF;
    const uint32_t green = ((below & 0xFF00) * rest + (above & 0xFF00) * part) >> 8 & 0xFF00;
    return 0xFF000000u | redBlue | green;
}

// What a picture shows on a surface, by the light on that: half of its range is plain light.
uint32_t LightUp(uint32_t picture, uint32_t light)
{
    const auto channel = [&](int shift) {
        // Light of 192 turns a channel of 100 into 150, and 128 leaves it as it is. The cap at the
        // picture's alpha keeps the result a multiplied colour, as Cover needs.
        const uint32_t lit = (picture >> shift & 0xFF) * (light >> shift & 0xFF) / 128;
        return std::min(lit, picture >> 24) << shift;
    };
    return (picture & 0xFF000000) | channel(16) | channel(8) | channel(0);
}

bool IsSurface(JOxRasterizer::Kind kind)
{
    return kind == JOxRasterizer::Kind::Surface || kind == JOxRasterizer::Kind::Blank;
}

// The tile at a place; −1 before the first one.
inline int16_t TileAt(float place)
{
    constexpr float kMost = std::numeric_limits<int16_t>::max();
    // Adding 1 before the cut and taking it off afterwards rounds down below zero: a place of −10
    // becomes 0.95, then 0, then −1, where a plain cut would give tile 0. The clamp comes before
    // the conversion, so distant places stay within int16_t.
    return int16_t(int(std::clamp(place * (1.0f / (kTileSize * JOxRasterizer::kSamples)) + 1, 0.0f, kMost)) - 1);
}

// The first sample whose centre lies after the place.
inline int FirstAfter(double place, int least, int most)
{
    // A place of 2.3 gives sample 2, whose centre is 2.5; a place of 2.5 gives 3. Used for both
    // the start and the end of a span, this gives a centre on a shared edge to just one of two
    // adjoining spans.
    return int(std::clamp<double>(place + 0.5, least, most));
}
} // namespace

JOxRasterizer::JOxRasterizer(int width, int height)
    : m_tileColumns((width + kTileSize - 1) / kTileSize),
      m_tiles(size_t(m_tileColumns) * ((height + kTileSize - 1) / kTileSize)), m_picture(width, height)
{
}

// Stays out of the header, which only declares Samples: deleting what the unique_ptrs hold needs
// the whole type.
JOxRasterizer::~JOxRasterizer() = default;

void JOxRasterizer::SetBackground(const JOxColor& top, const JOxColor& bottom)
{
    m_top = top;
    m_bottom = bottom;
    // Picks the overload with an empty Backdrop, which makes GetBackground fall back on the two
    // colours and marks the tiles for redrawing.
    SetBackground({});
}

void JOxRasterizer::SetBackground(Backdrop backdrop)
{
    m_backdrop = std::move(backdrop);
    for (Tile& tile : m_tiles)
        tile.isDone = false;
}

void JOxRasterizer::Clear()
{
    // The tiles hold numbers of triangles, and those hold numbers of vertices and textures, so
    // they have to be emptied together. Layer, bias and background stay as they were set.
    for (Tile& tile : m_tiles) {
        tile.triangles.clear();
        tile.kept = 0;
        tile.isDone = false;
    }
    m_vertices.clear();
    m_triangles.clear();
    m_textures.clear();
    m_texture = kNoTexture;
    m_keptVertices = m_keptTriangles = m_keptTextures = m_distributed = 0;
}

// --- Taking in -------------------------------------------------------------------------------------------------------

void JOxRasterizer::SetDepth(Layer layer, float bias)
{
    m_layer = layer;
    m_bias = bias;
}

void JOxRasterizer::SetTexture(std::optional<JOxSeenTexture> texture)
{
    // The size before push_back is the number that the new texture gets.
    m_texture = texture ? static_cast<uint32_t>(m_textures.size()) : kNoTexture;
    if (texture)
        m_textures.push_back(*std::move(texture));
}

uint32_t JOxRasterizer::AddVertex(const Vertex& vertex)
{
    m_vertices.push_back(vertex);
    // The number holds until Clear, or until Finish if Keep wasn't called after the vertex was
    // added.
    return static_cast<uint32_t>(m_vertices.size() - 1);
}

void JOxRasterizer::AddTriangle(Kind kind, uint32_t a, uint32_t b, uint32_t c)
{
    const Vertex &first = m_vertices[a], &second = m_vertices[b], &third = m_vertices[c];
    const auto isPlaced = [](const Vertex& vertex) {
        return std::isfinite(vertex.x) && std::isfinite(vertex.y) && std::isfinite(vertex.depth);
    };
    // A NaN would get through the clamp in TileAt, and its conversion to int is undefined.
    if (!isPlaced(first) || !isPlaced(second) || !isPlaced(third))
        return; // too far away for numbers
    // The first corner decides for the whole triangle, and Fill takes its alpha from there too, so
    // the three corners should agree in alpha.
    const bool isTransparent = (first.color >> 24) < 255;
    m_triangles.push_back({{a, b, c},
                           m_texture,
                           m_bias,
                           (first.depth + second.depth + third.depth) / 3,
                           TileAt(std::min(std::min(first.x, second.x), third.x)),
                           TileAt(std::min(std::min(first.y, second.y), third.y)),
                           TileAt(std::max(std::max(first.x, second.x), third.x)),
                           TileAt(std::max(std::max(first.y, second.y), third.y)),
                           m_layer,
                           kind,
                           isTransparent});
    // A partly translucent texture needs two passes: this triangle draws its opaque spots and sets
    // their depth, and the copy adds the translucent ones in sorted order. CountTriangles
    // therefore grows by two.
    if (m_texture != kNoTexture && !isTransparent && !m_textures[m_texture].IsOpaque()) {
        m_triangles.push_back(m_triangles.back());
        m_triangles.back().isTransparent = true;
    }
}

void JOxRasterizer::MakeFace(size_t first)
{
    // Corners between depths 0.2 and 0.6 give every triangle of the face the middle 0.4. With the
    // same layer and bias they then stay together in the sort of DrawTriangles, and no other face
    // gets in between.
    float nearest = kFarthest, farthest = -kFarthest;
    for (size_t i = first; i < m_triangles.size(); ++i)
        for (const uint32_t corner : m_triangles[i].corner) {
            nearest = std::min(nearest, m_vertices[corner].depth);
            farthest = std::max(farthest, m_vertices[corner].depth);
        }
    for (size_t i = first; i < m_triangles.size(); ++i)
        m_triangles[i].middle = (nearest + farthest) / 2;
}

void JOxRasterizer::Add(const JOxRasterizer& other)
{
    // The offsets have to be read before anything is appended: with 10 vertices already here,
    // corner 3 of the other becomes 13. The other must be a different object, since a vector can't
    // insert a range of itself.
    const auto firstVertex = static_cast<uint32_t>(m_vertices.size());
    const auto firstTexture = static_cast<uint32_t>(m_textures.size());
    const size_t firstTriangle = m_triangles.size();
    m_vertices.insert(m_vertices.end(), other.m_vertices.begin(), other.m_vertices.end());
    m_triangles.insert(m_triangles.end(), other.m_triangles.begin(), other.m_triangles.end());
    m_textures.insert(m_textures.end(), other.m_textures.begin(), other.m_textures.end());
    for (size_t i = firstTriangle; i < m_triangles.size(); ++i) {
        for (uint32_t& corner : m_triangles[i].corner)
            corner += firstVertex;
        if (m_triangles[i].texture != kNoTexture)
            m_triangles[i].texture += firstTexture;
    }
}

void JOxRasterizer::Distribute()
{
    const int lastColumn = m_tileColumns - 1, lastRow = int(m_tiles.size()) / std::max(m_tileColumns, 1) - 1;
    // Goes on where the last call stopped, so it can be called at any time without entering a
    // triangle twice. Numbers are appended in rising order, which keeps the order of drawing
    // within a tile. Bounds wholly outside the picture give an empty loop.
    for (; m_distributed < m_triangles.size(); ++m_distributed) {
        const Triangle& triangle = m_triangles[m_distributed];
        const int left = std::max<int>(triangle.left, 0), right = std::min<int>(triangle.right, lastColumn);
        for (int row = std::max<int>(triangle.top, 0); row <= std::min<int>(triangle.bottom, lastRow); ++row)
            for (int column = left; column <= right; ++column)
                m_tiles[size_t(row) * m_tileColumns + column].triangles.push_back(uint32_t(m_distributed));
    }
}

void JOxRasterizer::Keep()
{
    // The tiles must hold everything that was added before their sizes are taken as the kept
    // counts; Finish cuts tiles and lists to these, and they have to describe the same triangles.
    Distribute();
    for (Tile& tile : m_tiles)
        if (tile.kept < tile.triangles.size()) {
            tile.kept = tile.triangles.size();
            tile.isDone = false;
        }
    m_keptVertices = m_vertices.size();
    m_keptTriangles = m_triangles.size();
    m_keptTextures = m_textures.size();
}

// --- Filling ---------------------------------------------------------------------------------------------------------

// Those of one tile.
struct JOxRasterizer::Samples
{
    static constexpr int kWidth = kTileSize * JOxRasterizer::kSamples;

    // Counted in samples, with right and bottom just outside. Fill cuts its spans to these bounds,
    // while the rows of the buffers stay kWidth apart even for a narrow tile.
    int left, top, right, bottom; // in the picture
    std::vector<uint32_t> colors = std::vector<uint32_t>(kWidth * kWidth);
    std::vector<float> depths = std::vector<float>(kWidth * kWidth);
    uint32_t background[kTileSize][kTileSize]; // pixels

    void Fill(const Vertex& a, const Vertex& b, const Vertex& c, const Triangle& triangle,
              const JOxSeenTexture* texture);
    // While this is set, Fill lowers the depths and leaves the colours alone.
    bool onlyMarksDepth = false;
    uint32_t GetPixel(int x, int y) const; // in the tile
};

// Colours that are translucent here and there. The opaque ones hide what is drawn later, the others are drawn after all
// that they let shine through.
static void FillPartly(const uint32_t* seen, int count, bool isTransparent, uint32_t alpha, uint32_t* color,
                       float* depth, float z, float zX)
{
    for (int i = 0; i < count; ++i) {
        const float own = z + i * zX;
        if (own > depth[i])
            continue;
        const bool isOpaque = seen[i] >> 24 == 0xFF;
        // With alpha 256 the opaque spots were already drawn by the triangle's opaque twin, so
        // they are left out here. With less there is no twin, and they are blended as well. The
        // depth isn't changed in this branch.
        if (isTransparent && (!isOpaque || alpha < 256))
            color[i] = Cover(color[i], seen[i], alpha);
        else if (!isTransparent && isOpaque) {
            color[i] = seen[i];
            depth[i] = own;
        }
    }
}

void JOxRasterizer::Samples::Fill(const Vertex& a, const Vertex& b, const Vertex& c, const Triangle& triangle,
                                  const JOxSeenTexture* texture)
{
    const double abx = b.x - a.x, aby = b.y - a.y, acx = c.x - a.x, acy = c.y - a.y;
    const double area = abx * acy - acx * aby;
    // Without an area there is no plane to compute. A negative one is fine: its sign cancels out
    // in the slopes, so triangles are filled whichever way they wind.
    if (area == 0)
        return;

    // Planes over the picture for the depth and, where the corners differ, the colour.
    const auto slopes = [&, byArea = 1 / area](double atA, double atB, double atC, double& alongX, double& alongY) {
        // For corners (0,0), (4,0) and (0,2) with the values 0, 8 and 6 the area is 8, which gives
        // 2 along x and 3 along y.
        alongX = ((atB - atA) * acy - (atC - atA) * aby) * byArea;
        alongY = ((atC - atA) * abx - (atB - atA) * acx) * byArea;
    };
    double depthX, depthY;
    slopes(a.depth, b.depth, c.depth, depthX, depthY);
    // Steep faces step back, so that the lines along them are whole.
    const double steep = IsSurface(triangle.kind) ? 3.5 * std::max(std::abs(depthX), std::abs(depthY)) : 0;
    // A tilt of 0.001 a sample moves a surface back by 0.0035. The cap of 0.005 stops one seen
    // almost from its edge from sinking far behind its neighbours.
    const double depthAtA = a.depth + triangle.bias + std::min(steep, 5e-3);

    // Colours count in 65536ths; a sliver too thin for them is plain.
    constexpr double kUnit = 65536, kSteepestColor = 255;
    double channel[3], channelX[3] = {}, channelY[3] = {};
    bool isPlain = a.color == b.color && b.color == c.color;
    for (int i = 0; i < 3 && !isPlain; ++i) {
        const auto value = [&](const Vertex& vertex) { return double(vertex.color >> 8 * i & 0xFF); };
        channel[i] = value(a) + 0.5;
        slopes(value(a), value(b), value(c), channelX[i], channelY[i]);
        // One channel that is too steep ends the loop and gives the whole triangle the colour of
        // its first corner.
        isPlain = std::abs(channelX[i]) > kSteepestColor || std::abs(channelY[i]) > kSteepestColor;
    }

    // Between the long side, from the highest to the lowest corner, and the two short ones.
    const Vertex *high = &a, *middle = &b, *low = &c;
    if (high->y > middle->y)
        std::swap(high, middle);
    if (middle->y > low->y)
        std::swap(middle, low);
    if (high->y > middle->y)
        std::swap(high, middle);
    const auto slope = [](const Vertex& p, const Vertex& q) {
        // A level side has no slope to divide for; with 0, a row exactly on it starts from the
        // middle corner.
        return q.y > p.y ? (double(q.x) - p.x) / (double(q.y) - p.y) : 0;
    };
    const double longSlope = slope(*high, *low), upperSlope = slope(*high, *middle), lowerSlope = slope(*middle, *low);
    const int lastRow = FirstAfter(low->y, top, bottom);
    // Maps 255 to exactly 256, the value that FillPartly takes for opaque, and 128 to 128.
    const uint32_t alpha = (a.color >> 24) * 256 / 255;
    for (int row = FirstAfter(high->y, top, bottom); row < lastRow; ++row) {
        const double y = row + 0.5;
        const double one = high->x + (y - high->y) * longSlope;
        const double other =
            y < middle->y ? high->x + (y - high->y) * upperSlope : middle->x + (y - middle->y) * lowerSlope;
        // The middle corner may lie on either side of the long one, so the two crossings are put
        // in order first.
        const int first = FirstAfter(std::min(one, other), left, right),
                  last = FirstAfter(std::max(one, other), left, right);
        if (first >= last)
            continue;
        uint32_t* color = &colors[size_t(row - top) * kWidth + (first - left)];
        float* depth = &depths[size_t(row - top) * kWidth + (first - left)];
        const double dx = first + 0.5 - a.x, dy = y - a.y;
        // Computed anew from corner a in each row, so rounding errors don't add up from row to
        // row.
        const auto z = float(depthAtA + depthX * dx + depthY * dy), zX = float(depthX);
        int32_t shade[3] = {}, shadeX[3] = {};
        for (int i = 0; i < 3 && !isPlain; ++i) {
            // 255.9 * 65536 stays below 2^24, so a shade can't start a row outside its byte.
            shade[i] = int32_t(std::clamp(channel[i] + channelX[i] * dx + channelY[i] * dy, 0.0, 255.9) * kUnit);
            shadeX[i] = int32_t(channelX[i] * kUnit);
        }
        const int count = last - first;
        if (onlyMarksDepth) {
            constexpr float kSlack = 1e-6f; // so that the same surface passes afterwards, however it is rounded
            for (int i = 0; i < count; ++i)
                depth[i] = std::min(depth[i], z + i * zX + kSlack);
            continue;
        }
        // In the scene this relies on DrawTriangles, which puts hidden lines off until the opaque
        // triangles have set their depths. Where nothing lies in front the depth is still
        // kFarthest, and the line isn't drawn.
        if (triangle.kind == Kind::HiddenLine) {
            constexpr float kOnIt = 3e-4f; // so near, a highlight lies on the line, and hides nothing
            for (int i = 0; i < count; ++i)
                if (z + i * zX > depth[i] + kOnIt)
                    color[i] = a.color;
            continue;
        }
        const auto fill = [&](const auto& colorAt) {
            if (triangle.isTransparent) {
                // The depth stays untouched, so a translucent triangle hides nothing drawn after
                // it; the right result depends on drawing from back to front.
                for (int i = 0; i < count; ++i)
                    if (z + i * zX <= depth[i])
                        color[i] = Blend(color[i], colorAt(i), alpha);
                return;
            }
            for (int i = 0; i < count; ++i) {
                const float own = z + i * zX;
                // Equal depth passes, so of two opaque triangles at the same depth the later one
                // shows.
                const bool isNearer = own <= depth[i];
                color[i] = isNearer ? colorAt(i) : color[i];
                depth[i] = isNearer ? own : depth[i];
            }
        };
        const auto shadeAt = [&](int i) {
            // The whole part of a shade lies in bits 16 to 23, which is already the place of red;
            // green moves down by 8 and blue by 16.
            return 0xFF000000u | ((shade[2] + i * shadeX[2]) & 0xFF0000) | ((shade[1] + i * shadeX[1]) >> 8 & 0xFF00) |
                   ((shade[0] + i * shadeX[0]) >> 16 & 0xFF);
        };
        if (texture) {
            // Large enough for any span, since a span is cut to the tile and a tile is at most
            // kWidth samples wide.
            uint32_t seen[kWidth];
            texture->GetRow(first + 0.5, y, count, seen);
            if (texture->CoversSurface())
                for (int i = 0; i < count; ++i)
                    seen[i] = LightUp(seen[i], isPlain ? a.color : shadeAt(i));
            if (texture->IsOpaque())
                fill([&](int i) { return seen[i]; });
            else
                FillPartly(seen, count, triangle.isTransparent, alpha, color, depth, z, zX);
        } else if (triangle.kind == Kind::Blank) {
            // The background is stored by pixels, hence the division: sample row 7 of the tile
            // reads pixel row 2. The depth is written as for other surfaces, which is how a blank
            // one hides things.
            const uint32_t* behind = background[(row - top) / JOxRasterizer::kSamples];
            fill([&](int i) { return behind[(first - left + i) / JOxRasterizer::kSamples]; });
        } else if (isPlain)
            fill([&](int) { return a.color; });
        else
            fill(shadeAt);
    }
}

uint32_t JOxRasterizer::Samples::GetPixel(int x, int y) const
{
    uint32_t redBlue = 0, green = 0; // sums; those of red and blue leave each other room
    for (int row = 0; row < JOxRasterizer::kSamples; ++row) {
        const uint32_t* sample =
            &colors[(size_t(y) * JOxRasterizer::kSamples + row) * kWidth + size_t(x) * JOxRasterizer::kSamples];
        for (int i = 0; i < JOxRasterizer::kSamples; ++i) {
            // Nine samples add up to at most 2295 a channel, so the sum of blue never reaches that
            // of red 16 bits above.
            redBlue += sample[i] & 0xFF00FF;
            green += sample[i] >> 8 & 0xFF;
        }
    }
    constexpr uint32_t kCount = JOxRasterizer::kSamples * JOxRasterizer::kSamples;
    // Adding half the count rounds to the nearest: three white samples of nine on black give (765
    // + 4) / 9 = 85.
    const auto average = [](uint32_t sum) { return (sum + kCount / 2) / kCount; };
    return 0xFF000000u | average(redBlue >> 16) << 16 | average(green) << 8 | average(redBlue & 0xFFFF);
}

void JOxRasterizer::GetBackground(int x, int y, std::span<uint32_t> colors) const
{
    if (m_backdrop)
        return m_backdrop(x, y, colors);
    // Every fourth pixel of a row is the same. Neighbours are rounded differently, so that no bands show.
    static constexpr float kRounding[4][4] = {{0, 8, 2, 10}, {12, 4, 14, 6}, {3, 11, 1, 9}, {15, 7, 13, 5}};
    const float t = (y + 0.5f) / m_picture.height;
    for (size_t i = 0; i < std::min<size_t>(colors.size(), 4); ++i) {
        // Runs from 1/32 to 31/32, so a channel of 100.5 becomes 101 in half of the 16 positions
        // and 100 in the others, while 255 never spills over into the next byte.
        const float rounding = (kRounding[y % 4][(size_t(x) + i) % 4] + 0.5f) / 16;
        const auto channel = [&](float top, float bottom) {
            return uint32_t(std::clamp(top + (bottom - top) * t, 0.0f, 1.0f) * 255 + rounding);
        };
        colors[i] = 0xFF000000u | channel(m_top.red, m_bottom.red) << 16 | channel(m_top.green, m_bottom.green) << 8 |
                    channel(m_top.blue, m_bottom.blue);
    }
    for (size_t i = 4; i < colors.size(); ++i)
        colors[i] = colors[i - 4];
}

void JOxRasterizer::DrawTriangle(const Triangle& triangle, Samples& samples) const
{
    samples.Fill(m_vertices[triangle.corner[0]], m_vertices[triangle.corner[1]], m_vertices[triangle.corner[2]],
                 triangle, triangle.texture == kNoTexture ? nullptr : &m_textures[triangle.texture]);
}

void JOxRasterizer::DrawTriangles(const Tile& tile, Samples& samples) const
{
    // In each layer opaque things first, then what lets them shine through, from the back to the front. What wins at
    // equal depth comes last: two that lie on each other can't be told apart by the depths of their triangles.
    std::fill(samples.depths.begin(), samples.depths.end(), kFarthest);
    // Opaque triangles of the scene are drawn straight away in the order of adding, as the depth
    // buffer sorts them out; just the others need the sort.
    std::vector<const Triangle*> later;
    for (const uint32_t number : tile.triangles)
        if (const Triangle& triangle = m_triangles[number];
            triangle.layer != Scene || triangle.isTransparent || triangle.kind == Kind::HiddenLine)
            later.push_back(&triangle);
        else
            DrawTriangle(triangle, samples);
    const auto order = [](const Triangle* triangle) {
        // The signs put the farthest first: middles of 0.6 and 0.4 become −0.6 and −0.4, so 0.6 is
        // drawn before 0.4. Bias counts before the middle, so what has a larger bias is drawn
        // earlier whatever its depth.
        return triangle->isTransparent ? std::tuple(triangle->layer, true, -triangle->bias, -triangle->middle)
                                       : std::tuple(triangle->layer, false, 0.0f, 0.0f);
    };
    std::stable_sort(later.begin(), later.end(),
                     [&](const Triangle* a, const Triangle* b) { return order(a) < order(b); });
    bool isMarked = false;
    for (Layer layer = Scene; const Triangle* triangle : later) {
        // Fresh depths at each change of layer let the new one cover whatever the earlier ones
        // drew. Starting with Scene keeps the depths that the opaque triangles above have just
        // left.
        if (std::exchange(layer, triangle->layer) != triangle->layer)
            std::fill(samples.depths.begin(), samples.depths.end(), kFarthest);
        // Handles that lie over the scene let it shine through, but not their own insides.
        if (layer == AlwaysVisible && triangle->isTransparent && !std::exchange(isMarked, true)) {
            // Marks the nearest translucent depth once for the whole layer, before any of it is
            // coloured; farther parts then fail the depth test. Textured triangles are left out,
            // because they would mark their whole area, even where the texture shows nothing.
            samples.onlyMarksDepth = true;
            for (const Triangle* other : later)
                if (other->layer == AlwaysVisible && other->isTransparent && other->texture == kNoTexture)
                    DrawTriangle(*other, samples);
            samples.onlyMarksDepth = false;
        }
        DrawTriangle(*triangle, samples);
    }
}

void JOxRasterizer::DrawTile(size_t index, Samples& samples)
{
    // With three columns, tile 7 is in column 1 and row 2, so it starts at pixel (64, 128).
    const int left = int(index % m_tileColumns) * kTileSize, top = int(index / m_tileColumns) * kTileSize;
    const int right = std::min(m_picture.width, left + kTileSize), bottom = std::min(m_picture.height, top + kTileSize);
    const Tile& tile = m_tiles[index];
    for (int y = top; y < bottom; ++y) {
        const std::span background(samples.background[y - top], size_t(right - left));
        // Written to the samples as well as the picture, because blank surfaces still need it
        // after other triangles have been drawn over it.
        GetBackground(left, y, background);
        std::ranges::copy(background, &m_picture.At(left, y));
    }
    if (tile.triangles.empty())
        return;

    samples.left = left * JOxRasterizer::kSamples;
    samples.top = top * JOxRasterizer::kSamples;
    samples.right = right * JOxRasterizer::kSamples;
    samples.bottom = bottom * JOxRasterizer::kSamples;
    for (int row = samples.top; row < samples.bottom; ++row) {
        uint32_t* sample = &samples.colors[size_t(row - samples.top) * Samples::kWidth];
        for (int x = left; x < right; ++x) {
            // Starting from the fresh background means that nothing is left over from the tile
            // which used these samples before.
            const uint32_t color = m_picture.At(x, row / JOxRasterizer::kSamples);
            for (int i = 0; i < JOxRasterizer::kSamples; ++i)
                *sample++ = color;
        }
    }
    DrawTriangles(tile, samples);
    for (int y = top; y < bottom; ++y)
        for (int x = left; x < right; ++x)
            m_picture.At(x, y) = samples.GetPixel(x - left, y - top);
}

bool JOxRasterizer::Hides(const Vertex& place)
{
    // Written as a negation so that NaN coordinates also end here. Past this point the place is
    // inside the picture, and its tile exists.
    if (!(place.x >= 0 && place.y >= 0 && place.x < float(m_picture.width * kSamples) &&
          place.y < float(m_picture.height * kSamples)))
        return false;
    Distribute();
    if (m_samples.empty())
        m_samples.push_back(std::make_unique<Samples>());
    Samples& samples = *m_samples.front(); // only the one at the place
    // Shrinks the area to one sample, so Fill touches just the first entry of the buffers. The
    // colour it leaves there does no harm, since DrawTile sets the colours anew.
    samples.left = int(place.x);
    samples.top = int(place.y);
    samples.right = samples.left + 1;
    samples.bottom = samples.top + 1;
    samples.depths.front() = kFarthest;
    const auto reaches = [&](const Triangle& triangle, float Vertex::* axis) {
        const auto [least, most] =
            std::minmax({m_vertices[triangle.corner[0]].*axis, m_vertices[triangle.corner[1]].*axis,
                         m_vertices[triangle.corner[2]].*axis});
        // A cheap test of the bounds, with one sample to spare, before the triangle is set up in
        // Fill.
        return least <= place.*axis + 1 && most >= place.*axis - 1;
    };
    for (const uint32_t number : m_tiles[size_t(TileAt(place.y)) * m_tileColumns + TileAt(place.x)].triangles)
        if (const Triangle& triangle = m_triangles[number]; triangle.layer == Scene && !triangle.isTransparent &&
                                                            IsSurface(triangle.kind) && reaches(triangle, &Vertex::x) &&
                                                            reaches(triangle, &Vertex::y))
            DrawTriangle(triangle, samples);
    return samples.depths.front() < place.depth;
}

const Image& JOxRasterizer::Finish()
{
    Distribute();
    std::vector<size_t> changed;
    size_t triangleCount = 0;
    // Tiles left out keep their pixels from the last picture, which still show exactly the kept
    // triangles.
    for (size_t i = 0; i < m_tiles.size(); ++i)
        if (const Tile& tile = m_tiles[i]; !tile.isDone || tile.triangles.size() > tile.kept) {
            changed.push_back(i);
            triangleCount += tile.triangles.size();
        }

    std::atomic<size_t> next = 0;
    const auto work = [&](Samples& samples) {
        // The shared counter gives each tile to one thread, and a thread with easy tiles simply
        // takes more of them.
        for (size_t i; (i = next++) < changed.size();)
            DrawTile(changed[i], samples);
    };
    {
        // A thread takes as long to start as a few empty tiles, or some hundred triangles.
        const size_t worthwhile = changed.size() / 4 + triangleCount / 500;
        // 40 tiles with 5000 triangles are worth 10 + 10 = 20 threads, if there are as many cores.
        // An unknown number of cores counts as 0; this thread then does the work alone, and still
        // needs one Samples.
        const size_t count = std::min({size_t(std::thread::hardware_concurrency()), changed.size(), worthwhile});
        while (m_samples.size() < std::max<size_t>(count, 1))
            m_samples.push_back(std::make_unique<Samples>());
        // Leaving the block joins the threads, which has to happen before the lists they read are
        // cut below.
        std::vector<std::jthread> helpers;
        for (size_t i = 1; i < count; ++i)
            helpers.emplace_back(work, std::ref(*m_samples[i]));
        work(*m_samples.front());
    }

    for (const size_t i : changed) {
        Tile& tile = m_tiles[i];
        // With 5 kept of 8 triangles the picture now shows 3 that are about to go, so the tile
        // isn't done and the next Finish draws it once more.
        tile.isDone = tile.triangles.size() == tile.kept;
        tile.triangles.resize(tile.kept);
    }
    m_vertices.resize(m_keptVertices);
    m_triangles.resize(m_keptTriangles);
    // Uses erase because resize would need a default constructor for the textures.
    m_textures.erase(m_textures.begin() + ptrdiff_t(m_keptTextures), m_textures.end());
    // The current texture may just have been erased, so it has to be set again for the next
    // picture.
    m_texture = kNoTexture;
    m_distributed = m_keptTriangles;
    return m_picture;
}
