// Texts of values, and how the texts of a model are set.
#pragma once

#include "Jo/DrawTarget.h"
#include "QOBSrv/Parser.h"
#include "pkge232/BBox.h"
#include "pkge232/Geometry2d.h"

#include <string>
#include <vector>

class KYxString;
class ZOxSceneDoc;
struct JOxTextStyleTemplate;

// A piece of a formatted text that looks the same all over, or one of the things that a text shows.
struct RichStringFrag
{
    enum EType
    {
        Text = 1,
        Parameter = 2,
        TextParameter = 3,
        InternalParameter = 4, // the dimension's value
        Stack = 5,
        Numbering = 8, // of the line; it has no text
        Hyperlink = 11,
    };

    EType type = Text;
    std::wstring text; // as it is shown
    int index = 0;     // place in the string's list
    TextEditorStack stack;
    TextEditorNumbering numbering;

    int font = -1; // its id; the rest says what it is
    std::wstring face;
    double height = 0; // centimetres
    bool isBold = false, isItalic = false, isUnderlined = false, isStruckOut = false;
};

class QVxStringUtil
{
public:
    static std::wstring PrecisionString(int places) // "0", "0.0", "0.00", …
    {
        return places > 0 ? L"0." + std::wstring(places, L'0') : L"0";
    }

    // The lines of a text, each in its pieces. An empty line has one without a text, which tells its font.
    using RichLine = std::vector<RichStringFrag>;
    static std::vector<RichLine> GetDialogLineFrags(const KYxString& text, const ZOxSceneDoc* document);

    // How a text is set. Lengths are centimetres.
    struct Piece
    {
        std::wstring text{};
        JOxTextStyle style{};
        double widthFactor = 1; // of its letters
        double width = 0, height = 0;
        double descent = 0; // of the height, below the line on which the letters stand
        bool isUnderlined = false, isStruckOut = false;
        double stackScale = 0; // of the parts of a fraction; 0: it is none
        int stackAlignment = 0;
    };
    struct Line
    {
        std::vector<Piece> pieces;
        double width = 0;
        double height = 0; // from the line above
    };
    static std::vector<Line> LayOut(const KYxString& text); // from the top; broken where its box ends

    // A piece where it stands in its sketch, the parts of a fraction each for itself. The vectors are as long as it is
    // wide and high.
    struct PlacedPiece
    {
        Piece piece;
        PkGePoint3d lowerLeft;
        PkGeVector3d right, up;
        std::vector<std::pair<PkGePoint3d, PkGePoint3d>> strokes{}; // under or through it, and of fractions
    };
    static std::vector<PlacedPiece> Place(const KYxString& text);
    // Of one that is in no sketch, in a plane of its own: the part of its box that the look's justification names lies
    // at the point. The plain font is that of letters that name none.
    static std::vector<PlacedPiece> PlaceAt(const KYxString& text, const PkGePoint2d& point,
                                            const JOxTextStyleTemplate& plainFont);

    // In the coordinates of its sketch, before it is turned: its own box, or what the lines need about its point.
    static BBox GetBBox(const KYxString& text);
    // Of the lines alone, with the lower left corner at the origin. The text needn't be in a sketch.
    static BBox GetLocalBBox(const KYxString& text);
};
