/*
 * Lays out and draws a column of buttons at the right edge of a view, and finds the button under a
 * pixel. A button is known by its index in one shared table, which gives its command, its icon and
 * its place from the top. The owner moves the bar aside with StayBeside where needed, then passes
 * the index from Find to Draw as the highlight or to GetCommand.
 */
#include "VO/NavigationBar.h"

#include "ZOUI/Resources.h"

#include <numbers>

namespace {
constexpr int kButtonSize = 28, kMargin = 8;

constexpr JOxColor kButton{0.93f, 0.95f, 0.97f, 0.85f}, kButtonHighlight{0.45f, 0.72f, 0.96f, 0.95f};
constexpr JOxColor kFrame{0.45f, 0.50f, 0.56f, 1}, kInk{0.22f, 0.27f, 0.33f, 1};

using Stroke = std::vector<PkGePoint3d>; // in pixels from the middle of the button

// Angles are in degrees and run clockwise from the right, as y grows downwards. The 24 steps give
// 25 points, so a full circle ends where it began and is closed.
Stroke Arc(double x, double y, double radius, double start = 0, double end = 360)
{
    constexpr int kSteps = 24;
    Stroke arc;
    for (int i = 0; i <= kSteps; ++i) {
        const double angle = (start + (end - start) * i / kSteps) * std::numbers::pi / 180;
        arc.push_back({x + std::cos(angle) * radius, y + std::sin(angle) * radius, 0});
    }
    return arc;
}

struct Button
{
    UINT command;
    std::vector<Stroke> icon;
};

// The order here is the order on screen. The table is built at the first call and then shared by
// all bars.
const std::vector<Button>& GetButtons()
{
    static const std::vector<Button> buttons = {
        {ID_WHEEL,
         {Arc(0, 0, 9), Arc(0, 0, 3), {{-9, 0}, {-3, 0}}, {{3, 0}, {9, 0}}, {{0, -9}, {0, -3}}, {{0, 3}, {0, 9}}}},
        {ID_PAN,
         {{{-9, 0}, {9, 0}},
          {{0, -9}, {0, 9}},
          {{-6, -3}, {-9, 0}, {-6, 3}},
          {{6, -3}, {9, 0}, {6, 3}},
          {{-3, -6}, {0, -9}, {3, -6}},
          {{-3, 6}, {0, 9}, {3, 6}}}},
        {ID_ZOOM, {Arc(-2, -2, 6), {{2.5, 2.5}, {9, 9}}, {{-5, -2}, {1, -2}}, {{-2, -5}, {-2, 1}}}},
        {ID_ZOOM_ALL,
         {{{-9, -5}, {-9, -9}, {-5, -9}},
          {{5, -9}, {9, -9}, {9, -5}},
          {{9, 5}, {9, 9}, {5, 9}},
          {{-5, 9}, {-9, 9}, {-9, 5}},
          {{-4, -4}, {4, -4}, {4, 4}, {-4, 4}, {-4, -4}}}},
        {ID_ROTATE, {Arc(0, 0, 8, 20, 320), {{2, -6}, {6.5, -5}, {7, -9.5}}}},
        {ID_LOOK_AT,
         {{{-9, 0}, {-5, -4}, {0, -5.5}, {5, -4}, {9, 0}, {5, 4}, {0, 5.5}, {-5, 4}, {-9, 0}}, Arc(0, 0, 2.5)}},
    };
    return buttons;
}
} // namespace

VOxNavigationBar::VOxNavigationBar(int viewWidth, int viewHeight)
{
    // Six buttons make 168 pixels: in a view of 800 by 600 the bar starts at 216 and reaches from
    // 764 to 792 across.
    const int height = int(GetButtons().size()) * kButtonSize, top = (viewHeight - height) / 2;
    m_place = CRect(viewWidth - kMargin - kButtonSize, top, viewWidth - kMargin, top + height);
}

void VOxNavigationBar::StayBeside(const CRect& other)
{
    // Moves left until its right edge meets the other's left one, and only if they overlap; the
    // height stays.
    if (CRect common; common.IntersectRect(m_place, other))
        m_place.OffsetRect(other.left - m_place.right, 0);
}

UINT VOxNavigationBar::GetCommand(int button)
{
    // The index must be one of the table's: the -1 that Find gives beside the bar has to be
    // handled before.
    return GetButtons()[button].command;
}

CRect VOxNavigationBar::GetButton(int index) const
{
    const int top = m_place.top + index * kButtonSize;
    return CRect(m_place.left, top, m_place.right, top + kButtonSize);
}

int VOxNavigationBar::Find(CPoint pixel) const
{
    // 60 pixels below the top is button 2. PtInRect leaves out the bottom edge, where the division
    // would give an index past the last button.
    return m_place.PtInRect(pixel) ? int(pixel.y - m_place.top) / kButtonSize : -1;
}

void VOxNavigationBar::Draw(JOxDrawTarget& target, int highlighted) const
{
    target.Push(0, 0);
    // From here on coordinates are pixels of the view, until Pop brings back the scene's camera.
    target.SetDeviceCamera(0, 0);
    target.SetLit(false);
    for (int i = 0; i < int(GetButtons().size()); ++i) {
        const CRect place = GetButton(i);
        // The fifth corner repeats the first to close the frame; the triangles use the first four.
        const PkGePoint3d corners[] = {{double(place.left), double(place.top)},
                                       {double(place.right), double(place.top)},
                                       {double(place.right), double(place.bottom)},
                                       {double(place.left), double(place.bottom)},
                                       {double(place.left), double(place.top)}};
        constexpr uint32_t kTriangles[] = {0, 1, 2, 0, 2, 3};
        target.SetMaterial(JOxMaterial(i == highlighted ? kButtonHighlight : kButton, 0));
        target.DrawTriangles({corners, {}, kTriangles});
        target.SetLineStyle({});
        target.SetColor(kFrame);
        target.DrawPolyline(corners);

        target.SetLineStyle({.width = 1.5});
        target.SetColor(kInk);
        const PkGeVector3d middle{(place.left + place.right) / 2.0, (place.top + place.bottom) / 2.0, 0};
        // A copy, because the shared icon stays relative to the middle of its button and is
        // shifted anew at each drawing.
        for (Stroke stroke : GetButtons()[i].icon) {
            for (PkGePoint3d& point : stroke)
                point += middle;
            target.DrawPolyline(stroke);
        }
    }
    target.Pop(0);
}
