/*
 * Finds out whether a picture is a copy in a sketch pattern, through the pattern dimensions at the
 * first corner of its frame.
 */
#include "ky/Part/DecalUtil.h"

#include "ky/Sketch/PlanarSketch.h"
#include "ky/Sketch/SketchPattern.h"
#include "ky/Text/Picture.h"

bool KYxDecalUtil::IsSketchPatternOccurrence(const KYxPicture& picture)
{
    const auto dimensions =
        picture.GetSketch()->GetConstraints(KYxPatternDim2::_GetMeta(), *picture.GetFrame()->GetCorners()[0]);
    return std::ranges::any_of(dimensions, [&](const TQuRef<KYxConstraint2>& each) {
        const TQuRef<KYx2dSketchPattern> pattern = TQuRefCast<KYxPatternDim2>(each)->GetPattern();
        // Element 0 doesn't count, nor does a picture that the pattern lacks.
        return pattern && pattern->FindElement(picture).value_or(0) > 0;
    });
}
