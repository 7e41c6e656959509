/*
 * Reads a single member, "structure", of the BOM settings from the file named, through the type's
 * metadata.
 */
#include "Vexlist/BOMStructure.h"

#include "JAx/String.h"
#include "ky/Assembly/BOMSettings.h"
#include "tqu/FileTypes.h"

int32_t VL::GetBOMStructureByFilename(const std::wstring& file)
{
    return TQu::ReadMemberInFile<int32_t>(JAx::MakeNarrowString(file), KYxBOMSettings::_GetMeta(), "structure")
        .value_or(0);
}
