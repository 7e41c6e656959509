// Steps that show the constraints of sketches, and print what is shown of them.
#include "JAxShared/TextCommand.h"
#include "QvVoObjects/Sketch/ConstraintMarkers.h"
#include "QvVoObjects/Sketch/SketchGlyphs.h"
#include "QvVoObjects/Sketch3d/Sketch3dGlyphs.h"
#include "Steps.h"
#include "Text.h"
#include "Windows/Message.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Part/Part.h"
#include "ky/Sketch/PlanarSketch.h"
#include "ky/Sketch3d/Sketch3d.h"

#include <ostream>

namespace {
template <class Marker, class Constraint, class Sketch>
void PrintShown(std::ostream& output, const TQuRef<Sketch>& sketch)
{
    if (!sketch)
        return;
    for (const TQuRef<Constraint>& constraint : sketch->GetConstraints())
        if (TQu::FindAttribute<Marker>(*constraint))
            output << "where curves meet: " << ToUtf8(constraint->Describe()) << "\n";
    for (const auto& geometry : sketch->GetGeometries()) {
        if (TQu::FindAttribute<Marker>(*geometry))
            for (const auto& constraint : sketch->GetConstraints(Constraint::_GetMeta(), *geometry))
                if (constraint->HasState(Constraint::GlyphShown))
                    output << "beside " << Quote(geometry->GetName()) << ": " << ToUtf8(constraint->Describe()) << "\n";
        if (const auto dot = TQu::FindAttribute<QVxShowCoincidentDotAttr>(*geometry); dot && MayHaveDot(*geometry))
            output << "dot at " << Quote(geometry->GetName()) << (dot->IsTooltipShown() ? ", pointed at" : "") << "\n";
    }
}

// - `show constraints`: of the sketch that is edited, or of the newest: a bar of signs beside its geometry, and dots
//   where it coincides
// - `print constraints`: those that sketches show, and their dots
const StepArea s_constraintSteps([](Scenario& scenario, Application& application, const Folders&) {
    scenario.Add("show", [](Words& words) {
        if (!words.Take("constraints"))
            throw StepError("only constraints can be shown");
        const std::wstring error = JAxTextCommand::Run(L"ShowConstraints");
        PumpMessages();
        if (!error.empty())
            throw StepError(ToUtf8(error));
    });
    scenario.AddPrint("constraints", [&application](std::ostream& output) {
        const TQuRef<KYxComponent> model = KYxComponent::Of(NeedEditedDocument(application).GetTQuDb());
        if (!model)
            return;
        for (const TQuRef<KYxFeature>& feature : model->GetAllFeatures()) {
            PrintShown<QVxGeoConstraintStateAttr, KYxConstraint2>(output, TQuRefCast<KYxPlanarSketch>(feature));
            PrintShown<QVxGeoConstraint3StateAttr, KYxConstraint3>(output, TQuRefCast<KYxSketch3d>(feature));
        }
    });
});
} // namespace
