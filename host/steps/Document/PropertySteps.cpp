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

// - `property Site Bridge`: a property of the user's own, or a general one such as `Title`; texts can show both
const StepArea s_propertySteps([](Scenario& scenario, Application& application, const Folders&) {
    scenario.Add("property", [&](Words& words) {
        KUxProperty property{.name = FromUtf8(words.Next("name"))};
        property.value = FromUtf8(words.AtEnd() ? words.Next("value") : words.Rest()); // who wants none writes ""
        property.id = QVxDTUtil::FindGenProp(property.name);
        if (property.id)
            property.name.clear();
        const wchar_t* const set = property.id ? KUxPropertyManager::kGeneralSet : KUxPropertyManager::kCustomSet;
        Process(application, *MakeCounted<QVxPropertyReq>(set, property));
    });
    scenario.AddPrint("model", [&](std::ostream& output) { PrintProperties(output, NeedEditedDocument(application)); });
});

} // namespace
