// Prints what a document has of hatch patterns and line types beside the standard ones.
#include "KU/DocumentStyles.h"
#include "Steps.h"
#include "Text.h"
#include "ZOSrv/SceneDoc.h"

#include <ostream>

namespace {

void PrintStyles(std::ostream& output, const ZOxSceneDoc& document)
{
    // A document without such a styles object prints nothing at all, not even a heading.
    const TQuRef<KUxDocumentStyles> styles = KUxDocumentStyles::Of(document.GetTQuDb());
    if (!styles)
        return;
    for (const auto& [id, pattern] : styles->GetHatchPatterns())
        output << "pattern \"" << ToUtf8(pattern.Name()) << "\" id " << id << " lines " << pattern.PatternLines().size()
               << "\n";
    // A missing list and an empty one differ in the output: the first prints no line, the second
    // prints "offered patterns" with no ids behind it.
    if (const std::vector<uint32_t>* offered = styles->GetOfferedHatches()) {
        output << "offered patterns";
        for (const uint32_t id : *offered)
            output << " " << id;
        output << "\n";
    }
    for (const auto& [id, type] : styles->GetLineTypes()) {
        output << "linetype \"" << ToUtf8(type.Name()) << "\" id " << id << " dashes";
        for (const double dash : type.LineTypePattern())
            output << " " << ToUtf8(FormatNumber(dash));
        output << "\n";
    }
}

// Registers when the program starts. This lambda captures nothing, as it has to become the plain
// function pointer StepArea::Add.
const StepArea area([](Scenario& scenario, Application& application, const Folders&) {
    // Refers to the application, which must therefore outlive the scenario. The document is looked
    // up at each print, so the one that is active then is printed, and without one the step fails.
    scenario.AddPrint("model", [&](std::ostream& output) { PrintStyles(output, NeedDocument(application)); });
});

} // namespace
