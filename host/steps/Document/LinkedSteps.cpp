// Steps that bring files of other programs into a document, and what is printed of them.
#include "Application.h"
#include "QvSrv/Linked/OleEntryRequests.h"
#include "Steps.h"
#include "Text.h"
#include "Windows/System/Path.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Component/Component.h"
#include "ky/Text/PlacedPicture.h"

#include <ostream>

namespace {
constexpr double kHundredthsPerCentimeter = 1000; // of a millimetre

void InsertFile(Application& application, const Folders& folders, Words& words, ZOxOleContent::EType type)
{
    const std::wstring file = FromPath(folders.Find(words.Next("file")));
    const double width = words.Length("width"), height = words.Length("height");
    words.ExpectEnd();
    const CSize extent{int(std::lround(width * kHundredthsPerCentimeter)),
                       int(std::lround(height * kHundredthsPerCentimeter))};
    Process(application, *MakeCounted<QVxInsertOleObjectRequest>(file, type, extent));
}

void PrintPictures(std::ostream& output, const ZOxSceneDoc& document)
{
    const TQuRef<KYxComponent> component = KYxComponent::Of(document.GetTQuDb());
    for (POSITION position = document.GetStartPosition(); position;) {
        const ZOxOleClientItem* item = document.GetNextClientItem(position);
        const CSize extent = item->GetExtent();
        output << (item->IsLink() ? "link " : "embedded ") << Quote(item->GetDisplayName(false)) << " size "
               << ToUtf8(FormatNumber(extent.cx / kHundredthsPerCentimeter)) << " "
               << ToUtf8(FormatNumber(extent.cy / kHundredthsPerCentimeter)) << "\n";
        if (!component)
            continue;
        for (const TQuRef<KYxPlacedPicture>& picture : component->GetFollowers<KYxPlacedPicture>())
            if (picture->GetItemNumber() == item->GetItemNumber())
                output << "  " << ToUtf8(picture->Describe()) << (picture->IsInFront() ? " in front" : "")
                       << (picture->IsVisible() ? "" : " hidden") << "\n";
    }
}

// - `link logo.png 2 1`: a file of another program, which the document follows, and the size in which it is shown
// - `embed logo.png 2 1`: the same with a copy of the file
// - `print pictures`: what other programs have made, and where the document shows it
const StepArea s_linkedSteps([](Scenario& scenario, Application& application, const Folders& folders) {
    scenario.Add("link", [&](Words& words) { InsertFile(application, folders, words, ZOxOleContent::Link); });
    scenario.Add("embed", [&](Words& words) { InsertFile(application, folders, words, ZOxOleContent::Embedded); });
    scenario.AddPrint("pictures",
                      [&](std::ostream& output) { PrintPictures(output, NeedEditedDocument(application)); });
});
} // namespace
