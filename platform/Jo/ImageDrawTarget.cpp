#include "Jo/ImageDrawTarget.h"

#include "Jo/TextLayout.h"

#include <cairo.h>

#include <thread>

namespace {
constexpr int kSamples = 3;   // in each direction of a pixel
constexpr int kTileSize = 64; // pixels: small enough for the caches

// Depths are compared after a shift: lines lie a little before the faces that they bound, and each step of priority
// puts things a little further to the front.
constexpr float kLineBias = -2e-5f;
constexpr float kPriorityBias = -1e-5f;

uint32_t Pack(const JOxColor& color, float light = 1, float shine = 0)
{
    const auto channel = [&](float value) {
        return static_cast<uint32_t>(std::clamp(value * light + shine, 0.0f, 1.0f) * 255 + 0.5f);
    };
    return static_cast<uint32_t>(std::clamp(color.alpha, 0.0f, 1.0f) * 255 + 0.5f) << 24 | channel(color.red) << 16 |
           channel(color.green) << 8 | channel(color.blue);
}

// Light from the upper left behind the viewer, a weaker one from the right, and what the surroundings give back.
struct Lighting
{
    PkGeVector3d key, fill, half, up, toViewer;

    explicit Lighting(const JOxViewTransform& view)
        : key((-view.direction + view.up * 0.9 - view.right * 0.55).normal()),
          fill((-view.direction * 0.6 + view.right + view.up * 0.1).normal()), half((key - view.direction).normal()),
          up(view.up), toViewer(-view.direction)
    {
    }

    uint32_t Shade(const JOxMaterial& material, PkGeVector3d normal) const
    {
        if (normal.dotProduct(toViewer) < 0)
            normal.negate(); // the inside of an open body is lit as well
        const double diffuse =
            0.58 * std::max(0.0, normal.dotProduct(key)) + 0.14 * std::max(0.0, normal.dotProduct(fill));
        const double ambient = 0.54 + 0.08 * normal.dotProduct(up);
        const double shine = material.GetShininess() * std::pow(std::max(0.0, normal.dotProduct(half)), 40.0);
        return Pack(material.GetColor(), float(ambient + diffuse), float(shine));
    }
};

uint32_t Blend(uint32_t below, uint32_t above, uint32_t alpha) // alpha of 256
{
    const uint32_t redBlue = ((below & 0xFF00FF) * (256 - alpha) + (above & 0xFF00FF) * alpha) >> 8 & 0xFF00FF;
    const uint32_t green = ((below & 0xFF00) * (256 - alpha) + (above & 0xFF00) * alpha) >> 8 & 0xFF00;
    return 0xFF000000u | redBlue | green;
}
} // namespace

JOxImageDrawTarget::JOxImageDrawTarget(int width, int height, const JOxCamera& camera)
    : m_width(width), m_height(height), m_view(camera.GetTransform(width, height)),
      m_tileColumns((width + kTileSize - 1) / kTileSize),
      m_tiles(size_t(m_tileColumns) * ((height + kTileSize - 1) / kTileSize)), m_picture(width, height)
{
    const auto* world = dynamic_cast<const JOxWorldCamera*>(&camera);
    m_depthRange = world ? world->GetDistance() * 2 : 1;
}

void JOxImageDrawTarget::SetBackground(const JOxColor& top, const JOxColor& bottom)
{
    m_top = top;
    m_bottom = bottom;
    for (Tile& tile : m_tiles)
        tile.isDone = false;
}

// --- Taking in -------------------------------------------------------------------------------------------------------

float JOxImageDrawTarget::DepthOf(double distance, const JOxViewTransform& view) const
{
    // In a perspective the inverse distance is what changes evenly over the picture.
    return static_cast<float>(view.IsPerspective() ? 1 - view.targetDistance / (2 * distance)
                                                   : distance / m_depthRange);
}

JOxImageDrawTarget::Vertex JOxImageDrawTarget::MakeVertex(const PkGePoint3d& device, const JOxViewTransform& view,
                                                          uint32_t color) const
{
    return {float(device.x * kSamples), float(device.y * kSamples), DepthOf(device.z, view), color};
}

JOxImageDrawTarget::Layer JOxImageDrawTarget::CurrentLayer() const
{
    return GetState().view ? OtherCamera : GetState().isAlwaysVisible ? AlwaysVisible : Scene;
}

float JOxImageDrawTarget::CurrentBias() const
{
    return GetState().depthPriority * kPriorityBias;
}

void JOxImageDrawTarget::AddTriangle(uint32_t a, uint32_t b, uint32_t c, float bias, Layer layer)
{
    const bool isTransparent = (m_vertices[a].color >> 24) < 255;
    m_triangles.push_back({{a, b, c}, bias, layer, isTransparent});
}

void JOxImageDrawTarget::DrawTriangles(const JOxTriangles& triangles)
{
    const JOxDrawState& state = GetState();
    const JOxViewTransform& view = GetViewTransform();
    const Lighting lighting(view);
    const PkGeMatrix3d& matrix = state.modelingMatrix;
    // A point behind the eye has no place in a perspective picture.
    const double nearest = view.GetNearestDistance();
    const float bias = CurrentBias();
    const Layer layer = CurrentLayer();

    const uint32_t plain = Pack(state.material.GetColor());
    const bool isSmooth = state.isLit && !triangles.normals.empty();
    const auto first = static_cast<uint32_t>(m_vertices.size());
    std::vector<char> isBehind(triangles.points.size());
    for (size_t i = 0; i < triangles.points.size(); ++i) {
        const PkGePoint3d device = view.ToDevice(matrix * triangles.points[i]);
        isBehind[i] = device.z < nearest;
        m_vertices.push_back(MakeVertex(
            device, view, isSmooth ? lighting.Shade(state.material, (matrix * triangles.normals[i]).normal()) : plain));
    }
    for (size_t i = 0; i + 2 < triangles.corners.size(); i += 3) {
        const uint32_t a = triangles.corners[i], b = triangles.corners[i + 1], c = triangles.corners[i + 2];
        if (isBehind[a] || isBehind[b] || isBehind[c])
            continue;
        if (isSmooth || !state.isLit) {
            AddTriangle(first + a, first + b, first + c, bias, layer);
            continue;
        }
        const PkGePoint3d& p = triangles.points[a];
        const PkGeVector3d normal = matrix * (triangles.points[b] - p).crossProduct(triangles.points[c] - p);
        const uint32_t color = lighting.Shade(state.material, normal.normal());
        const auto flat = static_cast<uint32_t>(m_vertices.size());
        for (const uint32_t corner : {a, b, c}) {
            m_vertices.push_back(m_vertices[first + corner]);
            m_vertices.back().color = color;
        }
        AddTriangle(flat, flat + 1, flat + 2, bias, layer);
    }
}

void JOxImageDrawTarget::AddSegment(const Vertex& start, const Vertex& end, double halfWidth, float bias, Layer layer)
{
    // A rectangle along the line, a little longer so that a polyline has no gaps at its corners.
    const double dx = end.x - start.x, dy = end.y - start.y, length = std::hypot(dx, dy);
    const double ux = length > 0 ? dx / length * halfWidth : halfWidth, uy = length > 0 ? dy / length * halfWidth : 0;
    const double reach = 0.5;
    const auto first = static_cast<uint32_t>(m_vertices.size());
    const auto add = [&](const Vertex& at, double along, double across) {
        m_vertices.push_back(
            {float(at.x + ux * along - uy * across), float(at.y + uy * along + ux * across), at.depth, at.color});
    };
    add(start, -reach, 1);
    add(start, -reach, -1);
    add(end, reach, -1);
    add(end, reach, 1);
    AddTriangle(first, first + 1, first + 2, bias, layer);
    AddTriangle(first, first + 2, first + 3, bias, layer);
}

void JOxImageDrawTarget::DrawPolyline(std::span<const PkGePoint3d> points)
{
    const JOxDrawState& state = GetState();
    const JOxViewTransform& view = GetViewTransform();
    const double nearest = view.GetNearestDistance();
    const uint32_t color = Pack(state.color);
    const double halfWidth = std::max(state.lineStyle.width, 1.0f) * kSamples / 2.0;
    const float bias = CurrentBias() + kLineBias;
    const Layer layer = CurrentLayer();

    // Lengths of dashes and gaps in pixels.
    static const std::vector<double> kPatterns[] = {
        {}, {}, {9, 5}, {5, 4}, {1.5, 3}, {9, 3, 2, 3}, {9, 3, 2, 3, 2, 3}, {16, 6}};
    const auto pattern = static_cast<size_t>(state.lineStyle.pattern);
    const std::vector<double>& dashes = kPatterns[pattern < std::size(kPatterns) ? pattern : 1];
    size_t dash = 0;
    double left = dashes.empty() ? 0 : dashes[0] * kSamples;

    for (size_t i = 0; i + 1 < points.size(); ++i) {
        const PkGePoint3d from = view.ToDevice(state.modelingMatrix * points[i]);
        const PkGePoint3d to = view.ToDevice(state.modelingMatrix * points[i + 1]);
        if (from.z < nearest || to.z < nearest)
            continue;
        const Vertex start = MakeVertex(from, view, color), end = MakeVertex(to, view, color);
        if (dashes.empty()) {
            AddSegment(start, end, halfWidth, bias, layer);
            continue;
        }
        const double length = std::hypot(end.x - start.x, end.y - start.y);
        const auto at = [&](double along) {
            const auto t = static_cast<float>(length > 0 ? along / length : 0);
            return Vertex{start.x + (end.x - start.x) * t, start.y + (end.y - start.y) * t,
                          start.depth + (end.depth - start.depth) * t, color};
        };
        for (double done = 0; done < length;) {
            const double next = std::min(length, done + left);
            if (dash % 2 == 0)
                AddSegment(at(done), at(next), halfWidth, bias, layer);
            left -= next - done;
            done = next;
            if (left <= 0) {
                dash = (dash + 1) % dashes.size();
                left = dashes[dash] * kSamples;
            }
        }
    }
}

void JOxImageDrawTarget::DrawMarker(const PkGePoint3d& point, double pixels)
{
    const JOxViewTransform& view = GetViewTransform();
    const PkGePoint3d device = view.ToDevice(GetModelingMatrix() * point);
    const uint32_t color = Pack(GetState().color);
    const float bias = CurrentBias() + 2 * kLineBias;
    constexpr int kCorners = 20;
    const auto center = static_cast<uint32_t>(m_vertices.size());
    m_vertices.push_back(MakeVertex(device, view, color));
    for (int i = 0; i < kCorners; ++i) {
        const double angle = i * 2 * M_PI / kCorners;
        m_vertices.push_back(MakeVertex(
            {device.x + std::cos(angle) * pixels / 2, device.y + std::sin(angle) * pixels / 2, device.z}, view, color));
    }
    for (uint32_t i = 0; i < kCorners; ++i)
        AddTriangle(center, center + 1 + i, center + 1 + (i + 1) % kCorners, bias, CurrentLayer());
}

void JOxImageDrawTarget::DrawText(const PkGePoint3d& anchor, double pixelsRight, double pixelsUp,
                                  std::wstring_view text, const JOxTextStyle& style)
{
    PkGePoint3d device = GetViewTransform().ToDevice(GetModelingMatrix() * anchor);
    device.x += pixelsRight;
    device.y -= pixelsUp;
    m_labels.push_back({device, std::wstring(text), style, GetState().color});
}

// --- Drawing ---------------------------------------------------------------------------------------------------------

// Those of one tile.
struct JOxImageDrawTarget::Samples
{
    static constexpr int kWidth = kTileSize * kSamples;

    int left, top, right, bottom; // in the picture
    std::vector<uint32_t> colors = std::vector<uint32_t>(kWidth * kWidth);
    std::vector<float> depths = std::vector<float>(kWidth * kWidth);

    void Fill(const Vertex& a, const Vertex& b, const Vertex& c, const Triangle& triangle);
};

void JOxImageDrawTarget::Samples::Fill(const Vertex& a, const Vertex& b, const Vertex& c, const Triangle& triangle)
{
    const double abx = b.x - a.x, aby = b.y - a.y, acx = c.x - a.x, acy = c.y - a.y;
    const double area = abx * acy - acx * aby;
    if (area == 0)
        return;

    // Planes over the picture for the depth and, where the corners differ, the colour.
    const auto slopes = [&, byArea = 1 / area](double atA, double atB, double atC, double& alongX, double& alongY) {
        alongX = ((atB - atA) * acy - (atC - atA) * aby) * byArea;
        alongY = ((atC - atA) * abx - (atB - atA) * acx) * byArea;
    };
    double depthX, depthY;
    slopes(a.depth, b.depth, c.depth, depthX, depthY);
    // Steep faces step back, so that the lines along them are whole.
    const double steep = triangle.bias > kLineBias ? 3.5 * std::max(std::abs(depthX), std::abs(depthY)) : 0;
    const double depthAtA = a.depth + triangle.bias + std::min(steep, 5e-3);
    const bool isPlain = a.color == b.color && b.color == c.color;
    double channel[3] = {}, channelX[3] = {}, channelY[3] = {};
    for (int i = 0; i < 3 && !isPlain; ++i) {
        const auto value = [&](const Vertex& vertex) { return double(vertex.color >> 8 * i & 0xFF); };
        channel[i] = value(a);
        slopes(value(a), value(b), value(c), channelX[i], channelY[i]);
    }
    const auto colorAt = [&](double x, double y) {
        uint32_t color = 0xFF000000u;
        for (int i = 0; i < 3; ++i)
            color |= uint32_t(std::clamp(int(channel[i] + channelX[i] * x + channelY[i] * y), 0, 255)) << 8 * i;
        return color;
    };

    // Between the long side, from the highest to the lowest corner, and the two short ones.
    const Vertex *high = &a, *middle = &b, *low = &c;
    if (high->y > middle->y)
        std::swap(high, middle);
    if (middle->y > low->y)
        std::swap(middle, low);
    if (high->y > middle->y)
        std::swap(high, middle);
    const auto slope = [](const Vertex& p, const Vertex& q) {
        return q.y > p.y ? (double(q.x) - p.x) / (double(q.y) - p.y) : 0;
    };
    const double longSlope = slope(*high, *low), upperSlope = slope(*high, *middle), lowerSlope = slope(*middle, *low);
    const auto firstFrom = [](double place, int least, int most) { // the first sample whose centre isn't before it
        const double between = std::clamp<double>(place - 0.5, least, most);
        return int(between) + (between > int(between));
    };
    const int lastRow = firstFrom(low->y, top, bottom);
    const uint32_t alpha = (a.color >> 24) * 256 / 255;
    for (int row = firstFrom(high->y, top, bottom); row < lastRow; ++row) {
        const double y = row + 0.5;
        const double one = high->x + (y - high->y) * longSlope;
        const double other =
            y < middle->y ? high->x + (y - high->y) * upperSlope : middle->x + (y - middle->y) * lowerSlope;
        const int first = firstFrom(std::min(one, other), left, right),
                  last = firstFrom(std::max(one, other), left, right);
        uint32_t* color = &colors[size_t(row - top) * kWidth + (first - left)];
        float* depth = &depths[size_t(row - top) * kWidth + (first - left)];
        double z = depthAtA + depthX * (first + 0.5 - a.x) + depthY * (y - a.y);
        for (int x = first; x < last; ++x, ++color, ++depth, z += depthX) {
            if (z > *depth)
                continue;
            const uint32_t own = isPlain ? a.color : colorAt(x + 0.5 - a.x, y - a.y);
            if (triangle.isTransparent)
                *color = Blend(*color, own, alpha);
            else {
                *color = own;
                *depth = float(z);
            }
        }
    }
}

void JOxImageDrawTarget::Distribute()
{
    for (; m_distributed < m_triangles.size(); ++m_distributed) {
        const auto& corner = m_triangles[m_distributed].corner;
        const Vertex &a = m_vertices[corner[0]], &b = m_vertices[corner[1]], &c = m_vertices[corner[2]];
        const auto tilesBetween = [](float p, float q, float r, int count) {
            const auto tileAt = [&](float place) {
                return int(std::clamp(place / (kTileSize * kSamples) + 1, 0.0f, count + 1.0f)) - 1;
            };
            const auto [low, high] = std::minmax({p, q, r});
            return std::pair(std::max(tileAt(low), 0), std::min(tileAt(high), count - 1));
        };
        const auto [left, right] = tilesBetween(a.x, b.x, c.x, m_tileColumns);
        const auto [top, bottom] = tilesBetween(a.y, b.y, c.y, int(m_tiles.size()) / m_tileColumns);
        for (int row = top; row <= bottom; ++row)
            for (int column = left; column <= right; ++column)
                m_tiles[size_t(row) * m_tileColumns + column].triangles.push_back(uint32_t(m_distributed));
    }
}

void JOxImageDrawTarget::DrawTile(size_t index, Samples& samples)
{
    const int left = int(index % m_tileColumns) * kTileSize, top = int(index / m_tileColumns) * kTileSize;
    const int right = std::min(m_width, left + kTileSize), bottom = std::min(m_height, top + kTileSize);
    samples.left = left * kSamples;
    samples.top = top * kSamples;
    samples.right = right * kSamples;
    samples.bottom = bottom * kSamples;
    for (int row = samples.top; row < samples.bottom; ++row) {
        const float t = float(row) / (m_height * kSamples);
        const JOxColor back{m_top.red + (m_bottom.red - m_top.red) * t,
                            m_top.green + (m_bottom.green - m_top.green) * t,
                            m_top.blue + (m_bottom.blue - m_top.blue) * t, 1};
        std::fill_n(samples.colors.begin() + size_t(row - samples.top) * Samples::kWidth, Samples::kWidth, Pack(back));
    }
    std::fill(samples.depths.begin(), samples.depths.end(), std::numeric_limits<float>::max());

    // In each layer opaque things first, then what lets them shine through, from the back to the front.
    const auto draw = [&](const Triangle& triangle) {
        samples.Fill(m_vertices[triangle.corner[0]], m_vertices[triangle.corner[1]], m_vertices[triangle.corner[2]],
                     triangle);
    };
    std::vector<const Triangle*> later;
    for (const uint32_t number : m_tiles[index].triangles)
        if (const Triangle& triangle = m_triangles[number]; triangle.layer != Scene || triangle.isTransparent)
            later.push_back(&triangle);
        else
            draw(triangle);
    const auto order = [this](const Triangle* triangle) {
        const auto& corner = triangle->corner;
        const float depth = m_vertices[corner[0]].depth + m_vertices[corner[1]].depth + m_vertices[corner[2]].depth;
        return std::tuple(triangle->layer, triangle->isTransparent,
                          triangle->isTransparent ? -depth - 3 * triangle->bias : 0);
    };
    std::stable_sort(later.begin(), later.end(),
                     [&](const Triangle* a, const Triangle* b) { return order(a) < order(b); });
    for (Layer layer = Scene; const Triangle* triangle : later) {
        if (std::exchange(layer, triangle->layer) != triangle->layer)
            std::fill(samples.depths.begin(), samples.depths.end(), std::numeric_limits<float>::max());
        draw(*triangle);
    }

    for (int y = top; y < bottom; ++y)
        for (int x = left; x < right; ++x) {
            uint32_t redBlue = 0, green = 0; // sums; those of red and blue leave each other room
            for (int sy = 0; sy < kSamples; ++sy) {
                const uint32_t* sample =
                    &samples.colors[(size_t(y - top) * kSamples + sy) * Samples::kWidth + size_t(x - left) * kSamples];
                for (int sx = 0; sx < kSamples; ++sx) {
                    redBlue += sample[sx] & 0xFF00FF;
                    green += sample[sx] >> 8 & 0xFF;
                }
            }
            constexpr uint32_t kCount = kSamples * kSamples;
            const auto average = [](uint32_t sum) { return (sum + kCount / 2) / kCount; };
            m_picture.At(x, y) =
                0xFF000000u | average(redBlue >> 16) << 16 | average(green) << 8 | average(redBlue & 0xFFFF);
        }
}

Image JOxImageDrawTarget::Finish()
{
    Distribute();
    std::vector<size_t> changed;
    size_t triangleCount = 0;
    for (size_t i = 0; i < m_tiles.size(); ++i)
        if (const Tile& tile = m_tiles[i]; !tile.isDone || tile.triangles.size() > tile.kept) {
            changed.push_back(i);
            triangleCount += tile.triangles.size();
        }

    std::atomic<size_t> next = 0;
    const auto work = [&] {
        Samples samples;
        for (size_t i; (i = next++) < changed.size();)
            DrawTile(changed[i], samples);
    };
    {
        // A thread takes as long to start as a few empty tiles, or some hundred triangles.
        const size_t worthwhile = changed.size() / 4 + triangleCount / 500;
        const size_t count = std::min({size_t(std::thread::hardware_concurrency()), changed.size(), worthwhile});
        std::vector<std::jthread> helpers;
        for (size_t i = 1; i < count; ++i)
            helpers.emplace_back(work);
        work();
    }
    Image image = m_picture;
    DrawLabels(image);

    for (const size_t i : changed) {
        Tile& tile = m_tiles[i];
        tile.isDone = tile.triangles.size() == tile.kept;
        tile.triangles.resize(tile.kept);
    }
    m_vertices.resize(m_keptVertices);
    m_triangles.resize(m_keptTriangles);
    m_labels.resize(m_keptLabels);
    m_distributed = m_keptTriangles;
    return image;
}

void JOxImageDrawTarget::Keep()
{
    Distribute();
    for (Tile& tile : m_tiles)
        if (tile.kept < tile.triangles.size()) {
            tile.kept = tile.triangles.size();
            tile.isDone = false;
        }
    m_keptVertices = m_vertices.size();
    m_keptTriangles = m_triangles.size();
    m_keptLabels = m_labels.size();
}

void JOxImageDrawTarget::DrawLabels(Image& image) const
{
    if (m_labels.empty())
        return;
    cairo_surface_t* surface =
        cairo_image_surface_create_for_data(reinterpret_cast<unsigned char*>(image.pixels.data()), CAIRO_FORMAT_ARGB32,
                                            image.width, image.height, image.width * 4);
    cairo_t* cairo = cairo_create(surface);
    for (const Label& label : m_labels) {
        const JOxTextLayout layout(label.text, label.style);
        layout.Draw(cairo, label.device.x, label.device.y - layout.GetSize().cy, label.color);
    }
    cairo_destroy(cairo);
    cairo_surface_destroy(surface);
}
