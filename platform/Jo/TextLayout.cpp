/*
 * Sets a text in one font with Pango and gives it out in two forms: drawn with Cairo, or as flat
 * pieces that fill the letters. The constructor builds the layout, and AddRuns walks its runs for
 * both uses, so that places and slant agree. For the pieces, the outlines are flattened into
 * straight sides, grouped where they overlap from left to right, and cut at the heights of their
 * corners. The results are kept per thread, and a later call may empty that store.
 */
#include "Jo/TextLayout.h"

#include "pkge232/Geometry2d.h"

#include <cairo.h>
#include <pango/pangocairo.h>

#include <map>
#include <span>
#include <tuple>

namespace {
// What is neither written as letters nor has a key, such as the signs of drawings; and "Ø", unless it is in a word.
bool IsSymbol(const char* text, const char* at)
{
    // At the last character this reads the closing zero, which is neither a letter nor a digit.
    const gunichar sign = g_utf8_get_char(at), next = g_utf8_get_char(g_utf8_next_char(at));
    constexpr gunichar kDiameter = 0xD8, kLastKey = 0x7F;
    // So "Ø20" and "AØ5" have a symbol, because a digit follows, but "Øre" and "SØ" have a letter.
    if (sign == kDiameter)
        return !g_unichar_isalpha(next) &&
               (g_unichar_isdigit(next) || at == text || !g_unichar_isalpha(g_utf8_get_char(g_utf8_prev_char(at))));
    const GUnicodeType type = g_unichar_type(sign);
    return sign > kLastKey && (type == G_UNICODE_MATH_SYMBOL || type == G_UNICODE_OTHER_SYMBOL);
}
} // namespace

// Italic text gets its symbols from the plain face in any case; the flag decides whether AddRuns
// then slants them itself.
JOxTextLayout::JOxTextLayout(std::wstring_view text, const JOxTextStyle& style)
    : m_hasLeaningSymbols(style.isItalic && !style.hasUprightSymbols)
{
    PangoContext* context = pango_font_map_create_context(pango_cairo_font_map_get_default());
    m_layout = pango_layout_new(context);
    g_object_unref(context);

    PangoFontDescription* font = pango_font_description_new();
    pango_font_description_set_family(font, style.font.c_str()); // all of it, also when it ends in "Condensed"
    // An absolute size is in device units, here pixels, not in points that depend on a resolution.
    pango_font_description_set_absolute_size(font, style.height * PANGO_SCALE);
    pango_font_description_set_weight(font, style.isBold ? PANGO_WEIGHT_BOLD : PANGO_WEIGHT_NORMAL);
    pango_font_description_set_style(font, style.isItalic ? PANGO_STYLE_ITALIC : PANGO_STYLE_NORMAL);
    pango_layout_set_font_description(m_layout, font);
    pango_font_description_free(font);

    std::string utf8;
    for (const wchar_t character : text) {
        char buffer[6];
        // The bytes are written without a closing zero, so the returned length must limit what is
        // appended.
        utf8.append(buffer, g_unichar_to_utf8(static_cast<gunichar>(character), buffer));
    }
    pango_layout_set_text(m_layout, utf8.c_str(), static_cast<int>(utf8.size()));
    if (!style.isItalic)
        return;
    // Some italic faces have symbols that lean, others upright ones. So these are taken as they are in the plain face.
    PangoAttrList* attributes = pango_attr_list_new();
    // Attributes count in bytes of the layout's own text, so the offsets are taken from there.
    const char* const start = pango_layout_get_text(m_layout);
    for (const char* at = start; *at; at = g_utf8_next_char(at))
        if (IsSymbol(start, at)) {
            PangoAttribute* upright = pango_attr_style_new(PANGO_STYLE_NORMAL);
            upright->start_index = guint(at - start);
            upright->end_index = guint(g_utf8_next_char(at) - start);
            // The list takes over the attribute, which must not be freed here; the layout later
            // holds its own reference to the list.
            pango_attr_list_change(attributes, upright);
        }
    pango_layout_set_attributes(m_layout, attributes);
    pango_attr_list_unref(attributes);
}

JOxTextLayout::~JOxTextLayout()
{
    g_object_unref(m_layout);
}

SIZE JOxTextLayout::GetSize() const
{
    SIZE size;
    pango_layout_get_pixel_size(m_layout, &size.cx, &size.cy);
    return size;
}

template <class Add> void JOxTextLayout::AddRuns(cairo_t* picture, const Add& add) const
{
    constexpr double kLeaning = 0.2; // to the right, on the way up
    const char* const text = pango_layout_get_text(m_layout);
    PangoLayoutIter* iterator = pango_layout_get_iter(m_layout);
    do {
        const PangoLayoutRun* const run = pango_layout_iter_get_run_readonly(iterator);
        // In this kind of loop, continue still evaluates the condition, so the iterator moves on
        // to the next line.
        if (!run) // the end of a line
            continue;
        PangoRectangle place;
        pango_layout_iter_get_run_extents(iterator, nullptr, &place);
        // Restoring undoes the translation and the slant but not the path, which is no part of the
        // saved state. Thus the outlines of all runs gather in one path.
        cairo_save(picture);
        cairo_translate(picture, double(place.x) / PANGO_SCALE,
                        double(pango_layout_iter_get_baseline(iterator)) / PANGO_SCALE);
        // The first character speaks for the whole run, since the change of style at each symbol
        // has split the runs there.
        if (m_hasLeaningSymbols && IsSymbol(text, text + run->item->offset)) {
            const double middle = double(place.height) / PANGO_SCALE / 3; // of a digit, above the baseline
            // The shift is 0.2 times the height above the middle. With a run 30 pixels high the
            // middle is at 10: the baseline moves 2 to the left, a point at 20 moves 2 to the
            // right, and the symbol stays centred.
            const cairo_matrix_t leaning{1, 0, -kLeaning, 1, -kLeaning * middle, 0};
            cairo_transform(picture, &leaning);
        }
        cairo_move_to(picture, 0, 0);
        add(picture, run->item->analysis.font, run->glyphs);
        cairo_restore(picture);
    } while (pango_layout_iter_next_run(iterator));
    pango_layout_iter_free(iterator);
}

void JOxTextLayout::Draw(cairo_t* picture, double left, double top, const JOxColor& color) const
{
    // This stands before the save, so the picture keeps the colour as its source afterwards.
    cairo_set_source_rgba(picture, color.red, color.green, color.blue, color.alpha);
    cairo_save(picture);
    cairo_translate(picture, std::round(left), std::round(top)); // between pixels newer versions of Cairo blur letters
    AddRuns(picture, &pango_cairo_show_glyph_string);
    cairo_restore(picture);
}

namespace {
// A straight piece of the letters' outlines.
struct OutlineSide
{
    PkGePoint2d low, high;
    // 1 where the outline runs upwards, -1 where it runs downwards. Added up from the left, these
    // give 0 outside the letters.
    int turn; // of the outline about what it surrounds
    bool IsLevel() const { return low.y == high.y; }
    double Left() const { return std::min(low.x, high.x); }
    double Right() const { return std::max(low.x, high.x); }
    // Divides by the height of the side, so it must not be called for level ones; Cut leaves them
    // out.
    double At(double y) const { return low.x + (high.x - low.x) * (y - low.y) / (high.y - low.y); }
};

// From left to right.
template <class AddOutlines>
std::vector<OutlineSide> GetOutlineSides(const AddOutlines& add, double bottom, double deviation)
{
    cairo_surface_t* surface = cairo_recording_surface_create(CAIRO_CONTENT_ALPHA, nullptr);
    cairo_t* cairo = cairo_create(surface);
    // Has to be set before the path is copied, since the curves are made straight there.
    cairo_set_tolerance(cairo, deviation);
    add(cairo);
    cairo_path_t* path = cairo_copy_path_flat(cairo);
    std::vector<OutlineSide> sides;
    PkGePoint2d start, last;
    // The length counts the header together with its points, so each step lands on the next
    // header.
    for (int i = 0; i < path->num_data; i += path->data[i].header.length) {
        const cairo_path_data_t* data = &path->data[i];
        // Closing an outline carries no point of its own: it leads back to where the outline
        // began.
        PkGePoint2d next = start;
        if (data->header.type != CAIRO_PATH_CLOSE_PATH)
            next = {data[1].point.x, bottom - data[1].point.y};
        // A side from (0, 10) to (4, 2) is stored with (4, 2) as its low end and turn -1. A move
        // begins an outline and adds no side.
        if (data->header.type == CAIRO_PATH_MOVE_TO)
            start = next;
        else
            sides.push_back(next.y > last.y ? OutlineSide{last, next, 1} : OutlineSide{next, last, -1});
        last = next;
    }
    cairo_path_destroy(path);
    cairo_destroy(cairo);
    cairo_surface_destroy(surface);
    std::ranges::sort(sides, {}, &OutlineSide::Left);
    return sides;
}

// The outlines are cut into strips between the heights of their corners. What lies between two sides that cross a strip
// is a piece, which goes on as long as it has the same sides.
void Cut(std::span<OutlineSide> sides, std::vector<JOxTextPiece>& pieces)
{
    using Side = OutlineSide;
    // Reorders the caller's sides in place. It must come before any pointer to them is taken, as
    // those rely on the order staying fixed.
    std::ranges::sort(sides, {}, [](const Side& side) { return side.low.y; });
    std::vector<double> heights;
    for (const Side& side : sides)
        heights.insert(heights.end(), {side.low.y, side.high.y});
    std::sort(heights.begin(), heights.end());
    // Without equal neighbours each strip has some height: 0, 3, 3, 7 gives the strips 0 to 3 and
    // 3 to 7.
    heights.erase(std::unique(heights.begin(), heights.end()), heights.end());

    struct Growing
    {
        const Side *left, *right;
        double low;
    };
    std::vector<Growing> below, growing; // that reach up to the strip, and that are in it
    const auto finish = [&pieces](const Growing& piece, double high) {
        const auto at = [](const Side* side, double y) { return float(side->At(y)); };
        pieces.push_back({float(piece.low), float(high), at(piece.left, piece.low), at(piece.right, piece.low),
                          at(piece.left, high), at(piece.right, high)});
    };
    std::vector<const Side*> crossing;
    auto next = sides.begin();
    for (size_t i = 0; i + 1 < heights.size(); ++i) {
        const double low = heights[i], middle = (low + heights[i + 1]) / 2;
        // After this and the next loop each side in the list spans the whole strip, because all
        // ends of sides are among the heights.
        std::erase_if(crossing, [low](const Side* side) { return side->high.y <= low; });
        for (; next != sides.end() && next->low.y <= low; ++next)
            if (!next->IsLevel())
                crossing.push_back(&*next);
        // Sides may meet in a corner at the edge of a strip, where their order would be undecided;
        // hence they are compared in the middle.
        std::sort(crossing.begin(), crossing.end(),
                  [middle](const Side* a, const Side* b) { return a->At(middle) < b->At(middle); });
        int turns = 0;
        const Side* left = nullptr;
        for (const Side* side : crossing) {
            if (turns == 0)
                left = side;
            // Through an "o" the sum runs 1, 0, 1, 0 or the same with minus signs, which gives two
            // pieces around the hole. Overlapping outlines of one direction run 1, 2, 1, 0 and
            // give a single piece.
            turns += side->turn;
            if (turns != 0)
                continue;
            const auto same = std::find_if(below.begin(), below.end(), [&](const Growing& piece) {
                return piece.left == left && piece.right == side;
            });
            // A piece with the same two sides keeps its old lower border and leaves the list
            // below, where only those that end here remain.
            growing.push_back({left, side, same == below.end() ? low : same->low});
            if (same != below.end())
                below.erase(same);
        }
        for (const Growing& piece : below)
            finish(piece, low);
        below = std::exchange(growing, {});
    }
    // If there was no strip, nothing is left here, so the last height is not asked of an empty
    // list.
    for (const Growing& piece : below)
        finish(piece, heights.back());
}
} // namespace

// Letters that stand apart are cut one by one: the work would else grow with the square of a line's length.
std::vector<JOxTextPiece> JOxTextLayout::GetPieces(double deviation) const
{
    std::vector<OutlineSide> sides = GetOutlineSides(
        [this](cairo_t* picture) { AddRuns(picture, &pango_cairo_glyph_string_path); }, GetSize().cy, deviation);
    std::vector<JOxTextPiece> pieces;
    for (auto letter = sides.begin(), end = letter; letter != sides.end(); letter = end) {
        // With sides over 0 to 4, 3 to 6 and 8 to 9, the first group reaches to 6 and the next
        // begins at 8. The first side always passes its own test, so each round advances.
        for (double right = letter->Right(); end != sides.end() && end->Left() <= right; ++end)
            right = std::max(right, end->Right());
        Cut({letter, end}, pieces);
    }
    return pieces;
}

const std::vector<JOxTextPiece>& JOxGetTextPieces(std::wstring_view text, const JOxTextStyle& style, double deviation)
{
    constexpr size_t kMost = 1'000'000; // pieces: 24 MB, for some ten thousand short texts
    using Key = std::tuple<std::wstring, std::string, double, bool, bool, bool, double>;
    // Each thread has its own store, so no lock is needed.
    thread_local std::map<Key, std::vector<JOxTextPiece>> known;
    thread_local size_t count = 0;
    Key key(std::wstring(text), style.font, style.height, style.isBold, style.isItalic, style.hasUprightSymbols,
            deviation);
    if (const auto found = known.find(key); found != known.end())
        return found->second;
    std::vector<JOxTextPiece> pieces = JOxTextLayout(text, style).GetPieces(deviation);
    pieces.shrink_to_fit();
    // Everything goes at once, and with it the references handed out before. A text that alone
    // exceeds the limit is still stored.
    if (count + pieces.size() > kMost) {
        known.clear();
        count = 0;
    }
    count += pieces.size();
    return known.emplace(std::move(key), std::move(pieces)).first->second;
}
