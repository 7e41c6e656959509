// Why a document is to be saved.
#pragma once

#include <cstdint>
#include <string>
#include <utility>
#include <vector>

namespace zosrv {
// The database is that of the open document with the serial number. True: the name of the newest step that its own file
// lacks. False: the title of a component whose file lacks something.
void GetDbSaveReasons(uint32_t databaseId, std::vector<std::pair<std::wstring, bool>>& reasons);
} // namespace zosrv
