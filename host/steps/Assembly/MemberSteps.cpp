// Steps that choose members of families.
#include "Application.h"
#include "JAxShared/TextCommand.h"
#include "Steps.h"
#include "Text.h"
#include "Windows/Message.h"
#include "Windows/System/Path.h"
#include "ZOUI/Util.h"
#include "modeling/Placement/Resources.h"

namespace {
// The command of the menu, whose dialog may be a modal one.
void OpenMember(Words&)
{
    if (!ZOxUtil::InvokeCommand(ID_OPEN_MEMBER, nullptr, false))
        throw StepError("nobody opens members");
    PumpMessages();
}

// - `place member bracket.qpk`: begins to place members of that family in the assembly
// - `open member`: lets the user choose a member of the document's family, which then comes in front
const StepArea s_memberSteps([](Scenario& scenario, Application&, const Folders& folders) {
    scenario.Add("place member", [&](Words& words) {
        const std::wstring file = FromPath(folders.Find(words.Next("file")));
        if (const std::wstring reply = JAxTextCommand::Run(L"PlaceMember " + QuoteWord(file)); !reply.empty())
            throw StepError(ToUtf8(reply));
        PumpMessages();
    });
    scenario.Add("open member", OpenMember);
});
} // namespace
