/*
 * Prepares preview bodies for display and copies a view's picture into a bottom-up pixel buffer
 * with its bitmap header.
 */
#include "Control/Common/GRUtils.h"

#include "VO/SceneView.h"
#include "VOData/PrimAttr.h"

void QVxGRUtils::AddAttributesForPreviewBodyNode(const TQuRef<QIxBodyNode>& node)
{
    // A null node is ignored.
    if (!node)
        return;
    constexpr VOxAttributePriority kOverAll = 256; // whatever the nodes above it say
    const auto selectability = MakeCounted<VOxSceneSelectabilityAttr>(false);
    selectability->SetPriority(kOverAll);
    node->PushAttribute(selectability);

    constexpr int kOverModel = 10;
    node->GetBodyDisplayList().PushAttribute(MakeCounted<VOxDepthPriorityPrimAttr>(kOverModel));
}

bool QVxGRUtils::CaptureViewFrame(VOxSceneView* view, std::vector<uint32_t>& pixels, BITMAPINFOHEADER& header,
                                  int width, int height)
{
    if (!view)
        return false;
    constexpr int kBlock = 16; // that encoders work in
    // Rounds down: 1080 becomes 1072, 1920 stays, and a side below 16 becomes 0.
    const auto cut = [](int size) { return size - size % kBlock; };
    const VOxGraphicsContext& context = *view->GetGraphicsContext();
    Image frame = view->GetPicture(CSize(cut(width == kSizeOfView ? context.GetWidth() : width),
                                         cut(height == kSizeOfView ? context.GetHeight() : height)));
    // Up to here neither output has been touched, so the caller's buffer and header keep their
    // contents on failure.
    if (frame.IsEmpty())
        return false;

    pixels.clear();
    pixels.reserve(frame.pixels.size());
    // A positive biHeight means that the bottom row comes first. The test precedes the decrement,
    // so with 480 rows y runs from 479 down to 0.
    for (int y = frame.height; y-- > 0;)
        pixels.insert(pixels.end(), &frame.At(0, y), &frame.At(0, y) + frame.width);
    header = {};
    header.biWidth = frame.width;
    header.biHeight = frame.height;
    header.biSizeImage = static_cast<uint32_t>(pixels.size() * sizeof(uint32_t));
    header.biXPelsPerMeter = header.biYPelsPerMeter = 2925;
    return true;
}
