// What dumps tell of the commands that a document runs.
#pragma once

#include "tqu/TempDumpObj.h"

#include <memory>

class ZOxDocStateCmd;
class ZOxSceneDocUI;

namespace zoui {
// A line "command = the step that it is in" for each command that runs, the default one first.
std::vector<std::wstring> Dump_Debug(const ZOxSceneDocUI& ui);
std::unique_ptr<TQuTempDumpObj> Dump(ZOxDocStateCmd& command);
} // namespace zoui
