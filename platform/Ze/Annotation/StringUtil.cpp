/*
 * Breaks formatted text into lines, places its pieces in a plane, and splits a text into fragments
 * for a dialog. TextSetter measures the letters and fills the lines; a TextFrame then tells where
 * the block stands, on a straight line or an arc; PiecePlacer turns both into corners, edges and
 * strokes. The lines have to come first, because the frame depends on their size. The fragments
 * for the dialog take another path, straight from the parsed codes, and need no measuring.
 */
#include "Ze/Annotation/StringUtil.h"

#include "Jo/TextLayout.h"
#include "KU/TextStyleManager.h"
#include "QOBSrv/Parser.h"
#include "Windows/Text/Format.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Sketch/PlanarSketch.h"
#include "ky/Text/String.h"
#include "ky/Text/TextField.h"

#include <map>
#include <numbers>
#include <optional>
#include <tuple>

namespace {

// Of the letters' height: where they stand, how high digits are, and the middle of these.
constexpr double kBelowBaseline = 0.2, kDigitHeight = 0.62, kMiddleOfDigits = kDigitHeight / 2;
constexpr wchar_t kFraction = 0xFFFC; // stands for a fraction where lines are broken

// Measures letters and puts words into lines.
class TextSetter
{
public:
    // Keeps a reference to the text, which must outlive the setter. A text outside a database
    // finds no fonts of its own.
    explicit TextSetter(const KYxString& text, const JOxTextStyleTemplate* plainFont = nullptr)
        : m_text(text), m_pieces(text.GetFormattedText().GetPieces()), m_plainFont(plainFont)
    {
        const TQuDatabase* database = text.GetSegment() ? text.GetSegment()->GetDatabase() : nullptr;
        m_fonts = database ? VOxTextStyleManager::Find(*database) : nullptr;
        for (const KYxTextPiece& piece : m_pieces) {
            // A whole fraction counts as one letter, so no line is broken at a space within it.
            m_letters += piece.stackScale ? std::wstring(1, kFraction) : piece.text;
            // Fills just the new places: the piece "ab" and a fraction after it give three
            // letters, the first two of which point to the first piece.
            m_pieceOf.resize(m_letters.size(), &piece);
        }
    }

    // A room of 0 means that only newlines break lines.
    std::vector<QVxStringUtil::Line> Set(double room) const
    {
        std::vector<QVxStringUtil::Line> lines;
        for (size_t start = 0; start < m_letters.size();) {
            // "a\n\nb" gives three lines, the middle one empty. A newline at the very end adds no
            // line, and an empty text has none.
            const size_t end = std::min(m_letters.find(L'\n', start), m_letters.size());
            SetParagraph(start, end, room, lines);
            start = end + 1;
        }
        const KYxTextLook look = m_text.GetLook();
        // Begins with the second line, as spacing counts from the line before. Three lines of
        // height 2 with a factor of 1.5 become 2, 3 and 3 high.
        for (size_t i = 1; i < lines.size(); ++i)
            if (look.lineSpacingStyle == KYxTextLook::Factor)
                lines[i].height *= look.lineSpacing;
            else if (look.lineSpacingStyle == KYxTextLook::Distance)
                lines[i].height = look.lineSpacing;
        return lines;
    }

private:
    // Takes words as long as the line up to their end fits. With room for five equal letters "aa
    // bb cc" becomes "aa bb" and "cc"; the space at the break belongs to neither.
    void SetParagraph(size_t start, size_t end, double room, std::vector<QVxStringUtil::Line>& lines) const
    {
        size_t lineEnd = start; // of the words that are in it
        for (size_t word = start; word < end;) {
            const size_t wordEnd = std::min(m_letters.find(L' ', word), end);
            // The line must already have a word, or one that is wider than the room would leave an
            // empty line before it. Such a word stands alone and sticks out.
            if (room > 0 && lineEnd > start && SetLine(start, wordEnd).width > room) {
                lines.push_back(SetLine(start, lineEnd));
                start = word;
            }
            lineEnd = wordEnd;
            word = wordEnd + 1;
        }
        // The rest, up to the paragraph's end; for an empty paragraph this makes its empty line.
        lines.push_back(SetLine(start, end));
    }

    // Makes one piece of each run of letters that look alike. The line is as high as its highest
    // piece.
    QVxStringUtil::Line SetLine(size_t start, size_t end) const
    {
        QVxStringUtil::Line line;
        for (size_t next = start; start < end; start = next) {
            while (next < end && LooksLike(*m_pieceOf[start], *m_pieceOf[next]))
                ++next;
            // A fraction isn't even like itself, so the loop above doesn't move for it. This step
            // makes it a piece of its own and keeps the outer loop from standing still.
            next = std::max(next, start + 1);
            line.pieces.push_back(Measure(m_letters.substr(start, next - start), *m_pieceOf[start]));
            line.width += line.pieces.back().width;
            line.height = std::max(line.height, line.pieces.back().height);
        }
        // An empty line still takes up height, namely that of the font in force at its place.
        if (line.pieces.empty())
            line.height = Measure({}, start < m_pieceOf.size() ? *m_pieceOf[start] : m_pieces.back()).height;
        return line;
    }

    static bool LooksLike(const KYxTextPiece& piece, const KYxTextPiece& other)
    {
        return piece.font == other.font && piece.isLink == other.isLink && !piece.stackScale && !other.stackScale;
    }

    QVxStringUtil::Piece Measure(const std::wstring& letters, const KYxTextPiece& source) const
    {
        QVxStringUtil::Piece piece{.text = letters};
        piece.style.height = m_text.GetHeight();
        piece.isUnderlined = source.isLink;
        const JOxTextStyleTemplate* style = m_fonts ? m_fonts->Get(source.font) : nullptr;
        // The font that the letters name comes first, then the plain one. Where there is neither,
        // the text's own height stays.
        if (!style)
            style = m_plainFont;
        if (style) {
            piece.style.font = ToUtf8(style->face);
            piece.style.height = style->height;
            piece.style.isBold = style->IsBold();
            piece.style.isItalic = (style->flags & JOxTextStyleTemplate::Italic) != 0;
            piece.style.hasUprightSymbols = (style->flags & JOxTextStyleTemplate::UprightSymbols) != 0;
            piece.widthFactor = style->aspectRatio;
            piece.isUnderlined |= (style->flags & JOxTextStyleTemplate::Underline) != 0;
            piece.isStruckOut = (style->flags & JOxTextStyleTemplate::Strikeout) != 0;
        }
        // Measured with a fixed letter, so that pieces of one style are equally high whatever they
        // contain, also when they are empty.
        piece.height = GetSize(L"X", piece.style).y;
        piece.descent = piece.height * kBelowBaseline;
        // Both tests count: the same character may occur in ordinary text, where it is measured
        // like any other.
        if (letters != std::wstring(1, kFraction) || !source.stackScale) {
            piece.width = GetWidth(letters, piece);
            return piece;
        }
        piece.text = source.text;
        piece.stackScale = source.stackScale;
        piece.stackAlignment = source.stackAlignment;
        // Reads the text, scale and alignment from the piece, so these have to be set before.
        const Stack stack(piece);
        piece.width = stack.width;
        // A fraction that rises above the usual height makes its piece, and through it the line,
        // higher.
        piece.height = std::max(piece.height, stack.top + piece.descent);
        return piece;
    }

public:
    static double GetWidth(const std::wstring& letters, const QVxStringUtil::Piece& piece)
    {
        return GetSize(letters, piece.style).x * piece.widthFactor;
    }

    // How the parts of a fraction stand, from the left end of the line on which the text stands.
    struct Stack
    {
        // The origin is the left end of the baseline, with y upwards. Text without a separator is
        // all upper part, and is stacked like one with '^'.
        explicit Stack(const QVxStringUtil::Piece& piece)
        {
            const double size = piece.style.height, partSize = size * piece.stackScale;
            part = piece;
            part.stackScale = 0;
            part.style.height = partSize;
            part.height = GetSize(L"X", part.style).y;
            part.descent = part.height * kBelowBaseline;
            const size_t separator = QOBxUtil::FindStackSeparator(piece.text);
            upper = piece.text.substr(0, separator);
            lower = separator == piece.text.npos ? std::wstring() : piece.text.substr(separator + 1);
            const double upperWidth = TextSetter::GetWidth(upper, part), lowerWidth = TextSetter::GetWidth(lower, part);
            const wchar_t kind = separator == piece.text.npos ? L'^' : piece.text[separator];
            if (kind == L'#') {
                const double slant = 0.4 * size;
                // Lifts the upper part until its digits end level with those of the full size: for
                // size 10 and scale 0.5 it stands at 3.1, and its digits of 3.1 reach 6.2.
                upperAt = {0, kDigitHeight * (size - partSize)};
                lowerAt = {upperWidth + slant, 0};
                width = lowerAt.x + lowerWidth;
                top = kDigitHeight * size;
                stroke = {{upperWidth, 0}, {upperWidth + slant, top}};
                return;
            }
            const double gap = partSize / 6, digits = kDigitHeight * partSize;
            // Both rows of digits, with a gap on each side of the middle. Size 10 and scale 0.6
            // give parts of 6, a gap of 1 and digits of 3.72, so a height of 9.44.
            width = std::max(upperWidth, lowerWidth);
            // Its lower edge, its middle or its upper edge lies where that of a digit does.
            const double height = 2 * (digits + gap);
            // For the same fraction the bottom lies at 0, at 3.1 - 4.72 = -1.62, or at 6.2 - 9.44
            // = -3.24.
            const double bottom = piece.stackAlignment == 0   ? 0
                                  : piece.stackAlignment == 1 ? kMiddleOfDigits * size - height / 2
                                                              : kDigitHeight * size - height;
            lowerAt = {(width - lowerWidth) / 2, bottom};
            upperAt = {(width - upperWidth) / 2, bottom + digits + 2 * gap};
            top = bottom + height;
            // Only '/' draws a line between the parts; for '^' the stroke stays empty.
            if (kind == L'/')
                stroke = {{0, bottom + digits + gap}, {width, bottom + digits + gap}};
        }

        QVxStringUtil::Piece part; // without its text
        std::wstring upper, lower;
        PkGePoint2d upperAt, lowerAt;
        double width = 0, top = 0;
        std::pair<PkGePoint2d, PkGePoint2d> stroke; // empty: there is none
    };

private:
    static PkGePoint2d GetSize(const std::wstring& letters, const JOxTextStyle& style)
    {
        // Nothing has no height either, which is why heights are measured with a letter.
        if (letters.empty())
            return {};
        constexpr double kPixels = 100; // at which letters are measured
        // Texts with many fractions measure the same few digits again and again.
        constexpr size_t kLongest = 4, kMost = 4096;
        // The height isn't in the key, since everything is measured at the same one and scaled
        // afterwards. The map lives as long as the program and is shared by all texts.
        static std::map<std::tuple<std::wstring, std::string, bool, bool, bool>, SIZE> known;
        const std::tuple key(letters, style.font, style.isBold, style.isItalic, style.hasUprightSymbols);
        const auto found = letters.size() > kLongest ? known.end() : known.find(key);
        SIZE size;
        if (found != known.end())
            size = found->second;
        else {
            JOxTextStyle large = style;
            large.height = kPixels;
            size = JOxTextLayout(letters, large).GetSize();
            // A full map keeps what it has; further letters are then measured each time.
            if (letters.size() <= kLongest && known.size() < kMost)
                known.emplace(key, size);
        }
        // A width of 55 at 100 pixels becomes 0.1925 for a height of 0.35.
        return {size.cx * style.height / kPixels, size.cy * style.height / kPixels};
    }

    const KYxString& m_text;
    // Constant, as m_pieceOf points into it: a change in its size could leave those pointers
    // dangling.
    const std::vector<KYxTextPiece> m_pieces;
    // Of letters that name none. Null: the usual face, in the text's height.
    const JOxTextStyleTemplate* const m_plainFont;
    const VOxTextStyleManager* m_fonts = nullptr; // null: there are none
    std::wstring m_letters;
    std::vector<const KYxTextPiece*> m_pieceOf; // for each letter
};

// With the lower left corner at the origin.
BBox GetBoxOf(const std::vector<QVxStringUtil::Line>& lines)
{
    double width = 0, height = 0;
    for (const QVxStringUtil::Line& line : lines) {
        width = std::max(width, line.width);
        height += line.height;
    }
    // The upper right corner is thus also the size of the block, and is used as such below.
    return {{0, 0, 0}, {width, height, 0}};
}

} // namespace

std::vector<QVxStringUtil::Line> QVxStringUtil::LayOut(const KYxString& text)
{
    // Only a box limits the lines. On a curve the text runs on, and GetFrame finds the room that
    // the curve has.
    const bool wraps = text.GetConstraint() && !text.GetCurve() && !text.GetLook().isSingleLine;
    return TextSetter(text).Set(wraps ? text.GetUpperRight().x - text.GetLowerLeft().x : 0);
}

namespace {

// The space that a text fills: the upper left corner of its lines, which way they run, and how much room they have.
struct TextFrame
{
    PkGePoint2d corner{};
    PkGeVector2d right{};
    double width = 0, height = 0;
    double stretch = 1; // of the letters

    // Of a text on an arc: its middle, the direction from there to where the text begins, and the radii of its upper
    // edge and of the line on which it stands. A negative way is clockwise, with the letters' feet towards the middle.
    struct Bend
    {
        PkGePoint2d center{};
        double angle = 0, top = 0, base = 0;
        int way = -1;
    };
    std::optional<Bend> bend{};

    // In which the letter stands whose middle is so far from the beginning.
    TextFrame At(double middle) const
    {
        if (!bend)
            return *this;
        // The way along the baseline divided by its radius is the angle, so letters keep their
        // distances there and not at their tops.
        const double angle = bend->angle + bend->way * middle / bend->base;
        const PkGeVector2d away{std::cos(angle), std::sin(angle)};
        TextFrame letter = *this;
        letter.right = PkGeVector2d{-away.y, away.x} * bend->way;
        // Goes back by the middle, so that a place counted from the beginning of the text fits
        // this straight frame too, and the letter's middle lies on its radius.
        letter.corner = bend->center + away * bend->top + letter.right * -middle;
        return letter;
    }
};

// Which part of the free room is before the text.
double GetShare(int justification)
{
    // For a free room of 6 this leaves 0, 3 or 6 before the text.
    return justification == 1 ? 0.5 : justification == 2 ? 1 : 0;
}

// Where the upper left corner of a text without a box lies from its point.
PkGeVector2d GetCornerAt(const KYxString& text, const PkGePoint3d& size)
{
    const KYxTextLook look = text.GetLook();
    // On the baseline a block 5 high has its corner 4 above the point, as a fifth of it lies
    // below.
    const double height =
        look.vertical == KYxTextLook::Baseline ? size.y * (1 - kBelowBaseline) : size.y * GetShare(look.vertical);
    return {-size.x * GetShare(look.horizontal), height};
}

TextFrame GetFrameAt(const KYxString& text, const PkGePoint2d& point, const BBox& lines)
{
    const double angle = text.GetRotationAngle();
    const PkGeVector2d right{std::cos(angle), std::sin(angle)};
    const PkGeVector2d corner = GetCornerAt(text, lines.Max());
    // The frame is just as large as the lines. Justification is already in the corner, and PlaceIn
    // finds no free room to share out as a block.
    return {point + right * corner.x + PkGeVector2d{-right.y, right.x} * corner.y, right, lines.Max().x, lines.Max().y};
}

TextFrame GetFrameOn(const KYxArc2& arc, const KYxString& text, const BBox& lines)
{
    const KYxTextPath& path = text.GetPath();
    const KYxTextLook look = text.GetLook();
    const double width = lines.Max().x, height = lines.Max().y;
    TextFrame::Bend bend{.center = arc.GetCenter()->GetPosition(), .way = path.isClockwise ? -1 : 1};
    // From the curve on there is the offset, and then the text, whichever edge of that comes first.
    const double near = arc.GetRadius() + (path.isOutside ? path.offset : -path.offset),
                 far = near + (path.isOutside ? height : -height);
    // Clockwise letters have their tops outside, the others towards the middle. With radius 10,
    // offset 1 and height 2, a clockwise text outside the curve has near 11 and far 13, so top 13
    // and base 11.4.
    bend.top = path.isClockwise == path.isOutside ? far : near;
    const double least = height * kBelowBaseline; // or the letters would stand on a point
    bend.base = std::max(least, bend.top + bend.way * height * (1 - kBelowBaseline));

    TextFrame frame{.width = width, .height = height};
    if (arc.IsCircle()) {
        const double around = 2 * std::numbers::pi * bend.base;
        // A fitted text goes once around the circle; an empty one has no width to divide by.
        frame.stretch = look.isFitted && width > 0 ? around / width : 1;
        frame.width = width * frame.stretch;
        // The start angle is where the justified point of the text lies, so a centred one begins
        // half its width before. The frame is only as wide as the text, or PlaceIn would shift it
        // again.
        bend.angle = path.startAngle - bend.way * frame.width * GetShare(look.horizontal) / bend.base;
    } else {
        const auto getAngle = [&](const TQuRef<KYxPoint2>& point) {
            const PkGeVector2d away = point->GetPosition() - bend.center;
            return std::atan2(away.y, away.x);
        };
        const double start = getAngle(arc.GetStartPoint()), end = getAngle(arc.GetEndPoint());
        // Angles jump at half a turn: from 3 to -3 the difference is -6, and a full turn more
        // gives the sweep of 0.28.
        const double sweep = end > start ? end - start : end - start + 2 * std::numbers::pi;
        // Here the start angle is a distance from that end of the arc at which the text begins.
        // The frame spans the whole sweep, in which PlaceIn justifies the lines.
        bend.angle = (path.isClockwise ? end : start) + bend.way * path.startAngle;
        frame.width = sweep * bend.base;
        frame.stretch = look.isFitted && width > 0 ? frame.width / width : 1;
    }
    frame.bend = bend;
    return frame;
}

TextFrame GetFrame(const KYxString& text, const BBox& lines)
{
    const double width = lines.Max().x, height = lines.Max().y;
    const TQuRef<KYxCurve2> line = text.GetCurve();
    if (const auto arc = TQuRefCast<KYxArc2>(line))
        return GetFrameOn(*arc, text, lines);
    if (!line) {
        const double angle = text.GetRotationAngle();
        // Without a curve the text must have a constraint with a point. PlaceAt needs neither, as
        // its caller gives the point.
        const PkGePoint2d point = text.GetConstraint()->GetPoint()->GetPosition();
        const PkGeVector2d right{std::cos(angle), std::sin(angle)};
        if (!text.HasBox())
            return GetFrameAt(text, point, lines);
        const PkGeVector2d box = text.GetUpperRight() - text.GetLowerLeft();
        const bool isFitted = text.GetLook().isFitted && box.x > 0 && width > 0;
        return {point, right, box.x > 0 ? box.x : width, box.y > 0 ? box.y : height, isFitted ? box.x / width : 1};
    }
    const KYxTextPath& path = text.GetPath();
    PkGePoint2d start = line->GetStartPoint()->GetPosition(), end = line->GetEndPoint()->GetPosition();
    // The text that isn't clockwise runs from the end of the line to its start, which also turns
    // its upper side around.
    if (!path.isClockwise)
        std::swap(start, end);
    const double length = (end - start).length();
    // A line without length has no direction; the text then runs along x instead of dividing by 0.
    const PkGeVector2d right = length > 0 ? (end - start) * (1 / length) : PkGeVector2d{1, 0};
    const PkGeVector2d up{-right.y, right.x};
    // With offset 1 and height 3 the upper edge lies 4 above the line, or 1 below it.
    const double top = path.isOutside ? path.offset + height : -path.offset;
    return {start + up * top, right, length, height, text.GetLook().isFitted && width > 0 ? length / width : 1};
}

// Puts the pieces of lines where they stand.
class PiecePlacer
{
public:
    // Keeps a reference: the frame must live as long as the placer.
    explicit PiecePlacer(const TextFrame& whole) : m_whole(whole) {}

    // With the left end of its baseline at the place, which counts from the frame's corner. On an arc each letter has a
    // direction of its own.
    void Add(const QVxStringUtil::Piece& piece, const PkGePoint2d& place)
    {
        // A fraction stays whole on an arc too and takes one direction, that at its middle.
        if (!m_whole.bend || piece.stackScale)
            return AddPiece(piece, place);
        double before = 0;
        for (size_t i = 0; i < piece.text.size(); ++i) {
            QVxStringUtil::Piece letter = piece;
            letter.text = piece.text[i];
            // The difference between growing beginnings of the text keeps the distances that
            // letters have beside each other: if "A" is 6 wide and "AV" 11, the V gets 5 and
            // begins at 6.
            const double behind = TextSetter::GetWidth(piece.text.substr(0, i + 1), piece);
            letter.width = behind - before;
            AddPiece(letter, {place.x + before * m_whole.stretch, place.y});
            before = behind;
        }
    }

    std::vector<QVxStringUtil::PlacedPiece> Take() { return std::move(m_placed); }

private:
    void AddPiece(const QVxStringUtil::Piece& piece, const PkGePoint2d& place)
    {
        // Set once for each piece, so that both parts of a fraction and its stroke share one
        // direction.
        m_frame = m_whole.At(place.x + piece.width * m_whole.stretch / 2);
        if (!piece.stackScale)
            return AddLetters(piece, place);
        const TextSetter::Stack stack(piece);
        const auto in = [&](const PkGePoint2d& point) {
            // Only widths are stretched; heights stay as they are.
            return PkGePoint2d{place.x + point.x * m_frame.stretch, place.y + point.y};
        };
        for (const auto& [text, at] : {std::pair(stack.upper, stack.upperAt), std::pair(stack.lower, stack.lowerAt)}) {
            QVxStringUtil::Piece part = stack.part;
            part.text = text;
            part.width = TextSetter::GetWidth(text, part);
            AddLetters(part, in(at));
        }
        if (stack.stroke.first != stack.stroke.second)
            AddStroke(in(stack.stroke.first), in(stack.stroke.second));
    }

    void AddLetters(const QVxStringUtil::Piece& piece, const PkGePoint2d& place)
    {
        constexpr double kUnderline = -0.08, kStrike = 0.25; // of the height, from the baseline
        // The place lies on the baseline, but the corner is that of the piece's box, lower by the
        // descent.
        const double width = piece.width * m_frame.stretch, bottom = place.y - piece.descent;
        const PkGePoint3d corner = At({place.x, bottom});
        m_placed.push_back(
            {piece, corner, At({place.x + width, bottom}) - corner, At({place.x, bottom + piece.height}) - corner});
        for (const auto& [isThere, height] : {std::pair(piece.isUnderlined, kUnderline), {piece.isStruckOut, kStrike}})
            if (isThere)
                AddStroke({place.x, place.y + height * piece.height},
                          {place.x + width, place.y + height * piece.height});
    }

    void AddStroke(const PkGePoint2d& start, const PkGePoint2d& end)
    {
        // Belongs to the piece placed last, so letters have to be added before their strokes. The
        // line of a fraction goes to its lower part.
        m_placed.back().strokes.emplace_back(At(start), At(end));
    }

    PkGePoint3d At(const PkGePoint2d& place) const
    {
        // Turns a place in the frame, with x along the line and y upwards from the corner, into
        // one in the plane. Lines below the corner have a negative y.
        const PkGePoint2d point =
            m_frame.corner + m_frame.right * place.x + PkGeVector2d{-m_frame.right.y, m_frame.right.x} * place.y;
        return {point.x, point.y, 0};
    }

    const TextFrame& m_whole;
    TextFrame m_frame; // of what is placed now
    std::vector<QVxStringUtil::PlacedPiece> m_placed;
};

std::vector<QVxStringUtil::PlacedPiece> PlaceIn(const TextFrame& frame, const KYxString& text,
                                                const std::vector<QVxStringUtil::Line>& lines)
{
    const KYxTextLook look = text.GetLook();
    PiecePlacer placer(frame);
    double y = -std::max(0.0, frame.height - GetBoxOf(lines).Max().y) * GetShare(look.vertical);
    for (const QVxStringUtil::Line& line : lines) {
        y -= line.height;
        double x = (frame.width - line.width * frame.stretch) * GetShare(look.horizontal);
        double below = 0; // the baseline
        // The largest descent in the line gives one baseline for all of its pieces, so small
        // letters stand level with large ones.
        for (const QVxStringUtil::Piece& piece : line.pieces)
            below = std::max(below, piece.descent);
        for (const QVxStringUtil::Piece& piece : line.pieces) {
            placer.Add(piece, {x, y + below});
            x += piece.width * frame.stretch;
        }
    }
    return placer.Take();
}

} // namespace

std::vector<QVxStringUtil::PlacedPiece> QVxStringUtil::Place(const KYxString& text)
{
    const std::vector<Line> lines = LayOut(text);
    return PlaceIn(GetFrame(text, GetBoxOf(lines)), text, lines);
}

std::vector<QVxStringUtil::PlacedPiece> QVxStringUtil::PlaceAt(const KYxString& text, const PkGePoint2d& point,
                                                               const JOxTextStyleTemplate& plainFont)
{
    // Lines break only at newlines here, and letters whose font isn't found take the plain one.
    const std::vector<Line> lines = TextSetter(text, &plainFont).Set(0);
    return PlaceIn(GetFrameAt(text, point, GetBoxOf(lines)), text, lines);
}

BBox QVxStringUtil::GetBBox(const KYxString& text)
{
    const PkGePoint2d low = text.GetLowerLeft(), high = text.GetUpperRight();
    // A box with a width counts as it is, without measuring. Otherwise the size comes from the
    // lines, and the corner from the point or the curve.
    if (high.x > low.x)
        return {{low.x, low.y, 0}, {high.x, high.y, 0}};
    const PkGePoint3d size = GetLocalBBox(text).Max();
    const PkGePoint2d corner = text.GetCurve() ? PkGePoint2d{low.x, high.y} : high + GetCornerAt(text, size);
    return {{corner.x, corner.y - size.y, 0}, {corner.x + size.x, corner.y, 0}};
}

BBox QVxStringUtil::GetLocalBBox(const KYxString& text)
{
    return GetBoxOf(LayOut(text));
}

namespace {

void SetFont(RichStringFrag& fragment, int font, const ZOxSceneDoc* document)
{
    // The number is kept even if no style is found for it; face and height then stay as the
    // fragment had them.
    fragment.font = font;
    const VOxTextStyleManager* manager = document ? VOxTextStyleManager::Find(document->GetTQuDb()) : nullptr;
    const JOxTextStyleTemplate* style = manager ? manager->Get(font) : nullptr;
    if (!style)
        return;
    fragment.face = style->face;
    fragment.height = style->height;
    fragment.isBold = style->IsBold();
    fragment.isItalic = (style->flags & JOxTextStyleTemplate::Italic) != 0;
    fragment.isUnderlined = (style->flags & JOxTextStyleTemplate::Underline) != 0;
    fragment.isStruckOut = (style->flags & JOxTextStyleTemplate::Strikeout) != 0;
}

// What a code shows; false when it shows nothing, as its place is in no list.
bool Show(const QOBxToken& token, const KYxString& text, RichStringFrag& fragment)
{
    // A negative number becomes a huge one here, so the comparisons with the sizes of the lists
    // reject it too.
    const size_t place = size_t(token.number);
    fragment.index = token.number;
    switch (token.kind) {
    case QOBxToken::Parameter:
        fragment.type = RichStringFrag::Parameter;
        if (place >= text.GetParaList().size())
            return false;
        fragment.text = text.GetParaList()[place].GetValueText();
        return true;
    case QOBxToken::TextParameter:
        fragment.type = RichStringFrag::TextParameter;
        if (place >= text.GetTextParaList().size())
            return false;
        fragment.text = text.GetTextParaList()[place].GetLocalizedPlaceholderStr();
        return true;
    case QOBxToken::Hyperlink:
        fragment.type = RichStringFrag::Hyperlink;
        if (place >= text.GetHyperlinkParameters().size())
            return false;
        fragment.text = text.GetHyperlinkParameters()[place].first;
        return true;
    case QOBxToken::DimensionValue:
        fragment.type = RichStringFrag::InternalParameter;
        // The dialog gets the token for the value and not the value itself.
        fragment.text = KYxTextField::DimValueTokenStr;
        return true;
    case QOBxToken::Stack:
        fragment.type = RichStringFrag::Stack;
        fragment.stack = token.stack;
        fragment.text = token.stack.text;
        return true;
    case QOBxToken::Numbering:
        fragment.type = RichStringFrag::Numbering;
        fragment.numbering = token.numbering;
        return true;
    default:
        return false;
    }
}

} // namespace

std::vector<QVxStringUtil::RichLine> QVxStringUtil::GetDialogLineFrags(const KYxString& text,
                                                                       const ZOxSceneDoc* document)
{
    // There is a line from the start, since the functions below reach for the last one.
    std::vector<RichLine> lines(1);
    int font = text.GetDefaultFont();
    const auto add = [&](RichStringFrag fragment) {
        SetFont(fragment, font, document);
        lines.back().push_back(std::move(fragment));
    };
    // Gives an empty line, or one that ends with its numbering, an empty fragment, which carries
    // the font in force there.
    const auto endLine = [&] {
        if (lines.back().empty() || lines.back().back().type == RichStringFrag::Numbering)
            add({});
    };
    for (const QOBxToken& token : QOBxParser::Parse(text.GetOriginalValue())) {
        // Counts for all that follows, also on later lines, until the next such code.
        if (token.kind == QOBxToken::Font)
            font = token.number;
        else if (token.kind == QOBxToken::Text)
            for (size_t start = 0, end = 0; start <= token.text.size(); start = end + 1) {
                // "a\nb" gives "a", a new line and "b". The end of the token is no break, so the
                // next token goes on in the same line.
                end = std::min(token.text.find_first_of(L"\r\n", start), token.text.size());
                if (end > start) {
                    RichStringFrag fragment;
                    fragment.text = token.text.substr(start, end - start);
                    add(std::move(fragment));
                }
                if (end < token.text.size()) {
                    endLine();
                    lines.emplace_back();
                }
            }
        else if (RichStringFrag fragment; Show(token, text, fragment))
            add(std::move(fragment));
    }
    // No break follows the last line, so it is completed here; this also gives an empty text its
    // one fragment.
    endLine();
    return lines;
}
