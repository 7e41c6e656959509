/*
 * Tells a picture that a sketch pattern repeats from others, by the pattern dimensions at the
 * first corner of its frame.
 */
#include "ky/DecalUtil.h"

#include "ky/Picture.h"
#include "ky/PlanarSketch.h"
#include "ky/SketchPattern.h"

bool KYxDecalUtil::IsSketchPatternOccurrence(const KYxPicture& picture)
{
    const auto dimensions =
        picture.GetSketch()->GetConstraints(KYxPatternDim2::_GetMeta(), *picture.GetFrame()->GetCorners()[0]);
    return std::ranges::any_of(dimensions, [&](const TQuRef<KYxConstraint2>& each) {
        const TQuRef<KYx2dSketchPattern> pattern = TQuRefCast<KYxPatternDim2>(each)->GetPattern();
        // A picture that isn't in the pattern counts like element 0: false.
        return pattern && pattern->FindElement(picture).value_or(0) > 0;
    });
}
