// Puts on the clipboard what the other drawing program leaves there, and opens drawings of that program.
#include "QvSrv/Document/ClipboardUtil.h"
#include "Steps.h"

namespace {
const StepArea area([](Scenario& scenario, Application&, const Folders& folders) {
    scenario.Add("clipboard", [&](Words& words) {
        if (!words.Take("drawing"))
            throw StepError("only a drawing can be put on the clipboard");
        QVxPelmoraData data;
        data.temporaryFile = std::filesystem::absolute(folders.Find(words.Next("file"))).wstring();
        data.basePoint.x = words.Number("x of the base point");
        data.basePoint.y = words.Number("y of the base point");
        if (!QVxClipboardUtil::SetPelmoraData(data))
            throw StepError("the clipboard doesn't take the drawing");
    });
});
} // namespace
