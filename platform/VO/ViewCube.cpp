/*
 * Draws a cube of half-width 1 around the origin and finds which part of it lies under a pixel.
 * Draw and Find share MakeCamera, the table of sides and the cuts, so that what lights up is what
 * gets picked. Sides are described in the cube's own axes, and ToWorld turns them to the model's.
 * A Zone is the sum of the side's normal and the field's offsets, which makes it independent of
 * the side it was reached from.
 */
#include "VO/ViewCube.h"

#include "Jo/TextLayout.h"

namespace {
constexpr double kBorder = 0.68; // from there to 1, a side belongs to its edges and corners

// The camera of the cube sees it in one size, from wherever the view looks.
constexpr double kField = 3.7;
// The corners lie √3, about 1.73, from the middle, so from this distance a field of 3.7 holds the
// cube however it is turned.
constexpr double kDistance = 9;

constexpr JOxColor kSideColor{0.97f, 0.98f, 1.00f, 1}, kSideHighlight{0.45f, 0.72f, 0.96f, 1};
constexpr JOxColor kLineColor{0.45f, 0.50f, 0.56f, 1}, kTextColor{0.22f, 0.27f, 0.33f, 1};

// In the cube's own coordinates: right, back, up.
struct Side
{
    PkGeVector3d normal, right, up; // as its label reads
    const wchar_t* label;
};
constexpr Side kSides[] = {
    {{0, -1, 0}, {1, 0, 0}, {0, 0, 1}, L"FRONT"}, {{0, 1, 0}, {-1, 0, 0}, {0, 0, 1}, L"BACK"},
    {{1, 0, 0}, {0, 1, 0}, {0, 0, 1}, L"RIGHT"},  {{-1, 0, 0}, {0, -1, 0}, {0, 0, 1}, L"LEFT"},
    {{0, 0, 1}, {1, 0, 0}, {0, 1, 0}, L"TOP"},    {{0, 0, -1}, {1, 0, 0}, {0, -1, 0}, L"BOTTOM"},
};

// A side is cut into nine fields; −1 and 1 are its borders.
constexpr double kCuts[] = {-1, -kBorder, kBorder, 1};

int GetField(double place)
{
    return place < -kBorder ? -1 : place > kBorder ? 1 : 0;
}

VOxViewCube::Zone GetZone(const Side& side, int right, int up)
{
    // On FRONT, the upper right field gives (0, −1, 0) + (1, 0, 0) + (0, 0, 1) = (1, −1, 1). The
    // upper left field of RIGHT gives the same, so all fields of an edge or corner light up
    // together.
    const PkGeVector3d zone = side.normal + side.right * right + side.up * up;
    return {int(zone.x), int(zone.y), int(zone.z)};
}

// The light comes over the user's left shoulder, so that the three sides that can be seen stand out from each other.
JOxColor Shade(const JOxColor& color, const PkGeVector3d& normal, const JOxViewTransform& view)
{
    const PkGeVector3d lamp = (view.up * 0.8 - view.right * 0.35 - view.direction).normal();
    // Between 0.7 for a side turned away from the lamp and 1 for one that faces it, so no side
    // gets too dark to read.
    const auto light = float(0.7 + 0.3 * std::max(normal.dotProduct(lamp), 0.0));
    return {color.red * light, color.green * light, color.blue * light, color.alpha};
}

JOxWorldCamera MakeCamera(const JOxWorldCamera& ofView)
{
    JOxWorldCamera camera(kField, kField);
    // The cube's camera takes only the direction and up vector of the view; its position and zoom
    // don't matter here.
    camera.SetPositionTargetUpVector(PkGePoint3d() - ofView.GetViewDirection() * kDistance, {}, ofView.GetUpVector());
    camera.SetProjectionType(JOxCamera::Perspective);
    return camera;
}
} // namespace

// Looking at the front means looking towards the back, hence m_back. The up axis is computed again
// from the other two, so the axes stay perpendicular even if `up` leans; it must not be parallel
// to `front`, though. The members have to stay declared in this order, since m_up is made from the
// first two.
VOxViewCube::VOxViewCube(const PkGeVector3d& front, const PkGeVector3d& up, const CRect& place)
    : m_right(front.crossProduct(up).normal()), m_back(front.normal()), m_up(m_right.crossProduct(m_back)),
      m_place(place)
{
}

PkGeVector3d VOxViewCube::GetDirection(const Zone& zone) const
{
    // A zone points outwards from the middle and the user looks inwards, hence the minus. A zone
    // of three zeros has no direction.
    return -ToWorld({double(zone.right), double(zone.back), double(zone.up)}).normal();
}

void VOxViewCube::Draw(JOxDrawTarget& target, const JOxWorldCamera& ofView,
                       const std::optional<Zone>& highlighted) const
{
    constexpr double kLabelHeight = 0.5, kLabelWidth = 1.36;
    const JOxWorldCamera camera = MakeCamera(ofView);
    const JOxViewTransform view = camera.GetTransform(1, 1);
    target.Push(0, 0);
    target.SetViewport(m_place);
    target.SetCamera(camera);
    target.SetModelingMatrix(PkGeMatrix3d::kIdentity);
    target.SetLineStyle({});
    target.SetLit(false);

    for (const Side& side : kSides) {
        const PkGeVector3d normal = ToWorld(side.normal), right = ToWorld(side.right), up = ToWorld(side.up);
        const PkGePoint3d middle = PkGePoint3d() + normal;
        // Measured from the eye, as perspective can hide a side that the view direction alone
        // would count as visible. The sides left over never cover each other, because the cube is
        // convex, so their order doesn't matter.
        if ((camera.GetPosition() - middle).dotProduct(normal) <= 0)
            continue; // seen from behind

        for (int row = 0; row < 3; ++row)
            for (int column = 0; column < 3; ++column) {
                const auto corner = [&](int x, int y) { return middle + right * kCuts[x] + up * kCuts[y]; };
                const PkGePoint3d points[] = {corner(column, row), corner(column + 1, row), corner(column + 1, row + 1),
                                              corner(column, row + 1)};
                constexpr uint32_t kCorners[] = {0, 1, 2, 0, 2, 3};
                // Columns and rows 0 to 2 become the offsets −1 to 1 of GetZone. With nothing
                // highlighted the comparison is false for every field.
                const bool isHighlighted = highlighted == GetZone(side, column - 1, row - 1);
                target.SetMaterial(JOxMaterial(Shade(isHighlighted ? kSideHighlight : kSideColor, normal, view), 0));
                target.DrawTriangles({points, {}, kCorners});
            }

        target.SetColor(kLineColor);
        const PkGePoint3d outline[] = {middle - right - up, middle + right - up, middle + right + up,
                                       middle - right + up, middle - right - up};
        target.DrawPolyline(outline);

        JOxTextStyle style{.height = 100, .isBold = true};
        const SIZE size = JOxTextLayout(side.label, style).GetSize();
        // Measured at height 100, then shrunk to fit both limits; the width limit is that of the
        // middle field, 2 × 0.68. A label 400 wide and 100 high gets min(0.005, 0.0034), which
        // makes its height 0.34.
        const double scale = std::min(kLabelHeight / size.cy, kLabelWidth / size.cx);
        style.height *= scale;
        target.SetColor(kTextColor);
        // Lifted a little off the side, so that the letters don't lie in the same plane as its
        // fields.
        const PkGePoint3d start = middle + normal * 0.01 - right * (size.cx * scale / 2) - up * (size.cy * scale / 2);
        target.DrawTextInModel(start, right, up, side.label, style);
    }
    target.Pop(0);
}

std::optional<VOxViewCube::Zone> VOxViewCube::Find(CPoint pixel, const JOxWorldCamera& ofView) const
{
    if (!m_place.PtInRect(pixel))
        return {};
    const JOxViewTransform view = MakeCamera(ofView).GetTransform(m_place.Width(), m_place.Height());
    const PkGePoint3d target =
        view.ToWorld({double(pixel.x - m_place.left), double(pixel.y - m_place.top), view.targetDistance});
    const PkGeVector3d ray = (target - view.eye).normal(), eye = view.eye.asVector();

    for (const Side& side : kSides) {
        const PkGeVector3d normal = ToWorld(side.normal);
        // Sides that the ray meets from within are skipped. A hit on one of the others is where
        // the ray enters the cube, so the first match is the right one.
        const double approach = -ray.dotProduct(normal);
        if (approach <= 0)
            continue;
        // The side lies in the plane at distance 1 along its normal. From an eye 9 units straight
        // in front, the way is (9 − 1) / 1 = 8.
        const PkGeVector3d hit = eye + ray * ((eye.dotProduct(normal) - 1) / approach);
        const double right = hit.dotProduct(ToWorld(side.right)), up = hit.dotProduct(ToWorld(side.up));
        if (std::abs(right) <= 1 && std::abs(up) <= 1)
            return GetZone(side, GetField(right), GetField(up));
    }
    return {};
}
