/*
 * Draws a sample of a line type into a rectangle, on the horizontal line through its middle and
 * with the pen that is selected. The pattern is looked up by number, scaled and repeated up to the
 * right edge. For the line type of the layer a drawing document gets a picture first, and the
 * sample function is then called again for the space that remains.
 */
#include "Util/LineTypeSample.h"

#include "KU/Document.h"
#include "MFC/DC.h"
#include "MFC/ImageList.h"
#include "Util/Resources.h"
#include "ZOSrv/SceneDoc.h"
#include "Ze/LineTypeUtil.h"

namespace {

constexpr double kDotLength = 1e-6; // what is shorter is a dot

// One pixel in the colour of the pen, whichever is selected.
void DrawDot(CDC* dc, int x, int y)
{
    dc->MoveTo(x, y);
    dc->LineTo(x + 1, y);
    dc->MoveTo(x, y);
}

void DrawLinePattern(CDC* dc, const std::vector<double>& pattern, const CRect& rect, double scale)
{
    const int y = (rect.top + rect.bottom) / 2;
    dc->MoveTo(rect.left, y);
    if (pattern.empty()) {
        dc->LineTo(rect.right, y);
        return;
    }

    // The exact position is summed up apart from the pixel column, so rounding errors don't pile
    // up. From 0, steps of 2.4 end at columns 2, 5 and 7; rounding each step would give 2, 4 and
    // 6.
    double x = rect.left;
    int column = rect.left;
    for (bool advances = true; advances;) {
        const int start = column;
        for (const double element : pattern) {
            if (column >= rect.right)
                return;
            const double length = scale * element;
            x += std::abs(length);
            // Limited before the cast, so that a huge element neither overflows the integer nor
            // passes the right edge.
            const int next = int(std::min(x + 0.5, double(rect.right)));
            // Positive elements are dashes, negative ones gaps. A dash too short to reach the next
            // column is drawn as a dot, or it would vanish.
            if (length > kDotLength && next != column)
                dc->LineTo(next, y);
            else if (length < -kDotLength)
                dc->MoveTo(next, y);
            else
                DrawDot(dc, next, y);
            column = next;
        }
        // A pass that gains no column, as with a pattern of dots alone, would repeat for ever, so
        // it is the last.
        advances = column != start;
    }
}

// The sign of layers, and behind it the line that they have unless told otherwise.
void DrawByLayerLineTypeSample(CDC* dc, const CRect& rect, ZOxSceneDoc* document)
{
    CRect line = rect;
    CImageList images;
    IMAGEINFO info;
    // If the picture can't be loaded or is wider than the rectangle, the line takes the full
    // width.
    if (images.Create(IDB_BY_LAYER, 16, 1, RGB(255, 255, 255)) && images.GetImageInfo(0, &info)) {
        const int width = info.rcImage.right - info.rcImage.left;
        const int height = info.rcImage.bottom - info.rcImage.top;
        if (rect.Width() >= width) {
            images.Draw(*dc, 0, {rect.left, rect.top + (rect.Height() - height) / 2}, ILD_TRANSPARENT);
            line.left += width + 2;
        }
    }
    DrawLineTypeSample(dc, ENativeStylePattern, line, 1, document);
}

} // namespace

void DrawLineTypeSample(CDC* dc, uint32_t lineType, const CRect& rect, double scale, ZOxSceneDoc* document)
{
    if (lineType == kByLayerLineType && document) {
        const auto* type = TQu::InterfaceSet(document->GetTQuDb()).Find<QOxDocument>(JAxGuidForQOxDocument);
        if (type && type->GetDocumentType() == QOxDocument::DrawingDocument) {
            DrawByLayerLineTypeSample(dc, rect, document);
            return;
        }
    }

    // An unknown line type, that of the layer included, is drawn as the default one.
    KUxLineType found(ENativeStylePattern);
    if (!ZExLineTypeUtil::GetLineType(lineType, found, document))
        ZExLineTypeUtil::GetLineType(ENativeStylePattern, found, document);
    DrawLinePattern(dc, found.LineTypePattern(), rect, scale);
}
