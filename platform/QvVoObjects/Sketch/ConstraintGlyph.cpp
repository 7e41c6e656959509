/*
 * Draws the signs of constraints as a bar of small tiles, and helps to mark and find the points
 * they refer to. Build lays the bar out in pixels around the origin, sets attributes for its size
 * and its turn towards the viewer, and puts it into an outer list that moves it to its place. Each
 * tile takes its sign from a shared table of polylines and draws it over its own background.
 */
#include "QvVoObjects/Sketch/ConstraintGlyph.h"

#include "VOData/DisplayListItems.h"
#include "VOData/GraphicsContext.h"
#include "VOData/PrimAttr.h"

#include <map>
#include <numbers>

namespace {
// Half the side of a tile, which is thus 16 by 16; the grip is narrower but just as high.
constexpr double kHalf = 8, kGripWidth = 6; // pixels
constexpr JOxColor kTile{1, 1, 1, 1}, kGripTile{0.8f, 0.84f, 0.9f, 1}, kSign{0.1f, 0.2f, 0.45f, 1},
    kFrame{0.45f, 0.5f, 0.6f, 1};

using Outline = std::vector<PkGePoint3d>;
using Sign = std::vector<Outline>;

Outline Circle(double x, double y, double radius, double from = 0, double to = 2 * std::numbers::pi)
{
    constexpr int kPieces = 16;
    Outline line;
    // Runs to kPieces inclusive: 16 pieces need 17 points. For a full turn the last point falls on
    // the first and closes the line.
    for (int i = 0; i <= kPieces; ++i) {
        const double angle = from + (to - from) * i / kPieces;
        line.push_back({x + radius * std::cos(angle), y + radius * std::sin(angle), 0});
    }
    return line;
}

// In pixels from the middle of the tile.
const Sign& GetSign(QVxGlyphSign sign)
{
    const Outline kAxis{{-5, -5, 0}, {-2, 6, 0}}; // the line, before the letter
    // Filled once, at the first call. Each sign is a set of separate strokes, so a gap in a sign
    // needs a new outline.
    static const std::map<QVxGlyphSign, Sign> signs = {
        {QVxGlyphSign::Grip, {{{-1, 4, 0}, {1, 4, 0}}, {{-1, 0, 0}, {1, 0, 0}}, {{-1, -4, 0}, {1, -4, 0}}}},
        {QVxGlyphSign::Horizontal, {{{-5, 0, 0}, {5, 0, 0}}}},
        {QVxGlyphSign::Vertical, {{{0, -5, 0}, {0, 5, 0}}}},
        {QVxGlyphSign::Parallel, {{{-5, -5, 0}, {1, 5, 0}}, {{-1, -5, 0}, {5, 5, 0}}}},
        {QVxGlyphSign::Perpendicular, {{{-5, -4, 0}, {5, -4, 0}}, {{0, -4, 0}, {0, 5, 0}}}},
        {QVxGlyphSign::Collinear, {{{-6, -5, 0}, {-1, 0, 0}}, {{1, 2, 0}, {5, 6, 0}}, {{1, -2, 0}, {-1, 2, 0}}}},
        {QVxGlyphSign::Concentric, {Circle(0, 0, 5.5), Circle(0, 0, 2)}},
        {QVxGlyphSign::Equal, {{{-5, 2, 0}, {5, 2, 0}}, {{-5, -2, 0}, {5, -2, 0}}}},
        {QVxGlyphSign::Tangent, {{{-6, 4, 0}, {6, 4, 0}}, Circle(0, -0.5, 4)}},
        {QVxGlyphSign::Symmetric,
         {{{0, -6, 0}, {0, 6, 0}}, {{-3, 4, 0}, {-6, 0, 0}, {-3, -4, 0}}, {{3, 4, 0}, {6, 0, 0}, {3, -4, 0}}}},
        {QVxGlyphSign::Fixed,
         {{{-4, -5, 0}, {4, -5, 0}, {4, 1, 0}, {-4, 1, 0}, {-4, -5, 0}}, Circle(0, 1, 3, 0, std::numbers::pi)}},
        {QVxGlyphSign::MidPoint, {{{-6, -3, 0}, {6, -3, 0}}, {{0, -3, 0}, {-3, 4, 0}, {3, 4, 0}, {0, -3, 0}}}},
        {QVxGlyphSign::Coincident, {{{-4, 6, 0}, {-4, -4, 0}, {6, -4, 0}}, Circle(-4, -4, 2)}},
        {QVxGlyphSign::Projected,
         {{{-6, -5, 0}, {6, -5, 0}}, {{0, 6, 0}, {0, -3, 0}}, {{-3, 0, 0}, {0, -3, 0}, {3, 0, 0}}}},
        {QVxGlyphSign::ParallelToX, {kAxis, {{0, 3, 0}, {6, -5, 0}}, {{6, 3, 0}, {0, -5, 0}}}},
        {QVxGlyphSign::ParallelToY, {kAxis, {{0, 3, 0}, {3, -1, 0}, {6, 3, 0}}, {{3, -1, 0}, {3, -5, 0}}}},
        {QVxGlyphSign::ParallelToZ, {kAxis, {{0, 3, 0}, {6, 3, 0}, {0, -5, 0}, {6, -5, 0}}}},
        {QVxGlyphSign::Other, {Circle(0, 0, 1.5)}},
    };
    // A sign without a row above makes at() throw, so a new value of the enumeration needs its row
    // here.
    return signs.at(sign);
}

// As high as a tile.
std::vector<PkGePoint3d> Rectangle(const PkGePoint3d& middle, double halfWidth)
{
    // The corners run counterclockwise from the bottom left. The two triangles of Tile, 0-1-2 and
    // 0-2-3, rely on this order.
    const double left = middle.x - halfWidth, right = middle.x + halfWidth, bottom = middle.y - kHalf,
                 top = middle.y + kHalf, z = middle.z;
    return {{left, bottom, z}, {right, bottom, z}, {right, top, z}, {left, top, z}};
}

class Tile : public VOxDisplayListMesh
{
    TQU_META(Tile)

public:
    Tile(const PkGePoint3d& middle, double halfWidth, QVxGlyphSign sign)
        : VOxDisplayListMesh(Rectangle(middle, halfWidth), {0, 1, 2, 0, 2, 3}),
          m_color(sign == QVxGlyphSign::Grip ? kGripTile : kTile), m_sign(GetSign(sign))
    {
        // Moves the tile's own copy of the sign from the origin to its middle; the shared table
        // stays unchanged.
        for (Outline& line : m_sign)
            for (PkGePoint3d& point : line)
                point = point + middle.asVector();
    }

protected:
    void OnDraw(VOxGraphicsContext* graphics, VOxPrimAttrCtx* attributes) override
    {
        JOxDrawTarget* target = graphics->GetDrawTarget();
        // Pairs with the Pop at the end, which keeps the material, colour and line style set here
        // from reaching what is drawn next.
        target->Push(0, 0);
        target->SetLit(false);
        target->SetMaterial(JOxMaterial(m_color));
        VOxDisplayListMesh::OnDraw(graphics, attributes);
        // Set only after the background is drawn. The strokes lie in the same plane as the tile
        // and need the priority to show on top of it.
        target->SetDepthPriority(2);
        target->SetColor(kSign);
        target->SetLineStyle({.width = 1.5f});
        for (const Outline& line : m_sign)
            target->DrawPolyline(line);
        target->Pop(0);
    }

private:
    JOxColor m_color;
    Sign m_sign;
};
TQU_TRANSIENT_META_IMPL(Tile, VOxDisplayListMesh)
} // namespace

TQuRef<VOxDisplayList> QVxGlyphBar::Build() const
{
    const double gripWidth = grip ? kGripWidth : 0;
    // With a grip and two glyphs the bar is 6 + 2 * 16 = 38 wide, so this is 19.
    const double halfWidth = (gripWidth + 2 * kHalf * double(glyphs.size())) / 2;
    // So far off that it doesn't touch a line that runs along the side.
    // In space the side may be seen from anywhere, but what the cursor is to reach from its place stays close to it.
    const bool isClose = side.z == 0 || !grip;
    // Half the bar's extent towards the side, plus the gap. For that bar and a gap of 4, a side of
    // (1,0,0) gives 23 and (0,1,0) gives 12; the far variant gives 19 + 8 + 4 = 31. This takes the
    // side to have length 1.
    const double distance =
        (isClose ? std::abs(side.x) * halfWidth + std::abs(side.y) * kHalf : halfWidth + kHalf) + gap;
    const PkGePoint3d middle = PkGePoint3d::kOrigin + side * distance;

    const TQuRef<VOxDisplayList> bar(new VOxDisplayList);
    const auto add = [&](const TQuRef<VOxDisplayListItem>& item, const SmartPtr<VOxModelProxy>& proxy, uint32_t id) {
        if (proxy)
            item->SetModelProxy(proxy);
        bar->Add(item, id);
    };
    // The left edge of the next tile. In the example above, measured from the middle, the grip is
    // centred at -16 and the glyphs at -5 and 11, which ends the bar at 19.
    double x = middle.x - halfWidth;
    if (grip)
        add(TQuRef<VOxDisplayListItem>(
                new Tile({x + gripWidth / 2, middle.y, middle.z}, gripWidth / 2, QVxGlyphSign::Grip)),
            grip, Grip);
    // Adds 0 without a grip, so the first glyph then starts at the left end.
    x += gripWidth;
    // The ids follow the order of the glyphs, so an id less FirstGlyph is the index of its glyph.
    uint32_t id = FirstGlyph;
    for (const Glyph& glyph : glyphs) {
        add(TQuRef<VOxDisplayListItem>(new Tile({x + kHalf, middle.y, middle.z}, kHalf, glyph.sign)), glyph.proxy,
            id++);
        x += 2 * kHalf;
    }
    Outline outline = Rectangle(middle, halfWidth);
    // A polyline doesn't close by itself, so the first corner is repeated.
    outline.push_back(outline.front());
    const TQuRef<VOxDisplayListItem> border(new VOxDisplayListPolyLine(std::move(outline)));
    add(border, frame, Frame);
    border->PushAttribute(MakeCounted<VOxColorMaterialPrimAttr>(kFrame));

    // Size and turn are set on the inner list, whose coordinates are pixels around the origin. The
    // move to the place is in the coordinates of the model and therefore belongs to a list
    // outside.
    bar->PushAttribute(MakeCounted<VOxNonScalablePrimAttr>(1, PkGePoint3d::kOrigin, 1));
    bar->PushAttribute(MakeCounted<VOxBillboardPrimAttr>(middle));
    bar->PushAttribute(MakeCounted<VOxDepthRangePrimAttr>(0, 0.4));
    const TQuRef<VOxDisplayList> moved(new VOxDisplayList);
    moved->Add(bar);
    moved->SetTransform(PkGeMatrix3d().setToTranslation(place.asVector()));
    return moved;
}

void AddGlyphDot(VOxDisplayList& list, const PkGePoint3d& place, bool isPointedAt)
{
    constexpr JOxColor kDot{0.95f, 0.75f, 0.1f, 1}, kPointedAt{0.95f, 0.3f, 0.1f, 1};
    const TQuRef<VOxDisplayListItem> dot(new VOxDisplayListPoint(place));
    list.Add(dot);
    // Pointing at the dot changes only its colour; place and priority are the same either way.
    dot->PushAttribute(MakeCounted<VOxColorMaterialPrimAttr>(isPointedAt ? kPointedAt : kDot));
    dot->PushAttribute(MakeCounted<VOxDepthPriorityPrimAttr>(1));
}

// Finds the point at which two curves touch, or nothing if they stay apart. An empty pointer or an
// entity that isn't a curve also gives nothing.
std::optional<PkGePoint3d> FindMeetingPoint(const std::unique_ptr<PkGeEntity3d>& a,
                                            const std::unique_ptr<PkGeEntity3d>& b)
{
    const auto *first = dynamic_cast<const PkGeCurve3d*>(a.get()), *second = dynamic_cast<const PkGeCurve3d*>(b.get());
    if (!first || !second)
        return {};
    PkGePoint3d onFirst, onSecond;
    const auto *line = dynamic_cast<const PkGeLinearEnt3d*>(first),
               *other = dynamic_cast<const PkGeLinearEnt3d*>(second);
    if (line && other) { // without a search, since most are lines
        if (!line->closestPoints(*other, onFirst, onSecond))
            return {};
        // Brings the points back onto the curves themselves. Where lines would meet only beyond an
        // end, the points now lie apart: for (0,0) to (1,0) and (3,-1) to (3,1) they are (1,0) and
        // (3,0), so the distance of 2 rules out a meeting.
        onFirst = first->closestPointTo(onFirst);
        onSecond = second->closestPointTo(onSecond);
    } else
        onFirst = first->closestPointTo(*second, onSecond);
    constexpr double kMeet = 1e-4; // what the search for the nearest points leaves
    // Of the two nearly equal points the one on the first curve is returned, so swapping the
    // curves may shift the result by less than kMeet.
    return onFirst.distanceTo(onSecond) < kMeet ? std::optional(onFirst) : std::nullopt;
}
