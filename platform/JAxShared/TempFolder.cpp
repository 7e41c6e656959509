#include "JAxShared/TempFolder.h"

#include "JAxShared/Util.h"

std::filesystem::path JAxGetTempFolder()
{
    std::string folder;
    if (JAxSharedUtil::GetEnvVar("TEMP", folder) && !folder.empty())
        return folder;
    std::error_code error;
    return std::filesystem::temp_directory_path(error);
}
