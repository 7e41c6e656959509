/*
 * Measures and draws text by way of Pango and Cairo. A LOGFONTW becomes a Pango font description,
 * and each TextLayout hands its text to Pango as UTF-8, with a table of the byte at which each
 * character starts. Positions go in through that table and come back through CharOfByte. SetStyle,
 * Underline and SetLineHeight collect attributes in m_styles and raise m_stylesChanged; Layout()
 * passes them on when somebody next measures or draws. SetAlign measures the text itself, so it
 * belongs after whatever changes the size.
 */
#include "Windows/Text/TextLayout.h"

#include <pango/pangocairo.h>

#include <set>

// --- Fonts ----------------------------------------------------------------------------------------------------------

std::wstring GetFaceName(const LOGFONTW& font)
{
    const std::u16string_view name(font.lfFaceName);
    return {name.begin(), name.end()}; // the names of fonts hold no surrogates
}

void SetFaceName(LOGFONTW& font, std::wstring_view name)
{
    // At most 31 characters of the 32 are kept, and the rest is filled with zeros, so the name
    // always ends and nothing of a longer, earlier one remains.
    name = name.substr(0, std::size(font.lfFaceName) - 1);
    std::fill(std::copy(name.begin(), name.end(), font.lfFaceName), std::end(font.lfFaceName), u'\0');
}

// With `byteOf` it also notes where each character begins, and at last where the text ends: "aé"
// gives 0, 1, 3. The table therefore has one entry more than the text has characters.
static std::string EncodeUtf8(std::wstring_view text, std::vector<int>* byteOf = nullptr)
{
    std::string bytes;
    for (const wchar_t character : text) {
        if (byteOf)
            byteOf->push_back(static_cast<int>(bytes.size()));
        const auto code = static_cast<gunichar>(character);
        char buffer[6];
        // Zero and codes that are no characters become the replacement character. Each still takes
        // its own entry in the table, so positions before and behind it stay right, and Pango gets
        // valid UTF-8.
        bytes.append(buffer, g_unichar_to_utf8(code && g_unichar_validate(code) ? code : 0xFFFD, buffer));
    }
    if (byteOf)
        byteOf->push_back(static_cast<int>(bytes.size()));
    return bytes;
}

static std::wstring FromUtf8(const char* text)
{
    std::wstring wide;
    for (; *text; text = g_utf8_next_char(text))
        wide += static_cast<wchar_t>(g_utf8_get_char(text));
    return wide;
}

// One context serves all layouts and measurements. It is made at the first call and kept until the
// program ends, so callers don't release it.
static PangoContext* TextContext()
{
    static PangoContext* const context = [] {
        PangoContext* made = pango_font_map_create_context(pango_cairo_font_map_get_default());
        // At 96 dots per inch a point is 4/3 of a pixel. Sizes from Describe are absolute and
        // don't depend on this.
        pango_cairo_context_set_resolution(made, 96);
        // The same on every machine, whatever its user prefers.
        cairo_font_options_t* options = cairo_font_options_create();
        cairo_font_options_set_antialias(options, CAIRO_ANTIALIAS_GRAY);
        cairo_font_options_set_hint_style(options, CAIRO_HINT_STYLE_SLIGHT);
        cairo_font_options_set_hint_metrics(options, CAIRO_HINT_METRICS_ON);
        pango_cairo_context_set_font_options(made, options);
        cairo_font_options_destroy(options);
        return made;
    }();
    return context;
}

// The faces of the user interface, whatever a dialog calls them, are one.
static std::wstring InstalledFace(const std::wstring& name)
{
    static const std::set<std::wstring> interface{L"",       L"MS Shell Dlg",  L"MS Shell Dlg 2",       L"Tahoma",
                                                  L"System", L"MS Sans Serif", L"Microsoft Sans Serif", L"Segoe UI"};
    return interface.contains(name) ? L"Open Sans" : name;
}

using Description = std::unique_ptr<PangoFontDescription, decltype(&pango_font_description_free)>;

static int LineHeight(const PangoFontDescription* font)
{
    PangoFontMetrics* metrics = pango_context_get_metrics(TextContext(), font, nullptr);
    const int height = PANGO_PIXELS(pango_font_metrics_get_ascent(metrics) + pango_font_metrics_get_descent(metrics));
    pango_font_metrics_unref(metrics);
    return height;
}

// Below 0 the height is the size of the letters in pixels, above 0 that of a whole line, and 0
// stands for 12 pixels. A weight of 0 means normal.
static Description Describe(const LOGFONTW& font)
{
    Description description(pango_font_description_new(), pango_font_description_free);
    PangoFontDescription* made = description.get();
    pango_font_description_set_family(made, EncodeUtf8(InstalledFace(GetFaceName(font))).c_str());
    pango_font_description_set_weight(made, font.lfWeight ? PangoWeight(font.lfWeight) : PANGO_WEIGHT_NORMAL);
    pango_font_description_set_style(made, font.lfItalic ? PANGO_STYLE_ITALIC : PANGO_STYLE_NORMAL);
    constexpr int kLargest = 1 << 14;
    // Clamped before its sign is dropped, since the smallest number has no positive counterpart.
    // The limit also keeps the size in Pango's units within an int: 16384 * 1024 is about 16.8
    // million.
    const int size = font.lfHeight ? std::abs(std::clamp<int>(font.lfHeight, -kLargest, kLargest)) : 12;
    pango_font_description_set_absolute_size(made, double(size) * PANGO_SCALE);
    // The font is first measured as if the height were the size of its letters, then shrunk in
    // proportion. If 20 is asked for and such a line is 27 high, the letters get 20 * 20 / 27,
    // about 14.8 pixels. The lower bound of 1 avoids a division by zero.
    if (font.lfHeight > 0) // that is the height of a line
        pango_font_description_set_absolute_size(made,
                                                 double(size) * size / std::max(1, LineHeight(made)) * PANGO_SCALE);
    return description;
}

TEXTMETRICW MeasureFont(const LOGFONTW& font)
{
    const Description description = Describe(font);
    PangoFontMetrics* measured = pango_context_get_metrics(TextContext(), description.get(), nullptr);
    TEXTMETRICW metrics;
    metrics.tmAscent = PANGO_PIXELS(pango_font_metrics_get_ascent(measured));
    metrics.tmDescent = PANGO_PIXELS(pango_font_metrics_get_descent(measured));
    metrics.tmHeight = metrics.tmAscent + metrics.tmDescent;
    // What the line has beyond the size of the letters. The description holds that size in Pango's
    // units, since Describe sets it as an absolute one.
    metrics.tmInternalLeading =
        std::max(0, metrics.tmHeight - PANGO_PIXELS(pango_font_description_get_size(description.get())));
    metrics.tmMaxCharWidth = 2 * metrics.tmHeight;
    pango_font_metrics_unref(measured);

    static constexpr std::wstring_view letters = L"ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz";
    // There are 52 letters, so a 26th of their width is twice the average; adding 1 before halving
    // rounds it. A width of 390 gives 15, then 16 / 2 = 8.
    metrics.tmAveCharWidth = (TextLayout(font, letters).Size().cx / 26 + 1) / 2;
    metrics.tmWeight = font.lfWeight ? font.lfWeight : int(FW_NORMAL);
    metrics.tmItalic = font.lfItalic;
    metrics.tmUnderlined = font.lfUnderline;
    metrics.tmStruckOut = font.lfStrikeOut;
    metrics.tmPitchAndFamily = font.lfPitchAndFamily;
    metrics.tmCharSet = font.lfCharSet;
    return metrics;
}

// Without a name in `which` all families are told, else only the one of exactly that name. The
// callback ends the enumeration with 0, and its last answer is returned, or 1 when it was never
// called.
int EnumFontFamiliesExW(HDC, const LOGFONTW& which,
                        const std::function<int(const LOGFONTW&, const TEXTMETRICW&, DWORD)>& callback)
{
    PangoFontFamily** families;
    int count;
    pango_font_map_list_families(pango_cairo_font_map_get_default(), &families, &count);
    std::set<std::wstring> names{L"Microsoft Sans Serif", L"Segoe UI", L"Tahoma"}; // which another one stands in for
    for (int i = 0; i < count; ++i)
        names.insert(FromUtf8(pango_font_family_get_name(families[i])));
    // Only the array is ours; the families in it belong to the font map.
    g_free(families);

    int answer = 1;
    const std::wstring wanted = GetFaceName(which);
    for (const std::wstring& name : names) {
        if (!wanted.empty() && wanted != name)
            continue;
        // Height, weight and the rest are taken over from the request, so the metrics are those of
        // the size that was asked for.
        LOGFONTW font = which;
        SetFaceName(font, name);
        font.lfCharSet = ANSI_CHARSET;
        answer = callback(font, MeasureFont(font), TRUETYPE_FONTTYPE);
        if (!answer)
            break;
    }
    return answer;
}

// --- Layouts --------------------------------------------------------------------------------------------------------

static void Insert(PangoAttrList* list, PangoAttribute* attribute, int first, int last)
{
    // A new attribute covers the whole text, so its range, in bytes, is set before it goes into
    // the list. The list owns it from then on, and callers must not destroy it.
    attribute->start_index = first;
    attribute->end_index = last;
    pango_attr_list_insert(list, attribute);
}

static PangoAttribute* Foreground(COLORREF color)
{
    // Red is in the lowest byte of a COLORREF. Pango's channels have 16 bits, and 257 stretches
    // the range exactly: 255 * 257 = 65535.
    const auto channel = [&](int shift) { return guint16((color >> shift & 0xFF) * 257); };
    return pango_attr_foreground_new(channel(0), channel(8), channel(16));
}

static PangoAttribute* Background(COLORREF color)
{
    const auto channel = [&](int shift) { return guint16((color >> shift & 0xFF) * 257); };
    return pango_attr_background_new(channel(0), channel(8), channel(16));
}

// Underline and strikeout of the font are no part of Pango's description, so they become
// attributes over the whole text. m_stylesChanged is true from the start, which is why it isn't
// set here.
TextLayout::TextLayout(const LOGFONTW& font, std::wstring_view text)
    : m_layout(pango_layout_new(TextContext()), g_object_unref), m_styles(pango_attr_list_new(), pango_attr_list_unref)
{
    const std::string bytes = EncodeUtf8(text, &m_byteOf);
    pango_layout_set_text(m_layout.get(), bytes.data(), static_cast<int>(bytes.size()));
    pango_layout_set_font_description(m_layout.get(), Describe(font).get());
    if (font.lfUnderline)
        Insert(m_styles.get(), pango_attr_underline_new(PANGO_UNDERLINE_SINGLE), 0, m_byteOf.back());
    if (font.lfStrikeOut)
        Insert(m_styles.get(), pango_attr_strikethrough_new(TRUE), 0, m_byteOf.back());
}

PangoLayout* TextLayout::Layout() const
{
    // Lowers the flag and hands over a copy, because SetStyle may later lengthen attributes that
    // are in m_styles. What measures or draws must get the layout from here, or it misses the
    // styles set last.
    if (std::exchange(m_stylesChanged, false)) {
        PangoAttrList* styles = pango_attr_list_copy(m_styles.get());
        pango_layout_set_attributes(m_layout.get(), styles);
        pango_attr_list_unref(styles);
    }
    return m_layout.get();
}

void TextLayout::SetWidth(int width, Wrap wrap)
{
    pango_layout_set_width(m_layout.get(), width * PANGO_SCALE);
    // With Wrap::Word a word that is wider than the line sticks out; otherwise it is broken
    // between characters.
    pango_layout_set_wrap(m_layout.get(), wrap == Wrap::Word ? PANGO_WRAP_WORD : PANGO_WRAP_WORD_CHAR);
}

// The size decides whether anything happens, so styles, tab stops and the wrapping width must be
// set before. The width given here then also takes the place of the one that breaks lines.
void TextLayout::SetAlign(Align align, int width)
{
    // Pango aligns within the width that breaks lines, so that a line that is longer must be drawn from the left.
    if (Size().cx > width)
        return;
    pango_layout_set_width(m_layout.get(), width * PANGO_SCALE);
    pango_layout_set_justify(m_layout.get(), align == Align::Justify);
    pango_layout_set_alignment(m_layout.get(), align == Align::Center  ? PANGO_ALIGN_CENTER
                                               : align == Align::Right ? PANGO_ALIGN_RIGHT
                                                                       : PANGO_ALIGN_LEFT);
}

void TextLayout::SetTabStops(const std::vector<int>& pixels)
{
    // TRUE means that the positions are in pixels, unlike widths and indents, which are multiplied
    // by PANGO_SCALE.
    PangoTabArray* tabs = pango_tab_array_new(0, TRUE);
    for (size_t i = 0; i < pixels.size(); ++i)
        pango_tab_array_set_tab(tabs, int(i), PANGO_TAB_LEFT, pixels[i]);
    pango_layout_set_tabs(m_layout.get(), tabs);
    pango_tab_array_free(tabs);
}

void TextLayout::SetIndent(int pixels)
{
    pango_layout_set_indent(m_layout.get(), pixels * PANGO_SCALE);
}

void TextLayout::SetLineHeight(double lines)
{
    Insert(m_styles.get(), pango_attr_line_height_new(lines), 0, m_byteOf.back());
    m_stylesChanged = true;
}

void TextLayout::SetLineHeight(int pixels)
{
    Insert(m_styles.get(), pango_attr_line_height_new_absolute(pixels * PANGO_SCALE), 0, m_byteOf.back());
    m_stylesChanged = true;
}

// Both ends must lie between 0 and Length(), as they are looked up in the table of bytes.
// Stretches are joined only when they are set in the order of the text.
void TextLayout::SetStyle(int first, int last, const TextStyle& style)
{
    const int from = m_byteOf[first], to = m_byteOf[last];
    // What follows the same goes on with it: for each piece of a line Pango goes through all that there are.
    const auto insert = [&](PangoAttribute* attribute) {
        // The pointers lead to attributes that m_styles owns, so nothing may remove or merge
        // attributes in that list; Draw changes only a copy. Inside this lambda `last` is the
        // attribute and hides the parameter.
        PangoAttribute*& last = m_lastOfType[attribute->klass->type];
        // Bold for bytes 0 to 5 and then for 5 to 9 leaves one attribute from 0 to 9. A colour
        // that a stretch in between doesn't have ends before it, so the ends don't meet and a new
        // attribute begins.
        if (last && int(last->end_index) == from && pango_attribute_equal(last, attribute)) {
            last->end_index = to;
            // It never got into the list, so nobody else would free it.
            pango_attribute_destroy(attribute);
            return;
        }
        last = attribute;
        Insert(m_styles.get(), attribute, from, to);
    };
    insert(pango_attr_font_desc_new(Describe(style.font).get()));
    insert(pango_attr_underline_new(style.font.lfUnderline ? PANGO_UNDERLINE_SINGLE : PANGO_UNDERLINE_NONE));
    insert(pango_attr_strikethrough_new(style.font.lfStrikeOut));
    if (style.color)
        insert(Foreground(*style.color));
    if (style.background)
        insert(Background(*style.background));
    if (style.rise)
        insert(pango_attr_rise_new(style.rise * PANGO_SCALE));
    if (style.spacing)
        insert(pango_attr_letter_spacing_new(int(style.spacing * PANGO_SCALE)));
    if (style.object) {
        // Measured from the line of writing, with y growing downwards: an object 20 high with a
        // descent of 4 starts at -16 and reaches to 4. The same rectangle serves for ink and for
        // space, so the line grows to hold it.
        const PangoRectangle place{0, (style.descent - style.object->cy) * PANGO_SCALE, style.object->cx * PANGO_SCALE,
                                   style.object->cy * PANGO_SCALE};
        Insert(m_styles.get(), pango_attr_shape_new(&place, &place), from, to); // each has its own
    }
    m_stylesChanged = true;
}

void TextLayout::Underline(int first, int last)
{
    Insert(m_styles.get(), pango_attr_underline_new(PANGO_UNDERLINE_SINGLE), m_byteOf[first], m_byteOf[last]);
    m_stylesChanged = true;
}

SIZE TextLayout::Size() const
{
    SIZE size;
    pango_layout_get_pixel_size(Layout(), &size.cx, &size.cy);
    return size;
}

int TextLayout::CharOfByte(int byte) const
{
    // Finds the first character that starts at or behind the byte, which needs the table in
    // ascending order. With 0, 1, 3 byte 3 gives character 2, and so does byte 2 in the middle of
    // a character.
    return static_cast<int>(std::ranges::lower_bound(m_byteOf, byte) - m_byteOf.begin());
}

// Each edge is rounded for itself, not the width, so boxes that touch in Pango's units touch in
// pixels too. The sums have 64 bits because position and width together may exceed an int.
static RECT ToRect(const PangoRectangle& place)
{
    // Like PANGO_PIXELS, for a text of any length.
    const auto toPixels = [](int64_t units) { return LONG((units + PANGO_SCALE / 2) >> 10); };
    return {toPixels(place.x), toPixels(place.y), toPixels(int64_t(place.x) + place.width),
            toPixels(int64_t(place.y) + place.height)};
}

// An empty text has one line as well, so the result is never empty.
std::vector<TextLine> TextLayout::Lines() const
{
    std::vector<TextLine> lines;
    PangoLayoutIter* iter = pango_layout_get_iter(Layout());
    do {
        const PangoLayoutLine* line = pango_layout_iter_get_line_readonly(iter);
        PangoRectangle place;
        // The logical box is asked for, not that of the ink: it includes blanks and the full
        // height of the line.
        pango_layout_iter_get_line_extents(iter, nullptr, &place);
        lines.push_back({CharOfByte(line->start_index), CharOfByte(line->start_index + line->length), ToRect(place),
                         PANGO_PIXELS(pango_layout_iter_get_baseline(iter))});
    } while (pango_layout_iter_next_line(iter));
    pango_layout_iter_free(iter);
    return lines;
}

RECT TextLayout::CharBox(int index) const
{
    PangoRectangle place;
    pango_layout_index_to_pos(Layout(), m_byteOf[index], &place);
    // Pango then gives the right edge as x: 50 with a width of -8 becomes 42 to 50.
    if (place.width < 0) { // written from right to left
        place.x += place.width;
        place.width = -place.width;
    }
    return ToRect(place);
}

int TextLayout::CharAt(POINT point) const
{
    int byte, trailing;
    pango_layout_xy_to_index(Layout(), point.x * PANGO_SCALE, point.y * PANGO_SCALE, &byte, &trailing);
    // `trailing` is 0 in the front half of a character, else the number of characters to step over
    // it. A point in the back half of character 2 gives 3. The minimum keeps the result within the
    // text.
    return std::min(Length(), CharOfByte(byte) + trailing);
}

void TextLayout::Draw(cairo_t* cairo, int x, int y, COLORREF color, int first, int last, COLORREF selected,
                      COLORREF selectedGround) const
{
    // The colours of the selection go into a copy of the styles, which is set on the layout for
    // this one drawing. The list takes over both attributes.
    if (first < last) {
        PangoAttrList* styles = pango_attr_list_copy(m_styles.get());
        for (PangoAttribute* attribute : {Foreground(selected), Background(selectedGround)}) {
            attribute->start_index = m_byteOf[first];
            attribute->end_index = m_byteOf[last];
            pango_attr_list_change(styles, attribute); // in place of the characters' own
        }
        pango_layout_set_attributes(m_layout.get(), styles);
        pango_attr_list_unref(styles);
        // Otherwise Layout() below would put the usual styles back before anything is drawn.
        m_stylesChanged = false;
    }
    cairo_set_source_rgb(cairo, (color & 0xFF) / 255.0, (color >> 8 & 0xFF) / 255.0, (color >> 16 & 0xFF) / 255.0);
    cairo_move_to(cairo, x, y);
    pango_cairo_show_layout(cairo, Layout());
    // After a selection the layout still holds the changed copy, so the next use must set the own
    // styles again. Without one nothing is pending, since Layout() has just been called.
    m_stylesChanged = first < last;
}
