/*
 * Chooses a zoom level from the heights in a text, turns levels into factors and rescales what an
 * edit control holds. Levels are whole steps around 0, which means no zoom; ScaleText works with
 * factors alone.
 */
#include "Command/Text/TextZoom.h"

#include "Control/MTextEditor/MTextEditorDialog.h"
#include "Control/MTextEditor/MTextEditorState.h"
#include "Control/MTextEditor/PelmRichEdit.h"
#include "Control/MTextEditor/ScaleCorrection.h"

#include <algorithm>

static constexpr double kLevelsPerFactor = 2;       // above 1
static constexpr double kSmallLevelsPerFactor = 10; // below

double GetZoomFactor(int level)
{
    // Level 3 gives 1 + 3 / 2 = 2.5, level -5 gives 1 - 5 / 10 = 0.5, and level 0 gives 1.
    return 1 + level / (level > 0 ? kLevelsPerFactor : kSmallLevelsPerFactor);
}

int FindZoomLevel(double smallest, double largest, int level)
{
    constexpr double kInch = 2.54;
    constexpr double kReadable = 0.12 * kInch, kComfortable = 0.48 * kInch;
    // 6, 48 and 12 points, rounded so that letters of 6 points count as small, and those of 48 as large.
    constexpr double tooSmall = 0.21167, tooLarge = 1.6933, stillReadable = 0.4233;
    if (smallest < tooSmall) {
        if (smallest <= 0)
            return kLargestZoomLevel;
        // For heights of 0.1 and 0.5 the factor is 3.048, which makes the largest 1.52 and thus
        // fits. It becomes (3.048 - 1) * 2 = 4.1, cut to level 4. With a largest of 1 the factor
        // drops to 2.1167, and the level to 2.
        double factor = kReadable / smallest;
        if (factor * largest > tooLarge)
            factor = tooSmall / smallest;
        return int(std::min((std::max(1., factor) - 1) * kLevelsPerFactor, double(kLargestZoomLevel)));
    }
    if (largest > tooLarge) {
        // For heights of 1 and 2 the factor is 0.61, giving -3.9, cut to level -3. If that makes
        // the smallest letters unreadable, a milder factor is used.
        double factor = kComfortable / largest;
        if (factor * smallest < stillReadable)
            factor = kInch / largest;
        return int(std::max((std::min(1., factor) - 1) * kSmallLevelsPerFactor, double(kSmallestZoomLevel)));
    }
    return level;
}

bool ScaleText(CPelmRichEdit& control, CMTextEditorState& state, double oldFactor, double newFactor)
{
    struct Run
    {
        CHARRANGE range;
        double height; // that the text really has
    };
    // All heights are read before any is written: the conversion needs the state's memory, which
    // is cleared next, and new sizes could change the runs while they are being walked.
    std::vector<Run> runs;
    control.ForEachRun({0, int32_t(control.GetTextLength())}, CFM_SIZE,
                       [&](CHARRANGE range, const CHARFORMAT2W& format) {
                           runs.push_back({range, state.TwipsToUnits(format.yHeight, true) / oldFactor});
                       });

    // The state remembers the exact height behind each count of twips, which now stands for another one.
    state.GetFontScaleCorrection()->ClearCache();
    if (runs.empty())
        return false;
    const IgnoredEditorChanges ignored(control.GetParentDialog());
    const RichEditBusy busy(control);
    for (const Run& run : runs) {
        CHARFORMAT2W format;
        format.dwMask = CFM_SIZE;
        format.yHeight = state.UnitsToTwips(newFactor * run.height, true);
        control.SetCharFormat(run.range, format);
    }
    control.ReformatSpecialCharObjects(0);
    control.EmptyUndoBuffer();
    return true;
}
