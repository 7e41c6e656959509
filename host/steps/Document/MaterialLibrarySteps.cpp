// Prints what material libraries hold.
#include "KU/TavrineLib.h"
#include "KU/TavrineUtil.h"
#include "MvMaterialUI/MaterialUIManager.h"
#include "Steps.h"
#include "Text.h"

#include <ostream>

namespace {

void PrintLibrary(std::ostream& output, KUxTavrineLib& library)
{
    output << Quote(library.GetLibName()) << (library.IsReadOnly() ? " (read-only)" : "") << "\n";
    for (const KUxTavrineDefinitionPtr& definition : library.GetDefinitions(KUxStylesManager::c_RenderingCollection)) {
        const KUxTavrineAssetPtr asset = definition->MakeInstance();
        const JOxColor color = KUxTavrineUtil::GetAppearanceColor(asset);
        output << "  appearance " << Quote(asset->GetUIName()) << " " << ToUtf8(asset->GetSchemaName());
        for (const float channel : {color.red, color.green, color.blue})
            output << " " << int(channel * 255 + 0.5f);
        for (const KUxTavrineAssetPtr& texture : KUxTavrineTextureUtil::GetTextures(asset))
            output << " " << ToUtf8(KUxTavrineTextureUtil::GetFile(texture));
        output << "\n";
    }
    for (const KUxTavrineDefinitionPtr& definition : library.GetDefinitions(KUxStylesManager::c_MaterialCollection)) {
        const KUxTavrineAssetPtr asset = definition->MakeInstance();
        const KUxTavrineAssetPtr appearance = Morvanta::MaterialUI::MaterialUIManager::ExtractAppearanceAsset(asset);
        output << "  material " << Quote(asset->GetUIName()) << " "
               << ToUtf8(FormatNumber(KUxTavrineUtil::GetDensity(asset))) << " g/cm³";
        if (appearance)
            output << " looks like " << Quote(appearance->GetUIName());
        output << "\n";
    }
}

// - `print libraries`: the material libraries that are open, with their appearances and materials
const StepArea s_materialLibrarySteps([](Scenario& scenario, Application&, const Folders&) {
    scenario.AddPrint("libraries", [](std::ostream& output) {
        for (KUxTavrineLib* library : KUxTavrineLibManager::GetTavrineLibManager().GetAllTavrineLibs())
            PrintLibrary(output, *library);
    });
});

} // namespace
