// Commands that the library starts and that no module brings yet: it is noted that they were called, and the user told.
#include "Application.h"
#include "Command/Sketch/Drawing/Resources.h"
#include "JAx/Message.h"
#include "LaterDocuments.h"
#include "Resources.h"
#include "Scene/Annotation/Resources.h"
#include "Steps.h"
#include "Text.h"
#include "Windows/System/Path.h"
#include "ZOSrv/PrivateEventQueueMgr.h"
#include "ZOSrv/Util.h"
#include "ZOUI/Command/CommandSupport.h"
#include "ZOUI/Frame/StatusBar.h"
#include "ZOUI/Util.h"

#include <ostream>

namespace {
std::vector<UINT> s_calls;

class LaterCommand : public ZOxCommandSupport
{
public:
    explicit LaterCommand(UINT id) : ZOxCommandSupport(id), m_id(id) {}

    void OnCommand() override
    {
        s_calls.push_back(m_id);
        if (ZOxStatusBar* statusBar = ZOxUtil::GetStatusBar())
            statusBar->ShowNotice(JAxUtil::LoadJAxMessage(MSG_NOT_HERE));
    }

private:
    UINT m_id;
};

LaterCommand pasteDrawing(ID_PASTE_PELM_IN_DOCUMENT), pasteForeignDrawing(ID_PASTE_FOREIGN_PELM_IN_DRAWING);
LaterCommand editDatum(ID_EDIT_DATUM_IDENTIFIER), editDatumTarget(ID_EDIT_DATUM_TARGET),
    editTolerance(ID_EDIT_TOLERANCE_FRAME);

// The model that a drawing or a presentation is to show. Files go without their folders.
void PrintDescription(std::ostream& output, const KUxXmlElement& element)
{
    output << ToUtf8(element.GetName());
    for (const auto& [name, value] : element.GetAttributes())
        output << " " << ToUtf8(name) << " " << Quote(FromPath(ToPath(value).filename()));
    output << "\n";
    for (const KUxXmlElement& child : element.GetChildren())
        PrintDescription(output, child);
}

// - `print calls`: the commands that were started since the last time and that no module brings yet, such as the one
//   that edits a text
const StepArea s_laterSteps([](Scenario& scenario, Application& application, const Folders&) {
    scenario.AddPrint("model", [&](std::ostream& output) {
        if (const KUxXmlElement* description = LaterDocuments::Find(NeedDocument(application)))
            PrintDescription(output, *description);
    });
    scenario.AddPrint("calls", [](std::ostream& output) {
        for (const UINT id : std::exchange(s_calls, {}))
            output << id << "\n";
        while (const auto event = KAxUtil::GetPrivateEventQueueMgr()->GetPrivateEvent())
            output << ToUtf8(event->name) << " "
                   << (event->text.empty() ? std::to_string(event->value) : ToUtf8(event->text)) << "\n";
    });
});
} // namespace
