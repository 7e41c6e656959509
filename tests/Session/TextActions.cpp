/*
 * Makes up edits of sketch texts: it opens the dialog of a text, moves the cursor or selects,
 * types or deletes something, and confirms or gives up. If no sketch has a text yet, it writes a
 * label, which later actions can then edit.
 */
#include "RandomArea.h"
#include "ky/Sketch/PlanarSketch.h"
#include "ky/Sketch/SketchUtil.h"

namespace {
// Edits a text of a sketch in its dialog, whichever that is, or writes a new one along a line.
const RandomArea s_texts(3, [](Dice& dice, const KYxPart& part) -> Steps {
    // Appends the same three keys or inputs to whichever steps opened the dialog.
    const auto finish = [&](Steps steps) {
        steps.insert(steps.end(), {dice.From({"key ctrl End", "key ctrl Home", "key ctrl a"}),
                                   dice.From({"type \"a 1/2 \"", "type x", "key Delete", "key Enter"}),
                                   dice.From({"key ctrl Enter", "key Esc"})});
        return steps;
    };
    TQuRef<KYxPlanarSketch> sketch;
    // Without a break, the last planar sketch that has a text is taken.
    for (const TQuRef<KYxFeature>& feature : part.GetAllFeatures())
        if (const auto inPlane = TQuRefCast<KYxPlanarSketch>(feature);
            inPlane && !KYxSketchUtil::GetText(*inPlane).empty())
            sketch = inPlane;
    if (!sketch)
        return {Line("label", dice.Coordinate(), dice.Coordinate(), "\"a bolt\"")};
    if (dice.OneIn(4))
        return finish({"text Along"});

    Steps steps;
    if (!sketch->HasState(KYxPlanarSketch::Edited))
        steps.push_back("edit sketch \"" + std::string(sketch->GetName().begin(), sketch->GetName().end()) + "\"");
    const TQuRef<KYxString> text = dice.From(KYxSketchUtil::GetText(*sketch));
    const PkGePoint2d corner = text->GetLowerLeft();
    // Slightly off the corner: (1, 2) in the sketch becomes (1.2, 1.8), then a point of the part.
    const PkGePoint3d place = sketch->ToPart({corner.x + 0.2, corner.y - 0.2});
    steps.push_back(Line("doubleclick at", place.x, place.y, place.z));
    return finish(std::move(steps));
});
} // namespace
