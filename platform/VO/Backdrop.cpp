/*
 * Decides what lies behind a scene and paints it. Of gathers the choice from the colour scheme
 * and, when the document's active lighting style asks for it, the environment picture; DrawOn then
 * paints that choice for one camera and picture size. The environment comes before the image, and
 * the image before the colours. Since the choice is a plain value that can be compared, a caller
 * can tell whether the backdrop has changed.
 */
#include "VO/Backdrop.h"

#include "Jo/ImageDrawTarget.h"
#include "KU/LightingStyle.h"
#include "KU/LocalStylesManager.h"
#include "VOData/IBLRenderContext.h"
#include "VOData/TextureStyle.h"
#include "ZOSrv/IBLMgr.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/Util.h"

VOxBackdrop VOxBackdrop::Of(const ZOxSceneDoc* document)
{
    const ZOxColorSchemePreferences& preferences = *KAxUtil::GetPreferences()->GetColorSchemePreferences();
    const ZOxColorScheme& scheme = *preferences.GetCurrentScheme();
    // The same colour at both ends gives an even background, which stays in place behind an image
    // as well.
    VOxBackdrop backdrop{.top = scheme.GetBackgroundColor(), .bottom = scheme.GetBackgroundColor()};
    if (preferences.ShowsBackgroundImage())
        backdrop.image = scheme.GetImages().background;
    else if (preferences.UseGradient())
        backdrop = {.top = scheme.GetBackgroundTopColor(), .bottom = scheme.GetBackgroundBottomColor()};

    // Without a document there is no style, so the return below also keeps the later uses of the
    // document from a null pointer.
    const TQuRef<ZOxLightingStyle> style = document ? ZOxLightingStyle::GetActive(document->GetTQuDb()) : nullptr;
    if (!style || !style->IsImageBased() || !style->GetData().showsImage)
        return backdrop;
    const ZOxLightingData& data = style->GetData();
    const ZOxIBLSource* const source = ZOxIBLMgr::Get()->GetIBLSource(data.imageSource);
    const KUxLocalStylesManager* const styles = KUxStyles::Of(document->GetTQuDb());
    if (source && styles && source->UsesSkyBox())
        backdrop.environment = {source->GetPicture(),      data.imageRotation,
                                data.imageScale,           source->GetExposureBase() + data.imageAdjustment,
                                source->UsesToneMapping(), styles->GetFrontView(),
                                styles->GetUpView()};
    return backdrop;
}

namespace {
// Fills the view; what has another shape is cut off at two sides.
Image Fill(const Image& image, int width, int height)
{
    // The larger ratio makes the image cover both sides. An image of 400 x 200 in a view of 300 x
    // 300 gets the scale 1.5 and becomes 600 x 300; half of the surplus, 150 columns, is cut off
    // at the left and the rest at the right.
    const double scale = std::max(double(width) / image.width, double(height) / image.height);
    // The lower bound keeps rounding from making the scaled image smaller than the view, which
    // would put the reads below out of range.
    const int wide = std::max(width, int(std::ceil(image.width * scale))),
              high = std::max(height, int(std::ceil(image.height * scale)));
    const Image scaled = ScaleImage(image, wide, high);
    Image filled(width, height);
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x)
            filled.At(x, y) = scaled.At(x + (wide - width) / 2, y + (high - height) / 2) | 0xFF000000;
    return filled;
}
} // namespace

void VOxBackdrop::DrawOn(JOxImageDrawTarget& picture, const JOxCamera& camera) const
{
    const int width = int(picture.GetWidth()), height = int(picture.GetHeight());
    // The colours come first, so they remain when there is no environment and the image is missing
    // or can't be read.
    picture.SetBackground(top, bottom);
    if (environment.picture) {
        VOxIBLRenderContext context(*environment.picture);
        context.SetRotation(environment.rotation);
        context.SetExposure(environment.exposure);
        context.UseToneMapping(environment.usesToneMapping);
        context.SetFront(environment.front, environment.up);
        // A quarter of what is around fits into the width, from wherever the camera sees the model.
        const JOxViewTransform view = camera.GetTransform(width, height);
        // The edge of the view lies width / 2 steps from the middle, an offset of 1 / scale
        // against a view direction of length 1. At scale 1 that is 45 degrees to each side; at
        // scale 2 the offset is 0.5 and the picture looks larger.
        const double step = 2 / (width * double(environment.scale));
        // The function may run after this method has returned, so it holds copies, and the owner
        // keeps the picture alive for the context.
        picture.SetBackground([=, owner = environment.picture](int x, int y, std::span<uint32_t> colors) {
            for (size_t i = 0; i < colors.size(); ++i)
                colors[i] =
                    context.GetPixelBehind(view.direction + view.right * ((x + double(i) + 0.5 - width / 2.0) * step) -
                                           view.up * ((y + 0.5 - height / 2.0) * step));
        });
    } else if (const VOxTexture file(0, image); !image.empty() && !file.GetImage().IsEmpty()) {
        picture.SetBackground(
            [filled = Fill(file.GetImage(), width, height)](int x, int y, std::span<uint32_t> colors) {
                // The image has exactly the width of the view, so row y starts at y * width: at
                // width 300, the pixel (10, 2) is number 610.
                std::copy_n(filled.pixels.begin() + ptrdiff_t(y) * filled.width + x, colors.size(), colors.begin());
            });
    }
}
