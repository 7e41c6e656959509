/*
 * Admits pictures picked in plane sketches, limited to those on the active sketch when
 * OnActiveSketch is among the subtypes.
 */
#include "Scene/Sketch/ImageFilter.h"

namespace {
constexpr QVxNamedFilterItem::Texts kTexts{L"Sketch Bitmap", {L"Sketch Bitmap"}};
} // namespace

WUxImageFilter::WUxImageFilter(uint32_t subtypes) : QVxFilterItemFor(kTexts, subtypes) {}

bool WUxImageFilter::Admits(const WUxImageSelection& image)
{
    if (CanSelectAll())
        return true;
    // A picture without a valid scene path gets through only by the shortcut above.
    return image.GetPath().IsValid() && (!IsSelectable(OnActiveSketch) || image.IsOnActiveSketch());
}
