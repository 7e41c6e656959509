// Gives the document properties, and prints those that it has.
#include "Application.h"
#include "JAx/Message.h"
#include "QvSrv/Document/DTUtil.h"
#include "QvSrv/Document/PropertyReq.h"
#include "Steps.h"
#include "Text.h"
#include "ZOSrv/SceneDoc.h"

#include <ostream>

namespace {

void PrintProperties(std::ostream& output, const ZOxSceneDoc& document)
{
    if (const KUxPropertyManager* manager = KUxPropertyManager::Find(document.GetTQuDb()))
        for (const KUxPropertySet& set : manager->GetPropertySets())
            for (const KUxProperty& property : set.properties)
                output << "property "
                       << Quote(property.id ? JAxUtil::LoadJAxMessage(QVxDTUtil::GetResID(property.id)) : property.name)
                       << " reads " << Quote(property.value) << "\n";
}

// - `property Project Bridge`: a property of the user's own, which texts can show
const StepArea propertySteps([](Scenario& scenario, Application& application, const Folders&) {
    scenario.Add("property", [&](Words& words) {
        KUxProperty property{.name = FromUtf8(words.Next("name"))};
        property.value = FromUtf8(words.Rest());
        Process(application, *MakeCounted<QVxPropertyReq>(KUxPropertyManager::kCustomSet, property));
    });
    scenario.AddPrint("model", [&](std::ostream& output) { PrintProperties(output, NeedEditedDocument(application)); });
});

} // namespace
