#include "Control/Picker/HatchPreviewCtrl.h"

#include "MFC/DC.h"
#include "Pravik/UIMagnifier.h"

#include <numbers>
#include <numeric>

IMPLEMENT_DYNAMIC(HatchPreviewCtrl, CStatic)

BEGIN_MESSAGE_MAP(HatchPreviewCtrl, CStatic)
ON_WM_PAINT()
END_MESSAGE_MAP()

namespace {

// The lengths of a line's dashes and gaps by turns, and how far along the line the first dash begins.
struct Dashes
{
    std::vector<double> lengths;
    double start = 0;

    Dashes(const std::vector<double>& pattern, double dot)
    {
        for (const double value : pattern) {
            const double length = value == 0 ? dot : std::abs(value);
            const bool isDash = value >= 0, isDashNext = lengths.size() % 2 == 0;
            if (isDash == isDashNext)
                lengths.push_back(length);
            else if (lengths.empty())
                start += length;
            else
                lengths.back() += length;
        }
        if (start != 0)
            lengths.push_back(start);
    }

    double Period() const // after an odd number of lengths, dashes and gaps change places
    {
        const double sum = std::accumulate(lengths.begin(), lengths.end(), 0.0);
        return lengths.size() % 2 ? 2 * sum : sum;
    }
};

double PositiveRemainder(double value, double divisor)
{
    const double rest = std::fmod(value, divisor);
    return rest < 0 ? rest + divisor : rest;
}

// Draws families of parallel lines over an area. Places are told from its middle, so that it doesn't matter how far
// away a family has its origin: `along` the lines and `across` them, in lengths of the pattern.
class FamilyPainter
{
public:
    FamilyPainter(CDC& dc, const CRect& area, double scale)
        : m_dc(dc), m_area(area), m_scale(scale), m_pixels(dc.GetDeviceCaps(LOGPIXELSY) / scale),
          m_reach(std::hypot(area.Width(), area.Height()) / 2 / m_pixels)
    {
    }

    void Draw(const KUxHatchPatternLine& family)
    {
        const double angle = std::fmod(family.Angle(), 360) * std::numbers::pi / 180;
        m_cos = std::cos(angle);
        m_sin = std::sin(angle);
        // The pattern's own origin lies at the left edge, 1 / scale of the height below the top.
        const double height = m_area.Height() / m_pixels;
        const double x = m_area.Width() / m_pixels / 2 - family.Origin().x;
        const double y = height / m_scale - height / 2 - family.Origin().y;
        const double along = x * m_cos + y * m_sin, across = y * m_cos - x * m_sin;

        const double spacing = std::abs(family.Spacing());
        if (spacing * m_pixels < 0.5) { // lines that no pixel could tell apart
            m_dc.FillSolidRect(m_area, RGB(0, 0, 0));
            return;
        }
        const double offset = family.Spacing() < 0 ? -family.DashOffset() : family.DashOffset();
        const Dashes dashes(family.DashPattern(), 0.01 * m_scale);
        for (double v = -m_reach - std::fmod(across - m_reach, spacing); v <= m_reach; v += spacing) {
            const double number = std::round((across + v) / spacing); // from the line through the origin
            DrawLine(v, dashes, number * offset + dashes.start - along);
        }
    }

private:
    void DrawLine(double v, const Dashes& dashes, double start)
    {
        const double period = dashes.Period();
        if (period * m_pixels < 1) { // continuous, or too fine to be seen
            DrawDash(-m_reach, m_reach, v);
            return;
        }
        double u = -m_reach - PositiveRemainder(-m_reach - start, period);
        for (size_t i = 0; u < m_reach; ++i) {
            const double end = u + dashes.lengths[i % dashes.lengths.size()];
            if (i % 2 == 0 && end > -m_reach)
                DrawDash(std::max(u, -m_reach), std::min(end, m_reach), v);
            u = end;
        }
    }

    void DrawDash(double from, double to, double v)
    {
        const CPoint start = ToPixel(from, v), end = ToPixel(to, v);
        if (start == end) {
            m_dc.SetPixel(start, RGB(0, 0, 0));
            return;
        }
        m_dc.MoveTo(start);
        m_dc.LineTo(end);
    }

    CPoint ToPixel(double u, double v) const
    {
        const CPoint middle = m_area.CenterPoint();
        return {middle.x + static_cast<int>(std::lround((u * m_cos - v * m_sin) * m_pixels)),
                middle.y - static_cast<int>(std::lround((u * m_sin + v * m_cos) * m_pixels))};
    }

    CDC& m_dc;
    const CRect m_area;
    const double m_scale;
    const double m_pixels; // for a length of 1
    const double m_reach;  // from the middle to a corner
    double m_cos = 1, m_sin = 0;
};

} // namespace

void HatchPreviewCtrl::SetPattern(const KUxHatchPattern& pattern)
{
    m_pattern = pattern;
    if (m_hWnd)
        Invalidate();
}

// A small control shows the same stretch of the pattern as a large one.
double HatchPreviewCtrl::GetScale() const
{
    const std::vector<KUxHatchPatternLine>& families = m_pattern.PatternLines();
    double spacing = 0, dash = 0; // the largest
    for (const KUxHatchPatternLine& family : families)
        spacing = std::max(spacing, std::abs(family.Spacing()));
    for (const double length : families.back().DashPattern())
        dash = std::max(dash, std::abs(length));
    CRect window;
    GetWindowRect(window);
    const double magnification = QOxQojUIMagnifier::Get()->GetScale(QOxQojUIMagnifier::Horizontal);
    return magnification * 100 / std::min(window.Width(), window.Height()) *
           (2 * (dash + spacing) / double(families.size()) + 1);
}

void HatchPreviewCtrl::OnPaint()
{
    const bool isSolid = m_pattern.Id() == kSolidHatchPattern;
    CRect area;
    GetClientRect(area);
    if (area.IsRectEmpty() || (!isSolid && m_pattern.PatternLines().empty()))
        return CStatic::OnPaint(); // the background

    CPaintDC dc(this);
    if (isSolid) {
        const auto part = [](float value) { return static_cast<int>(value * 255); };
        dc.FillSolidRect(area, RGB(part(m_color.red), part(m_color.green), part(m_color.blue)));
        return;
    }
    dc.FillSolidRect(area, RGB(255, 255, 255));
    FamilyPainter painter(dc, area, GetScale());
    for (const KUxHatchPatternLine& family : m_pattern.PatternLines())
        painter.Draw(family);
}
