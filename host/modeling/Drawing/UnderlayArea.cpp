// Picking in drawings of the other program that lie under the model.
#include "Areas.h"
#include "Scene/Special/Underlay/PelmEntityNodeFilter.h"

namespace {
using Filter = QVxPelmEntityNodeFilter;

// With everything in the template arguments, each instance is a plain function without parameters,
// which a PickKind can call whenever it needs a new filter item. Where the third argument is left
// out, the filter takes AllItems.
template <class Selection, uint32_t subtypes, Filter::EFilterType filterType = Filter::AllItems>
SmartPtr<ZOxFilterItem> Make()
{
    return MakeCounted<Filter>(typeid(Selection), subtypes, filterType);
}

const PickKind s_entities(L"drawing-entities", Make<QVxPelmEntityNodeSelection, Filter::AnyEntity>, PickKind::Request);
// Differs from drawing-entities in the filter type alone: UncutInCrop in place of AllItems.
const PickKind s_complete(L"complete-drawing-entities",
                          Make<QVxPelmEntityNodeSelection, Filter::AnyEntity, Filter::UncutInCrop>, PickKind::Request);
const PickKind s_curves(L"drawing-curves", Make<QVxPelmCurveSelection, Filter::AnyEntity>, PickKind::Request);
// The selection is the same as for drawing-curves; the subtypes narrow it to line points.
const PickKind s_linePoints(L"drawing-line-points", Make<QVxPelmCurveSelection, Filter::LinePoints>, PickKind::Request);
const PickKind s_drawingPoints(L"drawing-points", Make<QVxPelmPointSelection, Filter::Points>, PickKind::Request);
const PickKind s_segments(L"drawing-segments", Make<QVxPelmComplexEntitySegmentSelection, Filter::AnyEntity>,
                          PickKind::Request);
const PickKind s_blocks(L"drawing-blocks", Make<QVxPelmBlockRefSelection, Filter::Blocks>, PickKind::Request);
const PickKind s_loops(L"drawing-loops", Make<QVxPelmLoopSelection, Filter::Loops>, PickKind::Request);
} // namespace
