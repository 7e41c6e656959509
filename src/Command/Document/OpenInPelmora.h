// Opens drawings in the other CAD program.
#pragma once

#include <string>

namespace QVxOpenInPelmora {

// Starts the program unless it runs. True: it shows the drawing.
bool StartPelmAndOpenFile(const std::wstring& path);

} // namespace QVxOpenInPelmora
