// Prints where the texts of sketches stand.
#include "Application.h"
#include "Steps.h"
#include "Text.h"
#include "ZOSrv/SceneDoc.h"
#include "Ze/Annotation/StringUtil.h"
#include "ky/Description.h"
#include "ky/Part/Part.h"
#include "ky/Sketch/PlanarSketch.h"
#include "ky/Sketch/SketchUtil.h"

#include <ostream>

namespace {
// - `print labels`: the texts of sketches: each stretch in one font, the height of its letters, and from where to where
//   it reaches
const StepArea s_labelSteps([](Scenario& scenario, Application& application, const Folders&) {
    scenario.AddPrint("labels", [&application](std::ostream& output) {
        const TQuRef<KYxComponent> model = KYxComponent::Of(NeedEditedDocument(application).GetTQuDb());
        for (const TQuRef<KYxFeature>& feature : model ? model->GetAllFeatures() : std::vector<TQuRef<KYxFeature>>())
            if (const auto sketch = TQuRefCast<KYxPlanarSketch>(feature))
                for (const TQuRef<KYxString>& text : KYxSketchUtil::GetText(*sketch)) {
                    output << ToUtf8(text->GetName()) << "\n";
                    for (const QVxStringUtil::PlacedPiece& placed : QVxStringUtil::Place(*text))
                        output << "  "
                               << ToUtf8(KYxDescription(L"piece", placed.piece.text)
                                             .Add(L"high", placed.piece.style.height)
                                             .Add(L"from", placed.lowerLeft)
                                             .Add(L"to", placed.lowerLeft + placed.right)
                                             .GetText())
                               << "\n";
                }
    });
});
} // namespace
