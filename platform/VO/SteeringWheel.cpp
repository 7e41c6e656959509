/*
 * Places, draws and hit-tests a ring of wedges around m_center, in pixels with y pointing down.
 * The wheel type picks a table of wedges, and Draw and Find both derive their angles from its
 * length, so that a wedge is found where it is drawn. Find answers an index into that table, which
 * GetWedge and Draw take; it is valid only until the type changes.
 */
#include "VO/SteeringWheel.h"

#include "Jo/TextLayout.h"

#include <numbers>

namespace {
using Tool = VOxZorloNavTool;

constexpr VOxSteeringWheel::Wedge kObjectWheel[] = {
    {L"ZOOM", Tool::Zoom}, {L"ORBIT", Tool::Orbit}, {L"PAN", Tool::Pan}, {L"REWIND", Tool::Rewind}};
// FORWARD runs the same operation as ZOOM; only the label differs.
constexpr VOxSteeringWheel::Wedge kBuildingWheel[] = {
    {L"FORWARD", Tool::Zoom}, {L"LOOK", Tool::Look}, {L"PAN", Tool::Pan}, {L"REWIND", Tool::Rewind}};
constexpr VOxSteeringWheel::Wedge kFullWheel[] = {{L"ZOOM", Tool::Zoom},     {L"ORBIT", Tool::Orbit},
                                                  {L"CENTER", Tool::Center}, {L"PAN", Tool::Pan},
                                                  {L"LOOK", Tool::Look},     {L"REWIND", Tool::Rewind}};

constexpr JOxColor kDisc{0.93f, 0.95f, 0.97f, 0.85f}, kToolHighlight{0.45f, 0.72f, 0.96f, 0.95f};
constexpr JOxColor kLine{0.45f, 0.50f, 0.56f, 1}, kText{0.22f, 0.27f, 0.33f, 1};

void DrawCentered(JOxDrawTarget& target, const PkGePoint3d& middle, const wchar_t* text)
{
    const JOxTextStyle style{.height = 10, .isBold = true};
    const SIZE size = JOxTextLayout(text, style).GetSize();
    target.DrawText(middle, -size.cx / 2.0, -size.cy / 2.0, text, style);
}
} // namespace

std::span<const VOxSteeringWheel::Wedge> VOxSteeringWheel::GetWedges() const
{
    switch (m_type) {
    case Tool::MiniObjectWheel:
    case Tool::BasicObjectWheel:
        return kObjectWheel;
    case Tool::MiniBuildingWheel:
    case Tool::BasicBuildingWheel:
        return kBuildingWheel;
    default:
        return kFullWheel;
    }
}

void VOxSteeringWheel::Follow(CPoint cursor)
{
    const double x = cursor.x - m_center.x, y = cursor.y - m_center.y, distance = std::hypot(x, y);
    // Two pixels less than the radius, so that the cursor is still on the disc after the centre is
    // rounded. On the large wheel the reach is 72: a cursor 100 pixels to the right of the centre
    // pulls it 28 pixels along. Within the reach nothing moves, which also keeps the division
    // clear of zero.
    const double reach = GetRadius() - 2;
    if (distance > reach)
        m_center = CPoint(int(std::lround(cursor.x - x * reach / distance)),
                          int(std::lround(cursor.y - y * reach / distance)));
}

// The first wedge is at the top; the others follow clockwise.
int VOxSteeringWheel::Find(CPoint pixel) const
{
    const double x = pixel.x - m_center.x, y = pixel.y - m_center.y, distance = std::hypot(x, y);
    if (distance < GetHole() || distance > GetRadius())
        return -1;
    const int count = int(GetWedges().size());
    const double turn = std::atan2(x, -y) / (2 * std::numbers::pi); // from the top, clockwise
    // Adding 0.5 centres each wedge on its angle, and adding the count keeps the left half from
    // going negative. With four wedges, a pixel straight to the left has turn −0.25: floor(−1 +
    // 0.5) + 4 = 3, the last wedge.
    return int(std::floor(turn * count + 0.5) + count) % count;
}

void VOxSteeringWheel::Draw(JOxDrawTarget& target, int highlighted) const
{
    const std::span<const Wedge> wedges = GetWedges();
    const double part = 2 * std::numbers::pi / wedges.size();
    const auto at = [&](double angle, double radius) {
        return PkGePoint3d{m_center.x + std::sin(angle) * radius, m_center.y - std::cos(angle) * radius, 0};
    };
    target.Push(0, 0);
    target.SetDeviceCamera(0, 0);
    target.SetLit(false);
    target.SetLineStyle({});
    for (size_t i = 0; i < wedges.size(); ++i) {
        constexpr int kSteps = 16;
        std::vector<PkGePoint3d> points;
        std::vector<uint32_t> corners;
        for (int step = 0; step <= kSteps; ++step) {
            // Half a wedge back from its middle, to match the rounding in Find.
            const double angle = (i - 0.5 + double(step) / kSteps) * part;
            const auto first = uint32_t(points.size());
            points.insert(points.end(), {at(angle, GetHole()), at(angle, GetRadius())});
            // Each step adds an inner point at an even index and an outer one at the next. Two
            // triangles join them to the pair of the following step, so the last step adds none.
            if (step < kSteps)
                corners.insert(corners.end(), {first, first + 1, first + 3, first, first + 3, first + 2});
        }
        target.SetMaterial(JOxMaterial(int(i) == highlighted ? kToolHighlight : kDisc, 0));
        target.DrawTriangles({points, {}, corners});

        // Out along the outer arc, back along the inner one, then closed with the first point.
        std::vector<PkGePoint3d> outline;
        for (size_t point = 0; point < points.size(); point += 2)
            outline.push_back(points[point + 1]);
        for (size_t point = points.size(); point > 0; point -= 2)
            outline.push_back(points[point - 2]);
        outline.push_back(outline.front());
        target.SetColor(kLine);
        target.DrawPolyline(outline);

        target.SetColor(kText);
        // A small wheel has no room for labels, so it names just the highlighted wedge, below the
        // disc.
        if (!IsMini())
            DrawCentered(target, at(i * part, (GetHole() + GetRadius()) / 2), wedges[i].label);
        else if (int(i) == highlighted)
            DrawCentered(target, at(std::numbers::pi, GetRadius() + 10), wedges[i].label);
    }
    target.Pop(0);
}
