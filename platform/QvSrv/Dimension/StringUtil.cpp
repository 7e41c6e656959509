/*
 * Lays out a string's text in lines and pieces, places these in the sketch, and splits the same
 * string into fragments for a dialog. TextSetter breaks and measures the formatted text, LayOut
 * gives it its room, GetLocalBBox adds up the sizes, and Place puts the pieces into the frame that
 * GetFrame derives. GetDialogLineFrags goes another way: it reads the original value with its
 * codes, which Show turns into fragments. No layout is kept between calls, so Place measures the
 * text twice.
 */
#include "QvSrv/Dimension/StringUtil.h"

#include "Jo/TextLayout.h"
#include "QvSrv/Style/FontUtil.h"
#include "VO/TextStyleManager.h"
#include "Windows/Format.h"
#include "ky/PlanarSketch.h"
#include "ky/String.h"
#include "ky/TextField.h"

namespace {

// Measures letters and puts words into lines.
class TextSetter
{
public:
    explicit TextSetter(const KYxString& text) : m_text(text)
    {
        const TQuDatabase* database = text.GetSegment() ? text.GetSegment()->GetDatabase() : nullptr;
        m_fonts = database ? VOxTextStyleManager::Find(*database) : nullptr;
        for (const KYxTextPiece& piece : text.GetFormattedText().GetPieces()) {
            m_letters += piece.text;
            // Grows in step with m_letters and gives the new letters the piece's font: "ab" in
            // font 3 and "c" in font 5 make 3, 3, 5.
            m_fontOf.resize(m_letters.size(), piece.font);
            m_lastFont = piece.font;
        }
    }

    std::vector<QVxStringUtil::Line> Set(double room) const
    {
        std::vector<QVxStringUtil::Line> lines;
        for (size_t start = 0; start < m_letters.size();) {
            // The last paragraph has no break behind it and runs to the end. An empty text gives
            // no lines at all.
            const size_t end = std::min(m_letters.find(L'\n', start), m_letters.size());
            SetParagraph(start, end, room, lines);
            start = end + 1;
        }
        return lines;
    }

private:
    void SetParagraph(size_t start, size_t end, double room, std::vector<QVxStringUtil::Line>& lines) const
    {
        size_t lineEnd = start; // of the words that are in it
        for (size_t word = start; word < end;) {
            const size_t wordEnd = std::min(m_letters.find(L' ', word), end);
            // The test on lineEnd keeps the first word in its line however wide it is; otherwise
            // an empty line would be put out before it. With room for five equally wide letters,
            // "aa bb cc" becomes "aa bb" and "cc", and the space at the break is dropped.
            if (room > 0 && lineEnd > start && SetLine(start, wordEnd).width > room) {
                lines.push_back(SetLine(start, lineEnd));
                start = word;
            }
            lineEnd = wordEnd;
            word = wordEnd + 1;
        }
        lines.push_back(SetLine(start, end));
    }

    QVxStringUtil::Line SetLine(size_t start, size_t end) const
    {
        QVxStringUtil::Line line;
        for (size_t next = start; start < end; start = next) {
            while (next < end && m_fontOf[next] == m_fontOf[start])
                ++next;
            line.pieces.push_back(Measure(m_letters.substr(start, next - start), m_fontOf[start]));
            line.width += line.pieces.back().width;
            line.height = std::max(line.height, line.pieces.back().height);
        }
        // An empty line still needs a height, and takes that of the font its line break is in.
        if (line.pieces.empty())
            line.height = Measure({}, start < m_fontOf.size() ? m_fontOf[start] : m_lastFont).height;
        const KYxTextLook look = m_text.GetLook();
        if (look.lineSpacingStyle == KYxTextLook::Factor)
            line.height *= look.lineSpacing;
        else if (look.lineSpacingStyle == KYxTextLook::Distance)
            line.height = look.lineSpacing;
        return line;
    }

    QVxStringUtil::Piece Measure(const std::wstring& letters, int font) const
    {
        QVxStringUtil::Piece piece{.text = letters};
        piece.style.height = m_text.GetHeight();
        if (const JOxTextStyleTemplate* style = m_fonts ? m_fonts->Get(font) : nullptr) {
            piece.style.font = ToUtf8(style->face) + (style->flags & JOxTextStyleTemplate::Italic ? " Italic" : "");
            piece.style.height = style->height;
            piece.style.isBold = style->IsBold();
            piece.widthFactor = style->aspectRatio;
        }
        piece.width = GetSize(letters, piece.style).x * piece.widthFactor;
        // Taken from one fixed letter, so that pieces in the same style are equally high whatever
        // they hold.
        piece.height = GetSize(L"X", piece.style).y;
        return piece;
    }

    static PkGePoint2d GetSize(const std::wstring& letters, const JOxTextStyle& style)
    {
        if (letters.empty())
            return {};
        constexpr double kPixels = 100; // at which letters are measured
        JOxTextStyle large = style;
        // Sizes come in whole pixels, too coarse for a small text height. The letters are set 100
        // high and scaled back: 250 pixels at a height of 0.5 give 250 * 0.5 / 100 = 1.25.
        large.height = kPixels;
        const SIZE size = JOxTextLayout(letters, large).GetSize();
        return {size.cx * style.height / kPixels, size.cy * style.height / kPixels};
    }

    const KYxString& m_text;
    const VOxTextStyleManager* m_fonts = nullptr; // null: there are none
    std::wstring m_letters;
    std::vector<int> m_fontOf; // for each letter
    int m_lastFont = -1;
};

double GetWidth(const std::vector<QVxStringUtil::Line>& lines)
{
    double width = 0;
    for (const QVxStringUtil::Line& line : lines)
        width = std::max(width, line.width);
    return width;
}

} // namespace

std::vector<QVxStringUtil::Line> QVxStringUtil::LayOut(const KYxString& text)
{
    // Only a text in a box is wrapped. A room of 0 makes Set break at line ends alone, also when
    // the box has no width.
    const bool hasBox = text.GetConstraint() && !text.GetLine();
    return TextSetter(text).Set(hasBox ? text.GetUpperRight().x - text.GetLowerLeft().x : 0);
}

namespace {

// The space that a text fills: the upper left corner of its lines, which way they run, and how much room they have.
struct TextFrame
{
    PkGePoint2d corner;
    PkGeVector2d right;
    double width = 0, height = 0;
    double stretch = 1; // of the letters
};

TextFrame GetFrame(const KYxString& text, const BBox& lines)
{
    const double width = lines.Max().x, height = lines.Max().y;
    const TQuRef<KYxLine2> line = text.GetLine();
    if (!line) {
        const double angle = text.GetRotationAngle();
        // A text without a line must have a constraint, whose point is the corner. A side of the
        // box that is 0 takes the size of the lines: a box of 40 by 0 with lines of 30 by 6 gives
        // 40 by 6.
        const PkGeVector2d box = text.GetUpperRight() - text.GetLowerLeft();
        return {text.GetConstraint()->GetPoint()->GetPosition(),
                {std::cos(angle), std::sin(angle)},
                box.x > 0 ? box.x : width,
                box.y > 0 ? box.y : height};
    }
    const KYxTextPath& path = text.GetPath();
    PkGePoint2d start = line->GetStartPoint()->GetPosition(), end = line->GetEndPoint()->GetPosition();
    // The direction from start to end also settles which side is up, so swapping the ends moves
    // the text to the other side of the line.
    if (!path.isClockwise)
        std::swap(start, end);
    const double length = (end - start).length();
    const PkGeVector2d right = length > 0 ? (end - start) * (1 / length) : PkGeVector2d{1, 0};
    const PkGeVector2d up{-right.y, right.x};
    // With offset 2 and height 6, a text outside has its top at 8 and fills 2 to 8; one inside has
    // its top at -2 and reaches down to -8.
    const double top = path.isOutside ? path.offset + height : -path.offset;
    return {start + up * top, right, length, height, text.GetLook().isFitted && width > 0 ? length / width : 1};
}

// Which part of the free room is before the text.
double GetShare(int justification)
{
    // Of 10 left over, 1 puts 5 before the text and 2 puts all 10; other values put nothing there.
    return justification == 1 ? 0.5 : justification == 2 ? 1 : 0;
}

} // namespace

std::vector<QVxStringUtil::PlacedPiece> QVxStringUtil::Place(const KYxString& text)
{
    constexpr double kBelowBaseline = 0.2; // of the letters' height
    const std::vector<Line> lines = LayOut(text);
    const BBox box = GetLocalBBox(text);
    const TextFrame frame = GetFrame(text, box);
    const KYxTextLook look = text.GetLook();
    const auto at = [&](double x, double y) {
        const PkGePoint2d point = frame.corner + frame.right * x + PkGeVector2d{-frame.right.y, frame.right.x} * y;
        return PkGePoint3d{point.x, point.y, 0};
    };

    std::vector<PlacedPiece> placed;
    // Lines higher than their frame start at its top and run out below, whatever the
    // justification. A height of 6 centred in 10 starts at -2.
    double y = -std::max(0.0, frame.height - box.Max().y) * GetShare(look.vertical);
    for (const Line& line : lines) {
        y -= line.height;
        // Not held at 0, so a centred line that is too wide sticks out at both ends.
        double x = (frame.width - line.width * frame.stretch) * GetShare(look.horizontal);
        double highest = 0;
        for (const Piece& piece : line.pieces)
            highest = std::max(highest, piece.height);
        for (const Piece& piece : line.pieces) {
            // Lifts smaller letters so that the baselines meet: a height of 5 beside 10 goes up by
            // 1, and both baselines lie 2 above y.
            const double bottom = y + (highest - piece.height) * kBelowBaseline;
            const double width = piece.width * frame.stretch;
            const PkGePoint3d corner = at(x, bottom);
            placed.push_back({piece, corner, at(x + width, bottom) - corner, at(x, bottom + piece.height) - corner});
            x += width;
        }
    }
    return placed;
}

BBox QVxStringUtil::GetBBox(const KYxString& text)
{
    const PkGePoint2d low = text.GetLowerLeft(), high = text.GetUpperRight();
    // A box without width is replaced by the lines' own size, hung from its upper left corner and
    // not turned with the text.
    if (high.x > low.x)
        return {{low.x, low.y, 0}, {high.x, high.y, 0}};
    const PkGePoint3d size = GetLocalBBox(text).Max();
    return {{low.x, high.y - size.y, 0}, {low.x + size.x, high.y, 0}};
}

BBox QVxStringUtil::GetLocalBBox(const KYxString& text)
{
    const std::vector<Line> lines = LayOut(text);
    double height = 0;
    for (const Line& line : lines)
        height += line.height;
    return {{0, 0, 0}, {GetWidth(lines), height, 0}};
}

namespace {

void SetFont(RichStringFrag& fragment, int font, const ZOxSceneDoc* document)
{
    // The number is kept even when no style is found; the other fields then stay as they were.
    fragment.font = font;
    const JOxTextStyleTemplate* style = QVxFontUtil::GetStyle(font, document);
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
    // Unsigned, so that a negative number becomes a huge one and fails the tests against the list
    // sizes.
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
    std::vector<RichLine> lines(1);
    int font = text.GetDefaultFont();
    const auto add = [&](RichStringFrag fragment) {
        SetFont(fragment, font, document);
        lines.back().push_back(std::move(fragment));
    };
    const auto endLine = [&] {
        // A line that is empty or ends in its numbering gets an empty fragment, which carries the
        // current font.
        if (lines.back().empty() || lines.back().back().type == RichStringFrag::Numbering)
            add({});
    };
    for (const QOBxToken& token : QOBxParser::Parse(text.GetOriginalValue())) {
        // Stays in force across line ends until the next font code.
        if (token.kind == QOBxToken::Font)
            font = token.number;
        else if (token.kind == QOBxToken::Text)
            for (size_t start = 0, end = 0; start <= token.text.size(); start = end + 1) {
                // For "ab", a break and "cd", end is 2 and then 5: the first pass opens a new
                // line, the second does not, so a code that follows joins "cd".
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
    // The last line has no break behind it. An empty text thus gives one line with one empty
    // fragment.
    endLine();
    return lines;
}
