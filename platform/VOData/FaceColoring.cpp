/*
 * Shows an analysis on faces through a strip texture. A value becomes a place between start and
 * end, the place a band, the band a colour; strip and GetColorNear use the same bands, so their
 * colours agree. Stripes have no stored places: Draw works them out from the view at each call. A
 * colouring of several bodies hands the face on to one of them.
 */
#include "VOData/FaceColoring.h"

#include <algorithm>
#include <cmath>

namespace {
// Of full strength; a turn around the circle of colours is 6 long, and starts with red.
JOxColor ColorOfHue(double hue)
{
    // Full up to 1 away from the middle, nothing from 2 on, by the shorter way around. Hue 8 is 2
    // from red, 0 from green and 2 from blue: pure green.
    const auto channel = [hue](double middle) {
        const double away = std::abs(std::remainder(hue - middle, 6));
        return float(std::clamp(2 - away, 0.0, 1.0));
    };
    return {channel(0), channel(2), channel(4), 1};
}

uint32_t PixelOf(const JOxColor& color)
{
    const auto channel = [](float value) { return uint32_t(value * 255 + 0.5f); };
    return 0xFF000000 | channel(color.red) << 16 | channel(color.green) << 8 | channel(color.blue);
}

template <class ColorAt> std::shared_ptr<const JOxTexture> MakeStrip(int width, const ColorAt& colorAt)
{
    const auto strip = std::make_shared<Image>(width, 1);
    for (int x = 0; x < width; ++x)
        strip->At(x, 0) = PixelOf(colorAt((x + 0.5) / width));
    return std::make_shared<JOxTexture>(strip);
}

int BandAt(double place, bool isGradient)
{
    const int count = VOxValueScale::CountBands(isGradient);
    // Place 1 would be band 18 of 18, so it is held at 17.
    return std::clamp(int(place * count), 0, count - 1);
}
} // namespace

VOxValueScale::VOxValueScale(double start, double end, bool isGradient)
    : m_start(start), m_end(end), m_isGradient(isGradient)
{
    // Both counts divide it, 18 pixels for each of 100 bands or 100 for each of 18, so no pixel
    // straddles a border.
    constexpr int kWidth = 1800; // the bands have sharp borders from nearby, too
    m_texture = MakeStrip(kWidth, [&](double place) { return GetBandColor(BandAt(place, isGradient), isGradient); });
}

JOxColor VOxValueScale::GetBandColor(int band, bool isGradient)
{
    constexpr double kBlue = 4, kToGreen = 4;
    return ColorOfHue(kBlue + kToGreen * band / (CountBands(isGradient) - 1));
}

float VOxValueScale::GetPlace(double value) const
{
    constexpr double kNoRange = 1e-9;
    const double range = m_end - m_start, way = value - m_start;
    // The sign stays in: from 10 to 0 the value 2.5 gives -7.5 / -10 = 0.75. Values outside the
    // range give places outside 0 to 1.
    if (std::abs(range) > kNoRange)
        return float(way / range);
    return std::abs(way) <= kNoRange ? 0.5f : way < 0 ? 0.0f : 1.0f;
}

JOxColor VOxValueScale::GetColor(double value) const
{
    return GetColorAt(GetPlace(value));
}

JOxColor VOxValueScale::GetColorAt(float place) const
{
    // Clamped before BandAt, whose conversion to int needs a number that fits.
    return GetBandColor(BandAt(std::clamp(place, 0.0f, 1.0f), m_isGradient), m_isGradient);
}

double VOxMirroredStripes::GetPlace(const PkGePoint3d& point, const PkGeVector3d& normal,
                                    const JOxViewTransform& view) const
{
    // From the eye in a parallel view too: seen from far away, flat faces would be all black or all white.
    const PkGeVector3d way = (point - view.eye).normal();
    // Needs a normal of length 1, or the mirrored way would not have that length either.
    const PkGeVector3d mirrored = way - normal * (2 * way.dotProduct(normal));
    const PkGeVector3d axis = pattern == Level ? view.up : pattern == Upright ? view.right : -view.direction;
    return (1 + mirrored.dotProduct(axis)) / 2 * count;
}

VOxFaceColoring::VOxFaceColoring(const VOxValueScale& scale, std::shared_ptr<const void> owner)
    : m_owner(std::move(owner)), m_texture(scale.GetTexture()), m_scale(scale)
{
}

VOxFaceColoring::VOxFaceColoring(const VOxMirroredStripes& stripes, std::shared_ptr<const void> owner)
    : m_owner(std::move(owner)), m_stripes(std::make_unique<VOxMirroredStripes>(stripes))
{
    constexpr int kWidth = 256;
    m_texture = MakeStrip(kWidth, [&](double place) {
        // The strip is one stripe with the dark part in the middle: width 0.5 darkens 0.25 to
        // 0.75, opacity 0.9 leaves 0.1 of the light.
        const float light = std::abs(place - 0.5) < stripes.width / 2 ? float(1 - stripes.opacity) : 1;
        return JOxColor{light, light, light, 1};
    });
}

void VOxFaceColoring::AddFace(uint32_t index, const VOxBodyDLEntity::FaceMesh& mesh, std::vector<float> places)
{
    m_faces[index] = {mesh, std::move(places)};
}

std::optional<JOxColor> VOxFaceColoring::GetColorNear(uint32_t face, const PkGePoint3d& point) const
{
    const auto found = m_faces.find(face);
    if (!m_scale || found == m_faces.end() || found->second.places.empty())
        return {};
    const std::span<const PkGePoint3d> points = found->second.mesh.points;
    const auto nearest =
        std::ranges::min_element(points, {}, [&](const PkGePoint3d& each) { return (each - point).length(); });
    return m_scale->GetColorAt(found->second.places[nearest - points.begin()]);
}

bool VOxFaceColoring::Draw(uint32_t index, JOxDrawTarget& target) const
{
    // The last body that starts at or before the index. With bodies at 0, 6 and 10, index 7
    // becomes face 1 of the second.
    if (const auto next = m_bodies.upper_bound(index); next != m_bodies.begin()) {
        const auto& [first, body] = *std::prev(next);
        return body && body->Draw(index - first, target);
    }
    const auto found = m_faces.find(index);
    if (found == m_faces.end())
        return false;
    const auto& [mesh, values] = found->second;
    std::vector<float> seen; // each view has its own stripes
    if (m_stripes) {
        const PkGeMatrix3d& toScene = target.GetModelingMatrix();
        seen.reserve(mesh.points.size());
        // The eye is in the scene, so points and normals go there first. The matrix may scale,
        // hence the new unit length.
        for (size_t i = 0; i < mesh.points.size(); ++i)
            seen.push_back(float(m_stripes->GetPlace(toScene * mesh.points[i], (toScene * mesh.normals[i]).normal(),
                                                     target.GetViewTransform())));
    }
    // A scale must not repeat: place 1.02 would come back as 0.02, blue instead of green.
    const JOxPlacedTexture colors{
        .texture = m_texture, .places = m_stripes ? seen : values, .repeats = m_stripes != nullptr};
    target.DrawTriangles({mesh.points, mesh.normals, mesh.triangles, &colors});
    return true;
}
