/*
 * Turns triangles, lines and markers into triangles for m_rasterizer, and texts into labels that
 * cairo draws over the finished picture. See() brings a point into the view as a Seen, not yet
 * divided by its distance; there it can be cut, and MakeVertex() then makes it a place in samples
 * with a depth. SetDepth() comes before anything is added, as it says how the depth is compared.
 * Drawings that wait in m_apart are worked off by several threads in TakeInApart(), which
 * SetDepth(), Keep() and Finish() call first so that the order of drawing holds.
 */
#include "Jo/ImageDrawTarget.h"

#include "Jo/Outline.h"
#include "Jo/TextLayout.h"

#include <cairo.h>

#include <numeric>
#include <thread>

namespace {

// Depths are compared after a shift: lines lie a little before the faces that they bound, markers before the lines,
// texts before these, and each step of priority puts things a little further to the front.
constexpr float kLineBias = -2e-5f;
// Half a line's shift, so a face with priority 2 comes level with a line that has priority 0.
constexpr float kPriorityBias = -1e-5f;

// What lies further away from the middle of the picture, in pixels, is cut off before it is drawn.
constexpr double kReach = 20000;

// What comes from a surface: a part of its colour, and light of its own colour.
struct Light
{
    struct Channel
    {
        // The surface's colour is multiplied by diffuse, then shine is added. These defaults leave
        // the colour as it is.
        double diffuse = 1, shine = 0;
    };
    Channel red, green, blue;
};

// Alpha is in the highest byte, then red, green and blue, so opaque red is 0xFFFF0000. Light
// changes the three colours but not alpha. Too much light is cut off at 255, and values are
// rounded: 0.5 becomes 128.
uint32_t Pack(const JOxColor& color, const Light& light = {}, double brightness = 1)
{
    const auto channel = [&](float value, const Light::Channel& lit) {
        return static_cast<uint32_t>(std::clamp(value * (lit.diffuse * brightness) + lit.shine, 0.0, 1.0) * 255 + 0.5);
    };
    return static_cast<uint32_t>(std::clamp(color.alpha, 0.0f, 1.0f) * 255 + 0.5f) << 24 |
           channel(color.red, light.red) << 16 | channel(color.green, light.green) << 8 |
           channel(color.blue, light.blue);
}

// What reaches a surface, and what of it comes back to the viewer.
class Lighting
{
public:
    // Keeps references to the material, the lighting and the lamps, which must outlive it. The
    // list of lamps is the caller's and is filled anew here, so two of these objects can't use the
    // same list at once.
    Lighting(const JOxViewTransform& view, const JOxMaterial& material, const JOxLighting& lighting,
             std::vector<JOxLamp>& lamps)
        : m_lighting(lighting), m_lamps(lamps), m_up(view.up), m_toViewer(-view.direction), m_top(view.centerY * 2),
          m_material(material)
    {
        m_lamps.clear();
        for (const JOxLight& light : lighting.lights) {
            const PkGeVector3d& way = light.GetDirection();
            // A light that stays with the model has its direction in the world. For others it is
            // given in the axes of the view, right, up and towards the viewer: (0, 0, -1) shines
            // away from the viewer, so the lamp is found towards him.
            const PkGeVector3d towards = light.GetSpace() == JOxLight::StaysWithModel
                                             ? -way
                                             : m_toViewer * -way.z - view.right * way.x - view.up * way.y;
            // The last one is halfway between lamp and viewer; a surface that faces this way has
            // the brightest highlight. The direction to the viewer is taken as the same for the
            // whole picture, in a perspective too.
            m_lamps.push_back({&light, towards.normal(), (towards.normal() + m_toViewer).normal()});
        }
    }

    Light GetLight(PkGeVector3d normal) const // at any height
    {
        if (normal.dotProduct(m_toViewer) < 0)
            normal.negate(); // the inside of an open body is lit as well
        Light sum = GetSurroundingLight(normal);
        for (const JOxLamp& lamp : m_lamps) {
            const double intensity = lamp.light->GetIntensity();
            const double direct = intensity * std::max(0.0, normal.dotProduct(lamp.towards));
            // The high power keeps the highlight small: where the cosine is 0.9, only about 0.015
            // of it is left.
            const double shine =
                intensity * m_material.GetShininess() * std::pow(std::max(0.0, normal.dotProduct(lamp.half)), 40.0);
            const auto add = [&](Light::Channel& channel, float JOxColor::* part) {
                // The ambient part doesn't depend on how the surface is turned. The intensity is
                // already in direct and shine, so it is multiplied in here for the ambient part
                // alone.
                channel.diffuse += intensity * lamp.light->GetAmbient().*part + lamp.light->GetDiffuse().*part * direct;
                channel.shine += lamp.light->GetSpecular().*part * shine;
            };
            add(sum.red, &JOxColor::red);
            add(sum.green, &JOxColor::green);
            add(sum.blue, &JOxColor::blue);
        }
        return sum;
    }
    uint32_t Shade(const Light& light, double y) const
    {
        // It grows darker towards the ground, so that flat faces don't look like paper.
        const double height = std::clamp(0.5 - y / m_top, -0.5, 0.5);
        // In a picture 600 pixels high the factor is 1.08 at the top, 1 at row 300 and 0.92 at the
        // bottom. Highlights keep their strength.
        return Pack(m_material.GetColor(), light, 1 + 0.16 * height);
    }

private:
    Light GetSurroundingLight(const PkGeVector3d& normal) const
    {
        const double ambience = m_lighting.ambience;
        if (!m_lighting.surroundings) {
            // At the standard ambience a face that looks straight up gets 0.07 more light and one
            // that looks down 0.07 less; with another ambience the difference grows or shrinks
            // along with it.
            constexpr double kMoreFromAbove = 0.07 / JOxLighting::kStandardAmbience;
            const Light::Channel white{ambience * (1 + kMoreFromAbove * normal.dotProduct(m_up)), 0};
            return {white, white, white};
        }
        const JOxSurroundings& around = *m_lighting.surroundings;
        const PkGeVector3d inside = around.FromWorld(normal);
        const double way[] = {inside.x, inside.y, inside.z};
        Light sum{{0, 0}, {0, 0}, {0, 0}};
        for (int axis = 0; axis < 3; ++axis) {
            // The sides come in pairs, the positive way first: for (0, -1, 0) the y axis takes
            // side 1 * 2 + 1 = 3.
            const JOxColor& side = around.sides[axis * 2 + (way[axis] < 0)];
            // The squares of a direction of length 1 add up to 1, so the parts add up to the
            // ambience: (0.6, 0.8, 0) takes 0.36 of one side and 0.64 of another.
            const double part = ambience * way[axis] * way[axis];
            sum.red.diffuse += side.red * part;
            sum.green.diffuse += side.green * part;
            sum.blue.diffuse += side.blue * part;
        }
        return sum;
    }

    const JOxLighting& m_lighting;
    std::vector<JOxLamp>& m_lamps;
    PkGeVector3d m_up, m_toViewer;
    double m_top;
    const JOxMaterial& m_material;
};

// Lengths of dashes and gaps in pixels, by line pattern.
const std::vector<double>& DashesOf(const JOxLineStyle& style)
{
    // Dash and gap take turns. Each list must have an even length, because DrawPolyline() reads a
    // gap after every dash; an empty list means a solid line.
    static const std::vector<double> kPatterns[] = {
        {}, {}, {9, 5}, {5, 4}, {1.5, 3}, {9, 3, 2, 3}, {9, 3, 2, 3, 2, 3}, {16, 6}};
    const auto pattern = static_cast<size_t>(style.pattern);
    // A pattern outside the table is drawn solid. A negative one becomes huge in the cast and ends
    // up here too.
    return kPatterns[pattern < std::size(kPatterns) ? pattern : 1];
}
} // namespace

// A point of the scene before it is divided by its distance: what lies between two of them can be found by mixing them.
struct JOxImageDrawTarget::Seen
{
    double x, y;     // pixels from the middle of the picture, times the divisor
    double divisor;  // 1 at the target
    double distance; // from the eye
    uint32_t color;

    // How far it is on the inner side of each border of what can be drawn; negative outside.
    static constexpr int kBorders = 5;
    // Each value changes evenly between two points, so where a line crosses a border follows from
    // the values at its ends. Comparing x with reach * divisor instead of dividing also works for
    // points at or behind the eye, where the divisor is 0 or less.
    double GetInside(int border, double nearest, double reach) const
    {
        switch (border) {
        case 0:
            return distance - nearest;
        case 1:
            return reach * divisor - x;
        case 2:
            return reach * divisor + x;
        case 3:
            return reach * divisor - y;
        default:
            return reach * divisor + y;
        }
    }
    // Has to agree with GetInside() at all five borders, since DrawTriangles() goes by this when
    // it decides what needs cutting.
    bool IsInside(double nearest, double reach) const
    {
        return distance >= nearest && std::abs(x) <= reach * divisor && std::abs(y) <= reach * divisor;
    }

    static Seen Mix(const Seen& a, const Seen& b, double t)
    {
        const auto mix = [t](double from, double to) { return from + (to - from) * t; };
        uint32_t color = 0;
        // Each byte is mixed by itself; mixing the whole number would let one channel spill into
        // the next.
        for (int shift = 0; shift < 32; shift += 8)
            color |= uint32_t(mix(a.color >> shift & 0xFF, b.color >> shift & 0xFF) + 0.5) << shift;
        return {mix(a.x, b.x), mix(a.y, b.y), mix(a.divisor, b.divisor), mix(a.distance, b.distance), color};
    }
    // Leaves of a line what can be drawn; false when nothing remains.
    static bool Cut(Seen& a, Seen& b, double nearest, double reach)
    {
        for (int border = 0; border < kBorders; ++border) {
            const double insideA = a.GetInside(border, nearest, reach), insideB = b.GetInside(border, nearest, reach);
            if (insideA < 0 && insideB < 0)
                return false;
            // With -1 at a and 3 at b, t is -1 / (-1 - 3) = 0.25, so a moves a quarter of the way
            // to b. The next borders are then tested with the moved end.
            if (insideA < 0)
                a = Mix(a, b, insideA / (insideA - insideB));
            else if (insideB < 0)
                b = Mix(a, b, insideA / (insideA - insideB));
        }
        return true;
    }
};

JOxImageDrawTarget::JOxImageDrawTarget(int width, int height, const JOxCamera& camera)
    : m_width(width), m_height(height), m_rasterizer(width, height)
{
    StartAgain(camera);
}

void JOxImageDrawTarget::StartAgain(const JOxCamera& camera)
{
    StartWith({});
    m_view = camera.GetTransform(m_width, m_height);
    const auto* world = dynamic_cast<const JOxWorldCamera*>(&camera);
    // A point at the camera's distance gets depth 0.5 this way, the same as a point with divisor 1
    // in a perspective.
    m_depthRange = world ? world->GetDistance() * 2 : 1;
    m_rasterizer.Clear();
    m_apart.clear();
    m_labels.clear();
    // Kept labels go as well, so nothing of the former picture is left.
    m_keptLabels = 0;
}

// Makes a helper for TakeInApart(), which gives it view, depth range and lighting before each use.
// Its rasterizer has no size because it only gathers what is then added to the one that makes the
// picture.
JOxImageDrawTarget::JOxImageDrawTarget(int width, int height) : m_width(width), m_height(height), m_rasterizer(0, 0) {}

// Each thread takes neighbours, so that in the end everything is there in the order in which it was drawn.
void JOxImageDrawTarget::TakeInApart()
{
    if (m_apart.empty())
        return;
    constexpr size_t kWorthwhile = 50; // for a thread
    const size_t total = m_apart.size();
    // 120 drawings are enough for 120 / 50 = 2 threads, fewer than 50 for none, and
    // hardware_concurrency() may return 0; one share is needed even then.
    const size_t count =
        std::max<size_t>(1, std::min<size_t>(total / kWorthwhile, std::thread::hardware_concurrency()));
    // All helpers must exist before the threads start, as a growing vector may move its elements
    // while they are in use. They stay for the next time.
    while (m_parts.size() < count)
        m_parts.emplace_back(new JOxImageDrawTarget(m_width, m_height));
    const auto work = [&](size_t index) {
        JOxImageDrawTarget& part = *m_parts[index];
        part.m_view = m_view;
        part.m_depthRange = m_depthRange;
        part.m_lighting = m_lighting;
        part.m_rasterizer.Clear();
        // The shares meet without gap or overlap: for 120 drawings and 2 threads they are 0 to 59
        // and 60 to 119.
        for (size_t i = total * index / count; i < total * (index + 1) / count; ++i) {
            part.StartWith(m_apart[i].state);
            m_apart[i].draw(part);
        }
    };
    {
        // The threads are joined where this block ends, so each share is complete before it is
        // added below. This thread does the first share itself.
        std::vector<std::jthread> helpers;
        for (size_t i = 1; i < count; ++i)
            helpers.emplace_back(work, i);
        work(0);
    }
    for (size_t i = 0; i < count; ++i)
        m_rasterizer.Add(m_parts[i]->m_rasterizer);
    m_apart.clear();
}

const Image& JOxImageDrawTarget::Finish()
{
    TakeInApart();
    // A label without an anchor is never hidden.
    for (Label& label : m_labels)
        label.isHidden = label.anchor && m_rasterizer.Hides(*label.anchor);
    const Image& picture = m_rasterizer.Finish();
    if (m_labels.empty())
        return picture;
    // The labels go onto a copy, so that the rasterizer's own picture stays free of them.
    m_labelled = picture;
    DrawLabels(m_labelled);
    // Labels from after the last Keep() are dropped, the kept ones are drawn again by the next
    // Finish().
    m_labels.resize(m_keptLabels);
    return m_labelled;
}

void JOxImageDrawTarget::Keep()
{
    // Waiting drawings were made before this call, so they have to be in the rasterizer when it
    // keeps its content.
    TakeInApart();
    m_rasterizer.Keep();
    m_keptLabels = m_labels.size();
}

// --- Into the picture ------------------------------------------------------------------------------------------------

void JOxImageDrawTarget::SetDepth(float bias)
{
    TakeInApart(); // what came before comes first
    // A view of its own takes precedence over isAlwaysVisible. A line with priority 3 is shifted
    // by -2e-5 - 3 * 1e-5 = -5e-5.
    const JOxDrawState& state = GetState();
    m_rasterizer.SetDepth(state.view              ? JOxRasterizer::OtherCamera
                          : state.isAlwaysVisible ? JOxRasterizer::AlwaysVisible
                                                  : JOxRasterizer::Scene,
                          bias + state.depthPriority * kPriorityBias);
}

JOxImageDrawTarget::Seen JOxImageDrawTarget::See(const PkGePoint3d& model, uint32_t color) const
{
    const JOxViewTransform& view = GetViewTransform();
    const PkGeVector3d way = GetModelingMatrix() * model - view.eye;
    const double distance = way.dotProduct(view.direction);
    // The y is negated because rows are counted from the top. In a perspective a point at twice
    // the target's distance has divisor 2 and so comes out half as large; in a parallel view the
    // divisor stays 1.
    return {way.dotProduct(view.right) * view.scale, -way.dotProduct(view.up) * view.scale,
            view.IsPerspective() ? distance / view.targetDistance : 1, distance, color};
}

JOxImageDrawTarget::Vertex JOxImageDrawTarget::MakeVertex(const Seen& seen) const
{
    // In a perspective the inverse distance is what changes evenly over the picture.
    const JOxViewTransform& view = GetViewTransform();
    // The target is at 1 - 0.5 / 1 = 0.5, twice its distance at 0.75, half of it at 0, and far
    // away the depth nears 1.
    const double depth = view.IsPerspective() ? 1 - 0.5 / seen.divisor : seen.distance / m_depthRange;
    // Places are in samples, kSamples to a pixel, so whoever needs pixels must divide by that.
    return {float((view.centerX + seen.x / seen.divisor) * JOxRasterizer::kSamples),
            float((view.centerY + seen.y / seen.divisor) * JOxRasterizer::kSamples), float(depth), seen.color};
}

std::array<JOxSeenTexture::Corner, 3> JOxImageDrawTarget::SeeTriangle(const std::array<PkGePoint3d, 3>& triangle) const
{
    const JOxViewTransform& view = GetViewTransform();
    const auto corner = [&](const PkGePoint3d& model) {
        const Seen seen = See(model, 0);
        // The corner isn't divided yet, so the middle of the picture is multiplied by the divisor
        // too: (centerX * d + x) / d is centerX + x / d. Without a division here, corners behind
        // the eye do no harm.
        return JOxSeenTexture::Corner{(view.centerX * seen.divisor + seen.x) * JOxRasterizer::kSamples,
                                      (view.centerY * seen.divisor + seen.y) * JOxRasterizer::kSamples, seen.divisor};
    };
    return {corner(triangle[0]), corner(triangle[1]), corner(triangle[2])};
}

// --- Triangles -------------------------------------------------------------------------------------------------------

static bool IsClockwise(const JOxRasterizer::Vertex& a, const JOxRasterizer::Vertex& b, const JOxRasterizer::Vertex& c)
{
    // For (0, 0), (1, 0), (0, 1), which is right and then down on the screen, 1 > 0 holds.
    return (b.x - a.x) * (c.y - a.y) > (b.y - a.y) * (c.x - a.x); // rows are counted from the top
}

// Where a picture covers a surface, the triangle's colour says how much light falls onto it: half of it is plain light,
// so that there is room for more.
static JOxMaterial MakeCanvas(const JOxMaterial& material)
{
    // Full light gives 0.5, so twice as much still fits before Pack() cuts it off. The shininess
    // is halved to stay in proportion.
    return JOxMaterial({0.5f, 0.5f, 0.5f, material.GetTransparency()}, material.GetShininess() / 2);
}

// The picture on the triangle between these corners, by its map or by a place on a scale for each.
JOxSeenTexture JOxImageDrawTarget::SeeTexture(const JOxTriangles& triangles, uint32_t a, uint32_t b, uint32_t c) const
{
    const JOxPlacedTexture& placed = *triangles.texture;
    const std::array triangle{triangles.points[a], triangles.points[b], triangles.points[c]};
    if (!placed.map) {
        // A scale needs one number per corner; the 0.5 stays in the middle across it.
        const auto place = [&](uint32_t corner) { return PkGePoint2d{placed.places[corner], 0.5}; };
        return {placed.texture, SeeTriangle(triangle), {place(a), place(b), place(c)}, true, placed.repeats};
    }
    // Only the direction counts here: neither the cross product nor the sum of the three normals
    // is brought to length 1.
    const PkGeVector3d normal = triangles.normals.empty()
                                    ? (triangle[1] - triangle[0]).crossProduct(triangle[2] - triangle[0])
                                    : triangles.normals[a] + triangles.normals[b] + triangles.normals[c];
    return {placed.map->texture, SeeTriangle(triangle), placed.map->GetPlaces(triangle, normal), true, true};
}

// Works in three steps: all points become vertices, with their light if there are normals; then
// the triangles are added, cut where they leave the drawable space; last comes the outline.
// Without normals each triangle is lit by its own plane and needs corners of its own, since a
// shared one can have just one colour.
void JOxImageDrawTarget::DrawTriangles(const JOxTriangles& triangles)
{
    const JOxDrawState& state = GetState();
    const double nearest = GetViewTransform().GetNearestDistance();
    const bool isOnlyOutlined = state.hiding == JOxHiding::OnlyOutlined;
    const bool isBlank = state.hiding == JOxHiding::OnlyHides || isOnlyOutlined;
    const JOxPlacedTexture* const placed = isBlank ? nullptr : triangles.texture;
    // A covering picture follows the surface and is placed for each triangle. Any other lies flat,
    // placed by a corner and two sides.
    const bool isCovered = placed && (placed->map || !placed->places.empty());
    const JOxMaterial material = isCovered ? MakeCanvas(state.material) : state.material;
    const Lighting lighting(GetViewTransform(), material, m_lighting, m_lamps);
    // A flat picture shows its own colours and isn't lit; a covering one gets its light through
    // the canvas material.
    const bool isLit = state.isLit && (!placed || isCovered);
    const bool isSmooth = isLit && !triangles.normals.empty();
    const bool isShadedFlat = isLit && !isSmooth && !isBlank;
    const Kind kind = isBlank ? Kind::Blank : Kind::Surface;
    const uint32_t plain = isBlank ? ~0u : Pack(material.GetColor());
    SetDepth(0);
    // The same for all triangles, so once is enough.
    if (placed && !isCovered)
        m_rasterizer.SetTexture(JOxSeenTexture(
            placed->texture,
            SeeTriangle({placed->upperLeft, placed->upperLeft + placed->right, placed->upperLeft + placed->down}),
            {PkGePoint2d{0, 0}, {1, 0}, {0, 1}}, false, false));

    // These buffers belong to the object and keep their memory between calls. DrawOutline() reads
    // the vertices while it draws, so nothing that it calls may change them.
    std::vector<Vertex>& vertices = m_seenVertices;
    std::vector<char>& isInside = m_isInside;
    vertices.resize(triangles.points.size());
    isInside.resize(vertices.size());
    Light light;
    bool isFlat = true;
    for (size_t i = 0; i < vertices.size(); ++i) {
        const Seen seen = See(triangles.points[i], plain);
        isInside[i] = seen.IsInside(nearest, kReach);
        vertices[i] = MakeVertex(seen);
        if (!isSmooth)
            continue;
        // Light is computed anew only where the normal differs from the one before. The first
        // change after point 0 makes isFlat false, and nothing makes it true again.
        if (i == 0 || triangles.normals[i] != triangles.normals[i - 1]) {
            isFlat = i == 0; // all are like the first one
            light = lighting.GetLight((state.modelingMatrix * triangles.normals[i]).normal());
        }
        if (!isBlank)
            vertices[i].color = lighting.Shade(light, vertices[i].y / JOxRasterizer::kSamples);
    }

    // A flat face gets no outline here, since all its normals are the same.
    const bool hasOutline = isSmooth && !isFlat && state.outline.alpha > 0;
    if (isOnlyOutlined) {
        if (hasOutline)
            DrawOutline(triangles, vertices);
        return;
    }

    // Taken before the first triangle is added, as MakeFace() below needs to know where those of
    // this call begin.
    const size_t firstTriangle = m_rasterizer.CountTriangles();
    uint32_t first = 0;
    if (!isShadedFlat)
        for (const Vertex& vertex : vertices)
            first = m_rasterizer.AddVertex(vertex);
    // The loop leaves the index of the last vertex: if four went to 10 up to 13, then 13 - 3 = 10
    // is the first. With flat shading none were added, and the value isn't used.
    first -= static_cast<uint32_t>(vertices.size()) - 1;
    for (size_t i = 0; i + 2 < triangles.corners.size(); i += 3) {
        const uint32_t a = triangles.corners[i], b = triangles.corners[i + 1], c = triangles.corners[i + 2];
        // Clockwise means seen from behind. This is judged only with all corners inside, because
        // the place of a point behind the eye is mirrored.
        if (!state.hasBacks && isInside[a] && isInside[b] && isInside[c] &&
            IsClockwise(vertices[a], vertices[b], vertices[c]))
            continue;
        if (isShadedFlat) {
            const PkGePoint3d& p = triangles.points[a];
            const PkGeVector3d normal = (triangles.points[b] - p).crossProduct(triangles.points[c] - p);
            // The colours in the buffer are overwritten by the next triangle that shares a corner,
            // so each triangle adds its own copies below.
            for (const uint32_t corner : {a, b, c})
                vertices[corner].color = lighting.Shade(lighting.GetLight((state.modelingMatrix * normal).normal()),
                                                        vertices[corner].y / JOxRasterizer::kSamples);
        }
        if (isCovered)
            m_rasterizer.SetTexture(SeeTexture(triangles, a, b, c));
        // Cutting needs the points before the division, so they are seen again, with the colours
        // found above.
        if (!isInside[a] || !isInside[b] || !isInside[c])
            AddCutTriangle(kind, See(triangles.points[a], vertices[a].color),
                           See(triangles.points[b], vertices[b].color), See(triangles.points[c], vertices[c].color));
        else if (isShadedFlat)
            m_rasterizer.AddTriangle(kind, m_rasterizer.AddVertex(vertices[a]), m_rasterizer.AddVertex(vertices[b]),
                                     m_rasterizer.AddVertex(vertices[c]));
        else
            m_rasterizer.AddTriangle(kind, first + a, first + b, first + c);
    }
    // Otherwise the outline and whatever is drawn next would be covered with this picture.
    m_rasterizer.SetTexture({});
    if (isSmooth && isFlat && material.GetColor().alpha < 1)
        m_rasterizer.MakeFace(firstTriangle);
    // Comes last, as it changes the depth setting to that of lines.
    if (hasOutline)
        DrawOutline(triangles, vertices);
}

void JOxImageDrawTarget::AddCutTriangle(Kind kind, const Seen& a, const Seen& b, const Seen& c)
{
    const double nearest = GetViewTransform().GetNearestDistance();
    // The polygon is cut at one border after another. Each can add at most one corner to it, so a
    // triangle ends with no more than 3 + 5 = 8.
    std::vector<Seen> polygon{a, b, c}, kept;
    for (int border = 0; border < Seen::kBorders; ++border) {
        kept.clear();
        for (size_t i = 0; i < polygon.size(); ++i) {
            const Seen &from = polygon[i], &to = polygon[(i + 1) % polygon.size()];
            const double insideFrom = from.GetInside(border, nearest, kReach),
                         insideTo = to.GetInside(border, nearest, kReach);
            if (insideFrom >= 0)
                kept.push_back(from);
            // An edge that crosses the border adds the point of crossing, whichever way it goes.
            // Together with the inner corners this keeps them in order around the polygon.
            if ((insideFrom >= 0) != (insideTo >= 0))
                kept.push_back(Seen::Mix(from, to, insideFrom / (insideFrom - insideTo)));
        }
        polygon.swap(kept);
    }
    // A fan around the first corner, which works because a cut triangle stays convex: 5 corners
    // give 3 triangles, and fewer than 3 corners give none.
    for (size_t i = 2; i < polygon.size(); ++i)
        m_rasterizer.AddTriangle(kind, m_rasterizer.AddVertex(MakeVertex(polygon[0])),
                                 m_rasterizer.AddVertex(MakeVertex(polygon[i - 1])),
                                 m_rasterizer.AddVertex(MakeVertex(polygon[i])));
}

void JOxImageDrawTarget::DrawOutline(const JOxTriangles& triangles, std::span<const Vertex> vertices)
{
    std::vector<std::array<float, 2>> places;
    places.reserve(vertices.size());
    for (const Vertex& vertex : vertices)
        places.push_back({vertex.x, vertex.y});
    // A copy, since SetColor() changes the state; it is put back at the end.
    const JOxColor color = GetState().color;
    SetColor(GetState().outline);
    for (const auto& [start, end] : JOxFindOutline(triangles, places, GetModelingMatrix(), GetViewTransform()))
        DrawLine(triangles.points[start], triangles.points[end]);
    SetColor(color);
}

// --- Lines, markers, texts -------------------------------------------------------------------------------------------

namespace {
// So many pixels the pen is beside the place. Lines that meet go on meeting, and the model takes its lines along when
// it is turned.
std::array<double, 2> GetSlip(const PkGePoint3d& place, double pixelsPerLength)
{
    // Steps, so that lines keep their shape while the view is zoomed a little.
    const double scale = std::exp2(std::round(std::log2(pixelsPerLength)));
    // 100 pixels per length count as 2^7 = 128, like everything from about 91 to 181, so the waves
    // change only when the zoom leaves that range.
    const auto wave = [&](double x, double y, double z) {
        return std::sin((place.x * x + place.y * y + place.z * z) * scale);
    };
    // Neither slip exceeds 0.9 + 0.4 = 1.3 pixels.
    return {0.9 * wave(0.061, 0.047, -0.053) + 0.4 * wave(0.17, -0.13, 0.15),
            0.9 * wave(-0.049, 0.063, 0.051) + 0.4 * wave(0.14, 0.16, -0.18)};
}

// In pieces that are short enough to wave.
std::vector<PkGePoint3d> Divide(std::span<const PkGePoint3d> points, double longest)
{
    constexpr double kMostPieces = 500;
    std::vector<PkGePoint3d> divided{points[0]};
    for (size_t i = 1; i < points.size(); ++i) {
        const PkGeVector3d way = points[i] - points[i - 1];
        // A way of 20 with a longest piece of 8 gives 3 pieces. Two equal points still give one,
        // and a very long way gets longer pieces instead of more than 500. There must be at least
        // one point, which DrawPolyline() has made sure of.
        const int pieces = int(std::clamp(std::ceil(way.length() / longest), 1.0, kMostPieces));
        for (int piece = 1; piece <= pieces; ++piece)
            divided.push_back(points[i - 1] + way * (double(piece) / pieces));
    }
    return divided;
}
} // namespace

void JOxImageDrawTarget::DrawPolyline(std::span<const PkGePoint3d> points)
{
    if (points.size() < 2)
        return;
    const JOxDrawState& state = GetState();
    const double scale = GetViewTransform().scale;
    std::vector<PkGePoint3d> divided;
    // Pieces of at most 8 pixels at the target. From here on points refers to divided, which
    // therefore has to live until the end of the method.
    if (state.lineStyle.isHandDrawn)
        points = divided = Divide(points, 8 / scale);
    const auto see = [&](const PkGePoint3d& point, uint32_t color) {
        Seen seen = See(point, color);
        if (state.lineStyle.isHandDrawn) {
            const auto [right, down] = GetSlip(GetModelingMatrix() * point, scale);
            // MakeVertex() divides by the divisor, so multiplying here makes the slip the same
            // number of pixels at any distance.
            seen.x += right * seen.divisor;
            seen.y += down * seen.divisor;
        }
        return seen;
    };
    const double nearest = GetViewTransform().GetNearestDistance();
    const double width = std::max(state.lineStyle.width, 1.0f), halfWidth = width * JOxRasterizer::kSamples / 2;
    // Lines are cut much closer to the picture than kReach, which also limits how many dashes have
    // to be laid out below.
    const double reach = std::max(m_width, m_height) + width;
    const std::vector<double>& dashes = DashesOf(state.lineStyle);
    const double period = std::accumulate(dashes.begin(), dashes.end(), 0.0) * JOxRasterizer::kSamples;
    const uint32_t color = Pack(state.color);
    const auto length = [](const Vertex& a, const Vertex& b) { return std::hypot(b.x - a.x, b.y - a.y); };
    SetDepth(kLineBias);

    double along = 0; // the whole line, in samples
    Seen from = see(points[0], color);
    for (const PkGePoint3d& point : points.subspan(1)) {
        // The point moves on before anything is skipped, so the next piece starts at the right
        // place even after one that can't be seen.
        const Seen to = see(point, color), last = std::exchange(from, to);
        Seen start = last, end = to;
        if (!Seen::Cut(start, end, nearest, reach))
            continue;
        const Vertex first = MakeVertex(start), second = MakeVertex(end);
        if (dashes.empty()) {
            AddLine(first, second, halfWidth);
            continue;
        }
        // The part before the visible start counts as well, so that the dashes don't shift where a
        // line enters the view. A start nearer than the limit has no usable place to measure from.
        if (last.distance >= nearest)
            along += length(MakeVertex(last), first);
        const double visible = length(first, second);
        const auto at = [&](double place) {
            const auto t = static_cast<float>(visible > 0 ? std::clamp(place / visible, 0.0, 1.0) : 0);
            return Vertex{first.x + (second.x - first.x) * t, first.y + (second.y - first.y) * t,
                          first.depth + (second.depth - first.depth) * t, color};
        };
        // Starts with the period that is already under way: after 30 pixels of a pattern 9, 5 it
        // begins at -2, and 7 pixels of the first dash remain. Dashes that end before 0 are
        // skipped, and at() cuts the others to the visible part.
        for (double place = -std::fmod(along, period); place < visible;)
            for (size_t i = 0; i < dashes.size(); i += 2) {
                const double dashEnd = place + dashes[i] * JOxRasterizer::kSamples;
                if (dashEnd > 0 && place < visible)
                    AddLine(at(place), at(dashEnd), halfWidth);
                place = dashEnd + dashes[i + 1] * JOxRasterizer::kSamples;
            }
        along += visible;
    }
}

void JOxImageDrawTarget::AddLine(const Vertex& start, const Vertex& end, double halfWidth)
{
    // A rectangle along the line, a little longer so that a polyline has no gaps at its corners.
    const double dx = end.x - start.x, dy = end.y - start.y, length = std::hypot(dx, dy);
    // This is the direction with the length of half the width. A line without length points to the
    // right, which leaves a dot and avoids dividing by 0.
    const double ux = length > 0 ? dx / length * halfWidth : halfWidth, uy = length > 0 ? dy / length * halfWidth : 0;
    const double reach = 0.5;
    // There its depth goes on, or a wide line would sink below a narrow one at its nearer end.
    const double deeper = (end.depth - start.depth) * (length > halfWidth ? halfWidth / length : 1);
    const Kind kind = GetState().hiding == JOxHiding::OnlyHidden ? Kind::HiddenLine : Kind::Line;
    const auto add = [&](const Vertex& at, double along, double across) {
        return m_rasterizer.AddVertex({float(at.x + ux * along - uy * across), float(at.y + uy * along + ux * across),
                                       float(at.depth + deeper * along), at.color});
    };
    const uint32_t a = add(start, -reach, 1), b = add(start, -reach, -1), c = add(end, reach, -1),
                   d = add(end, reach, 1);
    m_rasterizer.AddTriangle(kind, a, b, c);
    m_rasterizer.AddTriangle(kind, a, c, d);
}

void JOxImageDrawTarget::DrawMarker(const PkGePoint3d& point, double pixels)
{
    const Seen seen = See(point, Pack(GetState().color));
    // A marker isn't cut like a line: it is left out when its middle is outside.
    if (!seen.IsInside(GetViewTransform().GetNearestDistance(), kReach))
        return;
    SetDepth(2 * kLineBias);
    constexpr uint32_t kCorners = 20;
    const Vertex middle = MakeVertex(seen);
    // The ring below relies on its vertices following this one by number, so nothing else may be
    // added in between.
    const uint32_t center = m_rasterizer.AddVertex(middle);
    // The size is the width of the disc, so half of it is the radius.
    const double radius = pixels * JOxRasterizer::kSamples / 2;
    for (uint32_t i = 0; i < kCorners; ++i) {
        const double angle = i * 2 * M_PI / kCorners;
        m_rasterizer.AddVertex({float(middle.x + std::cos(angle) * radius), float(middle.y + std::sin(angle) * radius),
                                middle.depth, middle.color});
    }
    // The remainder closes the ring: the last triangle goes from corner 19 back to corner 0.
    for (uint32_t i = 0; i < kCorners; ++i)
        m_rasterizer.AddTriangle(Kind::Line, center, center + 1 + i, center + 1 + (i + 1) % kCorners);
}

void JOxImageDrawTarget::DrawText(const PkGePoint3d& anchor, double pixelsRight, double pixelsUp,
                                  std::wstring_view text, const JOxTextStyle& style)
{
    PkGePoint3d device = ModelToDevice(anchor);
    if (device.z < GetViewTransform().GetNearestDistance())
        return;
    device.x += pixelsRight;
    device.y -= pixelsUp;
    Label& label = m_labels.emplace_back(device, std::wstring(text), style, GetState().color);
    // Without an anchor the label is shown whatever lies in front of it.
    if (GetState().view || GetState().isAlwaysVisible)
        return;
    label.anchor = MakeVertex(See(anchor, 0));
    // Labels don't go through SetDepth(), so the same sum of shift and priority is made here.
    // Finish() compares it once everything is drawn.
    label.anchor->depth += 3 * kLineBias + GetState().depthPriority * kPriorityBias;
}

void JOxImageDrawTarget::DrawLabels(Image& image) const
{
    if (m_labels.empty())
        return;
    // Cairo draws straight into the pixels of the image, whose rows follow each other without gaps
    // at 4 bytes per pixel. The image must therefore stay in place until the surface is destroyed.
    cairo_surface_t* surface =
        cairo_image_surface_create_for_data(reinterpret_cast<unsigned char*>(image.pixels.data()), CAIRO_FORMAT_ARGB32,
                                            image.width, image.height, image.width * 4);
    cairo_t* cairo = cairo_create(surface);
    for (const Label& label : m_labels) {
        if (label.isHidden)
            continue;
        const JOxTextLayout layout(label.text, label.style);
        // The place of the label is the lower left corner of its text, while the layout is drawn
        // from its top, hence the height is taken off.
        layout.Draw(cairo, label.device.x, label.device.y - layout.GetSize().cy, label.color);
    }
    cairo_destroy(cairo);
    cairo_surface_destroy(surface);
}
