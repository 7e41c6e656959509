// Whoever has a shape that dimensions must not spoil adds it here: a name, its sizes with their ordinary ranges, and
// how it is drawn from them.
#include "Families.h"

using Size = ShapeFamily::Size;

std::vector<ShapeFamily> GetShapeFamilies()
{
    std::vector<ShapeFamily> families;
    const auto add = [&](const std::string& name, Shape (*draw)(const Size& size)) {
        families.push_back({name, draw});
    };

    // --- Plates

    add("Plate", [](const Size& size) {
        const double w = size(4, 20), h = size(3, 12);
        return Box(0, 0, w, h);
    });
    add("PlateWithBore", [](const Size& size) {
        const double w = size(6, 20), h = size(4, 12), x = size(1.5, 4), y = size(1.5, 3), r = size(0.2, 0.9);
        return Box(0, 0, w, h) + Circle(x, y, r);
    });
    add("PlateWithCornerBores", [](const Size& size) {
        const double w = size(6, 20), h = size(5, 12), e = size(0.8, 1.5), r = size(0.2, 0.5);
        return Box(0, 0, w, h) + Circle(e, e, r) + Circle(w - e, e, r) + Circle(w - e, h - e, r) + Circle(e, h - e, r);
    });
    add("Cover", [](const Size& size) {
        const double w = size(8, 20), h = size(6, 12), e = size(0.8, 1.5), r = size(0.2, 0.4), m = size(0.6, 1.5);
        const double x = w / 2 - e, y = h / 2 - e;
        return Box(-w / 2, -h / 2, w, h) + Circle(0, 0, m) + Circle(-x, -y, r) + Circle(-x, y, r) + Circle(x, -y, r) +
               Circle(x, y, r);
    });
    add("CoverWithWindow", [](const Size& size) {
        const double w = size(12, 20), h = size(8, 12), e = size(0.8, 1.2), r = size(0.2, 0.4);
        const double a = size(2, 3), b = size(2, 3);
        const Shape bores = Circle(e, e, r) + Circle(w / 2, e, r) + Circle(w - e, e, r) + Circle(e, h - e, r) +
                            Circle(w / 2, h - e, r) + Circle(w - e, h - e, r);
        return Box(0, 0, w, h) + bores + Box(a, b, w - 2 * a, h - 2 * b);
    });
    add("Window", [](const Size& size) {
        const double w = size(6, 20), h = size(5, 12);
        const double left = size(0.4, 1.5), right = size(0.4, 1.5), below = size(0.4, 1.5), above = size(0.4, 1.5);
        return Box(0, 0, w, h) + Box(left, below, w - left - right, h - below - above);
    });
    add("TwoWindows", [](const Size& size) {
        const double w = size(3, 6), h = size(3, 8), t = size(0.3, 0.9), m = size(0.3, 0.9);
        return Box(0, 0, 2 * w + 2 * t + m, h + 2 * t) + Box(t, t, w, h) + Box(t + w + m, t, w, h);
    });
    add("Compartments", [](const Size& size) {
        const double w = size(2, 4), v = size(2, 4), h = size(2, 4), t = size(0.2, 0.5);
        const double x = 2 * t + w, y = 2 * t + h;
        return Box(0, 0, x + v + t, y + h + t) + Box(t, t, w, h) + Box(x, t, v, h) + Box(t, y, w, h) + Box(x, y, v, h);
    });
    add("PlateWithSlot", [](const Size& size) {
        const double w = size(8, 20), h = size(4, 10), x = size(1.5, 3), y = size(1.5, 2.5);
        const double l = size(2, 5), r = size(0.2, 0.6);
        return Box(0, 0, w, h) + Slot(x, y, l, r);
    });
    add("RoundedPlate", [](const Size& size) {
        const double w = size(5, 15), h = size(4, 10), r = size(0.3, 1.5);
        return Ring({To(r, 0), To(w - r, 0), Left({w, r}, {w - r, r}), To(w, h - r), Left({w - r, h}, {w - r, h - r}),
                     To(r, h), Left({0, h - r}, {r, h - r}), To(0, r), Left({r, 0}, {r, r})});
    });
    add("OneRoundCorner", [](const Size& size) {
        const double w = size(4, 10), h = size(4, 8), r = size(0.4, 2);
        return Ring({To(0, 0), To(w, 0), To(w, h - r), Left({w - r, h}, {w - r, h - r}), To(0, h)});
    });
    add("Arch", [](const Size& size) {
        const double w = size(4, 10), h = size(2, 6);
        return Ring({To(0, 0), To(w, 0), To(w, h), Left({0, h}, {w / 2, h})});
    });
    add("Portal", [](const Size& size) {
        const double r = size(1.5, 3), h = size(2, 5), t = size(0.4, 1.2), R = r + t;
        return Ring({To(-R, 0), To(-r, 0), To(-r, h), Right({r, h}, {0, h}), To(r, 0), To(R, 0), To(R, h),
                     Left({-R, h}, {0, h})});
    });
    add("OpeningInWall", [](const Size& size) {
        const double w = size(8, 14), h = size(7, 10), b = size(2, 4), k = size(2, 4), x = size(1.5, 3);
        return Ring({To(0, 0), To(x, 0), To(x, k), Right({x + b, k}, {x + b / 2, k}), To(x + b, 0), To(w, 0), To(w, h),
                     To(0, h)});
    });

    // --- Slots

    add("Slot", [](const Size& size) {
        const double l = size(1.5, 8), r = size(0.3, 1.2);
        return Slot(0, 0, l, r);
    });
    add("CurvedSlot", [](const Size& size) {
        const double r = size(3, 9), h = size(0.2, 0.8), R = r + h, i = r - h;
        return Circle(0, 0, 0.5) + Ring({To(R, 0), Left({0, R}, {0, 0}), Left({0, i}, {0, r}), Right({i, 0}, {0, 0}),
                                         Left({R, 0}, {r, 0})});
    });
    add("RoundNotch", [](const Size& size) {
        const double w = size(5, 12), h = size(3, 7), x = size(2.2, 3), r = size(0.4, 1.5);
        return Ring({To(0, 0), To(w, 0), To(w, h), To(x + r, h), Right({x - r, h}, {x, h}), To(0, h)});
    });

    // --- Sections

    add("AngleSection", [](const Size& size) {
        const double w = size(3, 9), h = size(3, 9), t = size(0.3, 1);
        return Section({w, t, t - w, h - t, -t});
    });
    add("Channel", [](const Size& size) {
        const double w = size(4, 10), h = size(2, 6), t = size(0.3, 0.8), u = size(0.3, 0.8);
        return Section({w, h, -t, u - h, 2 * t - w, h - u, -t});
    });
    add("Tee", [](const Size& size) {
        const double a = size(2, 5), b = size(2, 5), h = size(3, 8), t = size(0.4, 1.2), u = size(0.4, 1.2);
        return Section({t, h, b, u, -a - t - b, -u, a}, {a, 0});
    });
    add("Beam", [](const Size& size) {
        const double w = size(4, 9), h = size(5, 12), t = size(0.3, 1), u = size(0.3, 1), a = (w - t) / 2;
        return Section({w, u, -a, h, a, u, -w, -u, a, -h, -a});
    });
    add("Zed", [](const Size& size) {
        const double a = size(2, 5), b = size(2, 5), h = size(4, 8), t = size(0.3, 0.8);
        return Section({a, h - t, b, t, -b - t, t - h, t - a});
    });
    add("Rail", [](const Size& size) {
        const double w = size(2, 4), h = size(2, 4), l = size(0.4, 1), t = size(0.15, 0.4);
        return Section({w, h, -l, -t, l - t, 2 * t - h, 2 * t - w, h - 2 * t, l - t, t, -l});
    });
    add("Stairs", [](const Size& size) {
        const double a = size(1, 3), b = size(1, 3), c = size(1, 3), h = size(1, 2), i = size(1, 2), j = size(1, 2);
        return Section({a + b + c, h, -c, i, -b, j, -a});
    });
    add("Frame", [](const Size& size) {
        const double w = size(6, 14), h = size(5, 10), t = size(0.3, 1);
        return Box(0, 0, w, h) + Box(t, t, w - 2 * t, h - 2 * t);
    });
    add("Tube", [](const Size& size) {
        const double r = size(1, 6), t = size(0.1, 0.8);
        return Circle(0, 0, r) + Circle(0, 0, r + t);
    });
    add("Comb", [](const Size& size) {
        const double n = size(0.4, 0.9), g = size(0.4, 0.9), d = size(1, 3), h = size(1, 2);
        return Section({3 * n + 2 * g, h + d, -n, -d, -g, d, -n, -d, -g, d, -n});
    });
    add("NotchedPlate", [](const Size& size) {
        const double w = size(6, 14), h = size(4, 8), x = size(1.5, 2.5), b = size(1, 3), d = size(0.6, 2);
        return Section({w, h, x + b - w, -d, -b, d, -x});
    });
    add("TwoNotches", [](const Size& size) {
        const double a = size(1, 3), b = size(1, 2), c = size(1, 3), d = size(0.6, 2), e = size(0.6, 2), h = size(4, 7);
        return Section({2 * a + 2 * b + c, h, -a, -e, -b, e, -c, -d, -b, d, -a});
    });

    // --- Bent sheet

    add("BentStrip", [](const Size& size) {
        const double a = size(2, 8), b = size(2, 8), t = size(0.08, 0.3), r = size(0.1, 0.6);
        return Sheet(t, 0, a, {{90, r, b}});
    });
    add("WidelyBentStrip", [](const Size& size) {
        const double a = size(2, 8), b = size(2, 8), t = size(0.05, 0.2), r = size(1.5, 8);
        return Sheet(t, 0, a, {{90, r, b}});
    });
    add("BentChannel", [](const Size& size) {
        const double a = size(2, 6), b = size(2, 8), c = size(2, 6), t = size(0.08, 0.3), r = size(0.1, 1.5);
        return Sheet(t, -90, a, {{90, r, b}, {90, r, c}});
    });
    add("BentZed", [](const Size& size) {
        const double a = size(2, 6), b = size(2, 8), c = size(2, 6), t = size(0.08, 0.3), r = size(0.1, 1.5);
        return Sheet(t, 0, a, {{90, r, b}, {-90, r, c}});
    });
    add("OffsetStrip", [](const Size& size) {
        const double a = size(2, 5), b = size(2, 5), t = size(0.1, 0.3), r = size(0.3, 1);
        return Sheet(t, 0, a, {{45, r, 1}, {-45, r, b}});
    });
    add("Hat", [](const Size& size) {
        const double a = size(1, 3), b = size(2, 4), c = size(3, 8), t = size(0.08, 0.3), r = size(0.1, 0.8);
        return Sheet(t, 0, a, {{90, r, b}, {-90, r, c}, {-90, r, b}, {90, r, a}});
    });
    add("LippedChannel", [](const Size& size) {
        const double l = size(0.8, 2), b = size(2, 4), c = size(4, 8), t = size(0.08, 0.25), r = size(0.1, 0.6);
        return Sheet(t, 180, l, {{90, r, b}, {90, r, c}, {90, r, b}, {90, r, l}});
    });
    add("BoxGutter", [](const Size& size) {
        const double b = size(6, 14), h = size(4, 9), l = size(1, 2), t = size(0.06, 0.2), r = size(0.1, 0.5);
        return Sheet(t, 180, l, {{90, r, h}, {90, r, b}, {90, r, h}});
    });
    add("RoundGutter", [](const Size& size) {
        const double r = size(3, 8), t = size(0.06, 0.2), h = size(1, 4);
        return Sheet(t, -90, h, {{180, r, h}});
    });
    add("Hook", [](const Size& size) {
        const double a = size(3, 8), b = size(1, 3), t = size(0.1, 0.4), r = size(0.5, 2);
        return Sheet(t, -90, a, {{180, r, b}});
    });
    add("HalfPipe", [](const Size& size) {
        const double r = size(2, 10), t = size(0.08, 0.5), R = r + t;
        return Ring({To(-R, 0), To(-r, 0), Left({r, 0}, {0, 0}), To(R, 0), Right({-R, 0}, {0, 0})});
    });
    add("PipeClip", [](const Size& size) {
        const double r = size(1, 4), t = size(0.08, 0.25), f = size(1, 3), h = size(0.3, 2), R = r + t;
        return Ring({To(-R - f, 0), To(-R, 0), To(-R, h), Right({R, h}, {0, h}), To(R, 0), To(R + f, 0), To(R + f, -t),
                     To(r, -t), To(r, h), Left({-r, h}, {0, h}), To(-r, -t), To(-R - f, -t)});
    });

    // --- With eyes and lugs

    add("Lever", [](const Size& size) {
        const double l = size(4, 14), r = size(0.6, 1.6), b = size(0.2, 0.5);
        return Slot(0, 0, l, r) + Circle(0, 0, b) + Circle(l, 0, b);
    });
    add("TaperedLever", [](const Size& size) {
        const double l = size(6, 14), r = size(1, 2), q = size(0.6, 0.95), b = size(0.2, 0.5);
        const double cos = (r - q) / l, sin = std::sqrt(1 - cos * cos);
        return Ring({To(r * cos, -r * sin), To(l + q * cos, -q * sin), Left({l + q * cos, q * sin}, {l, 0}),
                     To(r * cos, r * sin), Left({r * cos, -r * sin}, {0, 0})}) +
               Circle(0, 0, b) + Circle(l, 0, b);
    });
    add("Crank", [](const Size& size) {
        const double l = size(4, 10), h = size(4, 10), r = size(0.8, 1.5), b = size(0.2, 0.6);
        return Ring({To(0, -r), To(l, -r), Left({l, r}, {l, 0}), To(r, r), To(r, h), Left({-r, h}, {0, h}), To(-r, 0),
                     Left({0, -r}, {0, 0})}) +
               Circle(0, 0, b) + Circle(l, 0, b) + Circle(0, h, b);
    });
    add("RingWithLugs", [](const Size& size) {
        const double r = size(3, 6), i = size(2, 2.9), q = size(0.5, 1), e = size(0.2, 1), b = size(0.15, 0.35);
        const double x = std::sqrt(r * r - q * q), d = r + e + q / 2;
        return Ring({To(x, q), Left({-x, q}, {0, 0}), To(-d, q), Left({-d, -q}, {-d, 0}), To(-x, -q),
                     Left({x, -q}, {0, 0}), To(d, -q), Left({d, q}, {d, 0})}) +
               Circle(0, 0, i) + Circle(d, 0, b) + Circle(-d, 0, b);
    });
    add("RingWithLug", [](const Size& size) {
        const double r = size(2, 5), i = size(1, 1.9), q = size(0.5, 1), e = size(0.2, 1), b = size(0.15, 0.35);
        const double x = std::sqrt(r * r - q * q), d = r + e + q / 2;
        return Ring({To(x, q), Left({x, -q}, {0, 0}), To(d, -q), Left({d, q}, {d, 0})}) + Circle(0, 0, i) +
               Circle(d, 0, b);
    });
    add("Rocker", [](const Size& size) {
        const double r = size(1.5, 3), q = size(0.5, 1), l = size(4, 8), b = size(0.5, 1);
        const double x = std::sqrt(r * r - q * q);
        return Ring({To(x, q), Left({-x, q}, {0, 0}), To(-l, q), To(-l, -q), To(-x, -q), Left({x, -q}, {0, 0}),
                     To(l, -q), To(l, q)}) +
               Circle(0, 0, b);
    });
    add("NotchedDisc", [](const Size& size) {
        const double r = size(3, 6), n = size(0.3, 0.6), d = size(0.5, 1), b = size(0.5, 1.2);
        const double x = std::sqrt(r * r - n * n), i = r - d;
        return Ring({To(x, n), Left({-x, n}, {0, 0}), To(-i, n), To(-i, -n), To(-x, -n), Left({x, -n}, {0, 0}),
                     To(i, -n), To(i, n)}) +
               Circle(0, 0, b);
    });
    add("OvalFlange", [](const Size& size) {
        const double r = size(1.5, 3), q = size(0.7, 1.2), d = size(4, 7), i = size(0.7, 1.4), b = size(0.2, 0.5);
        const double cos = (r - q) / d, sin = std::sqrt(1 - cos * cos);
        const double x = r * cos, y = r * sin, u = d + q * cos, v = q * sin;
        return Ring({To(u, -v), Left({u, v}, {d, 0}), To(x, y), Left({-x, y}, {0, 0}), To(-u, v),
                     Left({-u, -v}, {-d, 0}), To(-x, -y), Left({x, -y}, {0, 0})}) +
               Circle(0, 0, i) + Circle(d, 0, b) + Circle(-d, 0, b);
    });
    add("Flange", [](const Size& size) {
        const double r = size(3, 7), i = size(0.8, 1.5), k = size(1.9, 2.6), b = size(0.15, 0.35);
        return Circle(0, 0, r) + Circle(0, 0, i) + Circle(k, 0, b) + Circle(0, k, b) + Circle(-k, 0, b) +
               Circle(0, -k, b);
    });
    add("Bearing", [](const Size& size) {
        const double w = size(5, 10), f = size(0.6, 1.2), r = size(1, 2), h = size(2, 4), b = size(0.4, 0.8), m = w / 2;
        return Ring({To(0, 0), To(w, 0), To(w, f), To(m + r, f), To(m + r, h), Left({m - r, h}, {m, h}), To(m - r, f),
                     To(0, f)}) +
               Circle(m, h, b);
    });
    add("EyeBolt", [](const Size& size) {
        const double l = size(4, 9), t = size(0.25, 0.45), r = size(0.9, 1.6), b = size(0.3, 0.6);
        const double x = std::sqrt(r * r - t * t);
        return Ring({To(x, -t), To(l, -t), To(l, t), To(x, t), Left({x, -t}, {0, 0})}) + Circle(0, 0, b);
    });
    add("Fork", [](const Size& size) {
        const double l = size(4, 9), r = size(0.5, 1), t = size(0.4, 0.9), d = size(2, 3.5), x = l - d, y = t + r;
        return Ring({To(0, 0), To(l, 0), To(l, t), To(x, t), Right({x, y + r}, {x, y}), To(l, y + r), To(l, 2 * y),
                     To(0, 2 * y)});
    });
    add("KeyedBore", [](const Size& size) {
        const double r = size(2, 4), b = size(0.7, 1.4), x = size(0.15, 0.25), d = size(0.2, 0.4);
        const double y = std::sqrt(b * b - x * x);
        return Circle(0, 0, r) + Ring({To(x, y), To(x, b + d), To(-x, b + d), To(-x, y), Left({x, y}, {0, 0})});
    });
    add("FlattedShaft", [](const Size& size) {
        const double r = size(1, 3), y = r * size(0.5, 0.9), x = std::sqrt(r * r - y * y);
        return Ring({To(x, y), To(-x, y), Left({x, y}, {0, 0})});
    });
    add("Cam", [](const Size& size) {
        const double r = size(1.5, 3), q = size(0.5, 1), d = size(3, 5), b = size(0.3, 0.8);
        const double sin = (r - q) / d, cos = std::sqrt(1 - sin * sin), y = d + q * sin;
        return Ring({To(r * cos, r * sin), To(q * cos, y), Left({-q * cos, y}, {0, d}), To(-r * cos, r * sin),
                     Left({r * cos, r * sin}, {0, 0})}) +
               Circle(0, 0, b);
    });
    add("Sector", [](const Size& size) {
        const double r = size(3, 8), i = size(1, 2.5);
        return Ring({To(i, 0), To(r, 0), Left({0, r}, {0, 0}), To(0, i), Right({i, 0}, {0, 0})});
    });

    // --- With slants

    add("Gusset", [](const Size& size) {
        const double w = size(3, 9), h = size(3, 9);
        return Ring({To(0, 0), To(w, 0), To(0, h)});
    });
    add("ClippedGusset", [](const Size& size) {
        const double w = size(4, 9), h = size(4, 9), a = size(0.4, 1), b = size(0.4, 1);
        return Ring({To(0, 0), To(w, 0), To(w, a), To(b, h), To(0, h)});
    });
    add("Wedge", [](const Size& size) {
        const double l = size(4, 12), a = size(1, 3), f = size(0.03, 0.9);
        return Ring({To(0, 0), To(l, 0), To(l, a - f), To(0, a)});
    });
    add("FlatWedge", [](const Size& size) {
        const double l = size(5, 50), a = size(0.8, 3), slope = size(0.002, 0.009);
        return Ring({To(0, 0), To(l, 0), To(l, a - slope * l), To(0, a)});
    });
    add("Trapezoid", [](const Size& size) {
        const double w = size(5, 10), h = size(2, 5), a = size(0.5, 2), b = size(0.5, 2);
        return Ring({To(0, 0), To(w, 0), To(w - b, h), To(a, h)});
    });
    add("Roof", [](const Size& size) {
        const double w = size(5, 12), h = size(2, 5), g = size(1, 3);
        return Ring({To(0, 0), To(w, 0), To(w, h), To(w / 2, h + g), To(0, h)});
    });
    add("ChamferedPlate", [](const Size& size) {
        const double w = size(4, 10), h = size(3, 8), c = size(0.3, 1);
        return Ring({To(0, 0), To(w, 0), To(w, h - c), To(w - c, h), To(0, h)});
    });
    add("OctagonalPlate", [](const Size& size) {
        const double w = size(5, 10), h = size(5, 10), c = size(0.4, 1.2);
        return Ring({To(c, 0), To(w - c, 0), To(w, c), To(w, h - c), To(w - c, h), To(c, h), To(0, h - c), To(0, c)});
    });
    add("Dovetail", [](const Size& size) {
        const double w = size(5, 10), h = size(3, 5), a = size(1.5, 2), d = size(0.7, 1.5);
        return Ring({To(0, 0), To(w, 0), To(w, h), To(w - a, h), To(w - a + 0.5, h - d), To(a - 0.5, h - d), To(a, h),
                     To(0, h)});
    });
    return families;
}
