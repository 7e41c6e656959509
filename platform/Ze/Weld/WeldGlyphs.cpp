/*
 * Turns short texts into the strokes from which weld symbols are drawn. ReadGlyphs runs the texts
 * of its table through ReadGlyph once, when ZExGetWeldGlyph is first called, and from then on the
 * result is looked up by type. The tail is read the same way but has a function of its own, as it
 * has no type. The returned references stay valid while the program runs, and a caller that needs
 * another shape works on a copy.
 */
#include "Ze/Weld/WeldGlyphs.h"

#include "Ze/Weld/WeldCatalog.h"

#include <cmath>
#include <map>
#include <numbers>
#include <sstream>

namespace {
using enum WIxSym::SubSymbolType;

// M: begins a line, L: goes on to, A: an arc with its middle, radius and both angles in degrees.
ZExWeldGlyph ReadGlyph(const char* text)
{
    ZExWeldGlyph glyph;
    std::istringstream input(text);
    char step = 0;
    while (input >> step) {
        double x = 0, y = 0;
        input >> x >> y;
        // M and A both open a new stroke, so an arc only looks joined to the line before it if it
        // starts at that line's end. In EdgeFlange the line ends at (.35, .5), and the arc about
        // (-.15, .5) with radius .5 starts at 0 degrees, just there. L needs a stroke to go on
        // with, so no text can begin with it.
        if (step != 'L')
            glyph.emplace_back();
        if (step != 'A') {
            glyph.back().push_back({x, y});
            continue;
        }
        double radius = 0, from = 0, to = 0;
        input >> radius >> from >> to;
        constexpr double kStep = 15;
        // One chord for about 15 degrees: a circle gets 24 chords and 25 points, the last on the
        // first again, and -70 to 70 gets 9 chords of about 15.6 degrees. The second angle must be
        // larger by at least 7.5 degrees, or there are no steps to divide by.
        const int steps = int(std::lround((to - from) / kStep));
        for (int i = 0; i <= steps; ++i) {
            const double angle = (from + (to - from) * i / steps) * std::numbers::pi / 180;
            glyph.back().push_back({x + radius * std::cos(angle), y + radius * std::sin(angle)});
        }
    }
    return glyph;
}

// The texts show a symbol as it stands above the line, with y growing away from it; whoever draws
// below the line turns y over.
std::map<uint32_t, ZExWeldGlyph> ReadGlyphs()
{
    const std::pair<uint32_t, const char*> texts[] = {
        {Fillet, "M 0 0 L 0 1 L 1 0"},
        {Plug, "M 0 0 L 0 .7 L 1.2 .7 L 1.2 0"},
        {Slot, "M 0 0 L 0 .7 L 1.2 .7 L 1.2 0"},
        {Stud, "A .5 .5 .5 0 360 M .15 .15 L .85 .85 M .15 .85 L .85 .15"},
        {ArcStud, "A .5 .5 .5 0 360 M .15 .15 L .85 .85 M .15 .85 L .85 .15"},
        {Spot, "A .5 .5 .5 0 360"},
        {SpotInMiddle, "A .5 0 .5 0 360"},
        {Seam, "A .5 .5 .5 0 360 M -.1 .35 L 1.1 .35 M -.1 .65 L 1.1 .65"},
        {SeamInMiddle, "A .5 0 .5 0 360 M -.1 -.15 L 1.1 -.15 M -.1 .15 L 1.1 .15"},
        {Back, "A .5 0 .5 0 180"},
        {Surfacing, "A .3 0 .3 0 180 A .9 0 .3 0 180"},
        {EdgeFlange, "M .35 0 L .35 .5 A -.15 .5 .5 0 90 M .65 0 L .65 .5 A 1.15 .5 .5 90 180"},
        {CornerFlange, "M .35 0 L .35 1 M .65 0 L .65 .5 A 1.15 .5 .5 90 180"},
        {Square, "M .3 0 L .3 1 M .7 0 L .7 1"},
        {Scarf, "M .1 0 L .6 1 M .5 0 L 1 1"},
        {Inclined, "M .1 0 L .6 1 M .5 0 L 1 1"},
        {VGroove, "M 0 1 L .5 0 L 1 1"},
        {Bevel, "M .3 1 L .3 0 L 1 1"},
        {UGroove, "M .5 0 L .5 .4 M 0 1 L 0 .9 A .5 .9 .5 180 360 M 1 .9 L 1 1"},
        {JGroove, "M .4 0 L .4 1 A .4 .9 .5 270 360 M .9 .9 L .9 1"},
        {FlareV, "A -.1 .5 .5 -70 70 A 1.1 .5 .5 110 250"},
        {FlareBevel, "M .4 0 L .4 1 A 1.1 .5 .5 110 250"},
        {Edge, "M .2 0 L .2 1 M .5 0 L .5 1 M .8 0 L .8 1"},
        {OldEdge, "M .2 0 L .2 1 M .5 0 L .5 1 M .8 0 L .8 1"},
        {Fold, "M 0 .1 L .5 .1 M 0 .9 L .5 .9 A .5 .5 .4 -90 90"},
        {SurfaceJoint, "M 0 .3 L 1 .3 M 0 .6 L 1 .6"},
        {SteepV, "M .2 1 L .35 0 L .65 0 L .8 1"},
        {SteepBevel, "M .3 1 L .3 0 L .6 0 L .8 1"},
        {BroadV, "M .5 0 L .5 .5 M 0 1 L .5 .5 L 1 1"},
        {BroadBevel, "M .4 0 L .4 1 M .4 .5 L .9 1"},
        {RemovableBacking, "M 0 0 L 0 .7 L 1.2 .7 L 1.2 0 M 0 .7 L 1.2 0"},
        {PermanentBacking, "M 0 0 L 0 .7 L 1.2 .7 L 1.2 0"},
        {MeltThrough, "A .5 0 .5 0 180 M .25 0 L .25 .43 M .5 0 L .5 .5 M .75 0 L .75 .43"},
        {Insert, "M .2 0 L .2 .6 L .8 .6 L .8 0"},
        {ThreeSides, "M 1 .1 L 0 .1 L 0 .9 L 1 .9"},
        {Stake, "M 0 0 L .5 1 L 1 0"},
        {DeepSeam, "M .2 0 L .2 .6 L .5 1 L .8 .6 L .8 0"},
        {FlushContour, "M 0 0 L 1 0"},
        {FlatContour, "M 0 0 L 1 0 M .2 0 L .2 .2 M .8 0 L .8 .2"},
        {ConvexContour, "A .5 -.5 .7 45 135"},
        {ConcaveContour, "A .5 .7 .7 225 315"},
        {BlendedContour, "A .25 .2 .25 180 360 A .75 .2 .25 180 360"},
        {AllAround, "A 0 0 .4 0 360"},
        {FieldFlag, "M 0 0 L 0 2 L .9 1.6 L 0 1.2"},
    };
    std::map<uint32_t, ZExWeldGlyph> glyphs;
    for (const auto& [type, text] : texts)
        glyphs.emplace(type, ReadGlyph(text));
    return glyphs;
}
} // namespace

const ZExWeldGlyph& ZExGetWeldGlyph(uint32_t type)
{
    static const std::map<uint32_t, ZExWeldGlyph> glyphs = ReadGlyphs();
    static const ZExWeldGlyph nothing;
    // A type without a text, such as 0 for no contour, gives an empty glyph, so callers can draw
    // it without asking first.
    const auto found = glyphs.find(type);
    return found == glyphs.end() ? nothing : found->second;
}

const ZExWeldGlyph& ZExGetWeldTail()
{
    // The tip is at the origin and the tail opens to the right.
    static const ZExWeldGlyph tail = ReadGlyph("M 1 1 L 0 0 L 1 -1");
    return tail;
}
