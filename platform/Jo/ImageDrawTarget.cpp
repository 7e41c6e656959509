#include "Jo/ImageDrawTarget.h"

#include <cairo.h>
#include <pango/pangocairo.h>

#include <thread>

namespace {
constexpr int kSamples = 3; // in each direction of a pixel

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
            0.5 * std::max(0.0, normal.dotProduct(key)) + 0.26 * std::max(0.0, normal.dotProduct(fill));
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
    : m_width(width), m_height(height), m_view(camera.GetTransform(width, height))
{
    const auto* world = dynamic_cast<const JOxWorldCamera*>(&camera);
    m_depthRange = world ? world->GetDistance() * 2 : 1;
}

void JOxImageDrawTarget::SetBackground(const JOxColor& top, const JOxColor& bottom)
{
    m_top = top;
    m_bottom = bottom;
}

// --- Taking in -------------------------------------------------------------------------------------------------------

const JOxViewTransform& JOxImageDrawTarget::CurrentView()
{
    const auto& camera = GetState().camera;
    if (!camera)
        return m_view;
    if (camera != m_otherCamera) {
        m_otherCamera = camera;
        m_otherView = camera->GetTransform(m_width, m_height);
    }
    return m_otherView;
}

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

// Things drawn with a camera of their own lie over the scene.
JOxImageDrawTarget::Layer JOxImageDrawTarget::CurrentLayer() const
{
    return GetState().isAlwaysVisible || GetState().camera ? Overlay : Scene;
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
    const JOxViewTransform& view = CurrentView();
    const Lighting lighting(view);
    const PkGeMatrix3d& matrix = state.modelingMatrix;
    // A point behind the eye has no place in a perspective picture.
    const double nearest = view.IsPerspective() ? view.targetDistance * 1e-3 : -std::numeric_limits<double>::max();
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
    const JOxViewTransform& view = CurrentView();
    const double nearest = view.IsPerspective() ? view.targetDistance * 1e-3 : -std::numeric_limits<double>::max();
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
    const JOxViewTransform& view = CurrentView();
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
    PkGePoint3d device = CurrentView().ToDevice(GetModelingMatrix() * anchor);
    device.x += pixelsRight;
    device.y -= pixelsUp;
    m_labels.push_back({device, std::wstring(text), style, GetState().color});
}

// --- Drawing ---------------------------------------------------------------------------------------------------------

// Rows of samples that one thread draws.
struct JOxImageDrawTarget::Band
{
    int width, top, bottom;
    uint32_t* colors; // of the band's first sample
    float* depths;

    void Fill(const Vertex& a, const Vertex& b, const Vertex& c, const Triangle& triangle);
};

void JOxImageDrawTarget::Band::Fill(const Vertex& a, const Vertex& b, const Vertex& c, const Triangle& triangle)
{
    const float minY = std::min({a.y, b.y, c.y}), maxY = std::max({a.y, b.y, c.y});
    if (maxY < top || minY >= bottom)
        return;
    const double area = double(b.x - a.x) * (c.y - a.y) - double(c.x - a.x) * (b.y - a.y);
    if (area == 0)
        return;

    // Planes over the picture for the depth and, where the corners differ, the colour.
    const double abx = b.x - a.x, aby = b.y - a.y, acx = c.x - a.x, acy = c.y - a.y;
    const auto slopes = [&](double atA, double atB, double atC, double& alongX, double& alongY) {
        alongX = ((atB - atA) * acy - (atC - atA) * aby) / area;
        alongY = ((atC - atA) * abx - (atB - atA) * acx) / area;
    };
    double depthX, depthY;
    slopes(a.depth, b.depth, c.depth, depthX, depthY);
    // Steep faces step back, so that the lines along them are whole.
    const double steep =
        triangle.layer == Scene && triangle.bias > kLineBias ? 3.5 * std::max(std::abs(depthX), std::abs(depthY)) : 0;
    const double bias = triangle.bias + std::min(steep, 5e-3);

    const bool isPlain = a.color == b.color && b.color == c.color;
    double channel[3] = {}, channelX[3] = {}, channelY[3] = {};
    for (int i = 0; i < 3 && !isPlain; ++i) {
        const auto value = [&](const Vertex& vertex) { return double(vertex.color >> 8 * i & 0xFF); };
        channel[i] = value(a);
        slopes(value(a), value(b), value(c), channelX[i], channelY[i]);
    }

    const int firstRow = std::max(top, int(std::ceil(minY - 0.5f))),
              lastRow = std::min(bottom - 1, int(std::floor(maxY - 0.5f)));
    const Vertex* corners[] = {&a, &b, &c};
    const uint32_t alpha = (a.color >> 24) * 256 / 255;
    for (int row = firstRow; row <= lastRow; ++row) {
        const double y = row + 0.5;
        double left = std::numeric_limits<double>::max(), right = -left;
        for (int i = 0; i < 3; ++i) {
            const Vertex &p = *corners[i], &q = *corners[(i + 1) % 3];
            if ((p.y <= y) == (q.y <= y))
                continue;
            const double x = p.x + (y - p.y) * (double(q.x) - p.x) / (double(q.y) - p.y);
            left = std::min(left, x);
            right = std::max(right, x);
        }
        if (left > right)
            continue;
        const int first = std::max(0, int(std::ceil(std::max(left - 0.5, -1.0))));
        const int last = std::min(width - 1, int(std::ceil(std::min(right - 0.5, double(width)))) - 1);
        uint32_t* color = colors + size_t(row - top) * width;
        float* depth = depths + size_t(row - top) * width;
        double z = a.depth + bias + depthX * (first + 0.5 - a.x) + depthY * (y - a.y);
        double shade[3];
        for (int i = 0; i < 3; ++i)
            shade[i] = channel[i] + channelX[i] * (first + 0.5 - a.x) + channelY[i] * (y - a.y);
        for (int x = first; x <= last; ++x, z += depthX) {
            uint32_t pixel = a.color;
            if (!isPlain) {
                pixel = 0xFF000000u;
                for (int i = 0; i < 3; ++i, shade[i - 1] += channelX[i - 1])
                    pixel |= uint32_t(std::clamp(int(shade[i]), 0, 255)) << 8 * i;
            }
            if (triangle.layer == Scene && z > depth[x])
                continue;
            if (triangle.isTransparent)
                color[x] = Blend(color[x], pixel, alpha);
            else {
                color[x] = pixel | 0xFF000000u;
                depth[x] = float(z);
            }
        }
    }
}

Image JOxImageDrawTarget::Finish()
{
    // Opaque things first, then what lets them shine through from the back to the front, then what lies over the scene.
    std::vector<const Triangle*> transparent, overlay;
    for (const Triangle& triangle : m_triangles) {
        if (triangle.layer == Overlay)
            overlay.push_back(&triangle);
        else if (triangle.isTransparent)
            transparent.push_back(&triangle);
    }
    const auto depthOf = [this](const Triangle* triangle) {
        return m_vertices[triangle->corner[0]].depth + m_vertices[triangle->corner[1]].depth +
               m_vertices[triangle->corner[2]].depth + 3 * triangle->bias;
    };
    std::stable_sort(transparent.begin(), transparent.end(),
                     [&](const Triangle* a, const Triangle* b) { return depthOf(a) > depthOf(b); });

    Image image(m_width, m_height);
    constexpr int kBandRows = 32; // of pixels: small enough for the caches
    const int bandCount = (m_height + kBandRows - 1) / kBandRows;
    std::vector<std::vector<const Triangle*>> opaque(bandCount);
    for (const Triangle& triangle : m_triangles) {
        if (triangle.layer == Overlay || triangle.isTransparent)
            continue;
        const auto [low, high] = std::minmax(
            {m_vertices[triangle.corner[0]].y, m_vertices[triangle.corner[1]].y, m_vertices[triangle.corner[2]].y});
        const int first = std::clamp(int(std::max(low, 0.0f)) / (kBandRows * kSamples), 0, bandCount);
        const int last = high < 0 ? -1 : std::min(int(std::min(high, 1e7f)) / (kBandRows * kSamples), bandCount - 1);
        for (int band = first; band <= last; ++band)
            opaque[band].push_back(&triangle);
    }

    std::atomic<int> nextBand = 0;
    const auto work = [&] {
        const int width = m_width * kSamples;
        std::vector<uint32_t> colors(size_t(width) * kBandRows * kSamples);
        std::vector<float> depths(colors.size());
        for (int index; (index = nextBand++) < bandCount;) {
            const int firstRow = index * kBandRows, lastRow = std::min(m_height, firstRow + kBandRows);
            Band band{width, firstRow * kSamples, lastRow * kSamples, colors.data(), depths.data()};
            for (int row = band.top; row < band.bottom; ++row) {
                const float t = float(row) / (m_height * kSamples);
                const JOxColor back{m_top.red + (m_bottom.red - m_top.red) * t,
                                    m_top.green + (m_bottom.green - m_top.green) * t,
                                    m_top.blue + (m_bottom.blue - m_top.blue) * t, 1};
                std::fill_n(colors.begin() + size_t(row - band.top) * width, width, Pack(back));
            }
            std::fill(depths.begin(), depths.end(), std::numeric_limits<float>::max());
            const auto draw = [&](const Triangle* triangle) {
                band.Fill(m_vertices[triangle->corner[0]], m_vertices[triangle->corner[1]],
                          m_vertices[triangle->corner[2]], *triangle);
            };
            std::for_each(opaque[index].begin(), opaque[index].end(), draw);
            std::for_each(transparent.begin(), transparent.end(), draw);
            std::for_each(overlay.begin(), overlay.end(), draw);

            for (int y = firstRow; y < lastRow; ++y)
                for (int x = 0; x < m_width; ++x) {
                    uint32_t sum[3] = {};
                    for (int sy = 0; sy < kSamples; ++sy) {
                        const uint32_t* sample =
                            &colors[(size_t(y - firstRow) * kSamples + sy) * width + size_t(x) * kSamples];
                        for (int sx = 0; sx < kSamples; ++sx)
                            for (int i = 0; i < 3; ++i)
                                sum[i] += sample[sx] >> 8 * i & 0xFF;
                    }
                    constexpr int kCount = kSamples * kSamples;
                    image.At(x, y) = 0xFF000000u | (sum[2] + kCount / 2) / kCount << 16 |
                                     (sum[1] + kCount / 2) / kCount << 8 | (sum[0] + kCount / 2) / kCount;
                }
        }
    };
    {
        // A small picture isn't worth the start of threads.
        const unsigned count =
            m_triangles.size() + size_t(m_width) * m_height / 100 > 2000 ? std::thread::hardware_concurrency() : 1;
        std::vector<std::jthread> helpers;
        for (unsigned i = 1; i < std::min(count, unsigned(bandCount)); ++i)
            helpers.emplace_back(work);
        work();
    }
    DrawLabels(image);
    m_vertices.clear();
    m_triangles.clear();
    m_labels.clear();
    return image;
}

void JOxImageDrawTarget::DrawLabels(Image& image) const
{
    if (m_labels.empty())
        return;
    cairo_surface_t* surface =
        cairo_image_surface_create_for_data(reinterpret_cast<unsigned char*>(image.pixels.data()), CAIRO_FORMAT_ARGB32,
                                            image.width, image.height, image.width * 4);
    cairo_t* cairo = cairo_create(surface);
    PangoLayout* layout = pango_cairo_create_layout(cairo);
    for (const Label& label : m_labels) {
        PangoFontDescription* font = pango_font_description_from_string(label.style.font.c_str());
        pango_font_description_set_absolute_size(font, label.style.height * PANGO_SCALE);
        pango_font_description_set_weight(font, label.style.isBold ? PANGO_WEIGHT_BOLD : PANGO_WEIGHT_NORMAL);
        pango_layout_set_font_description(layout, font);
        pango_font_description_free(font);
        std::string utf8;
        for (const wchar_t character : label.text) {
            char buffer[6];
            utf8.append(buffer, g_unichar_to_utf8(static_cast<gunichar>(character), buffer));
        }
        pango_layout_set_text(layout, utf8.c_str(), static_cast<int>(utf8.size()));
        int width = 0, height = 0;
        pango_layout_get_pixel_size(layout, &width, &height);
        cairo_set_source_rgba(cairo, label.color.red, label.color.green, label.color.blue, label.color.alpha);
        cairo_move_to(cairo, label.device.x, label.device.y - height);
        pango_cairo_show_layout(cairo, layout);
    }
    g_object_unref(layout);
    cairo_destroy(cairo);
    cairo_surface_destroy(surface);
}
