#include "Vexlist/BOMStructure.h"

#include "JAx/String.h"
#include "ky/ModelingSettings.h"
#include "tqu/FileTypes.h"

int32_t VL::GetBOMStructureByFilename(const std::wstring& file)
{
    return TQu::ReadMemberInFile<KYxBOMOptions>(JAx::MakeNarrowString(file), KYxModelingSettings::_GetMeta(),
                                                "bomOptions")
        .value_or(KYxBOMOptions())
        .structure;
}
