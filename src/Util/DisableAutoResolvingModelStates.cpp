// For developers: the text command that has the user asked whenever a model state isn't found.
#include "JAxShared/TextCommand.h"
#include "Util/Resources.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/RequestArguments.h"
#include "ZOSrv/SceneDoc.h"

namespace {

// Makes the change as a request that the document processes, so the command below never touches
// the model itself and gets back a result that it can report.
class QVxDisableAutoResolvingModelStatesRequest : public ZOxChangeRequest
{
    // Creation at run time needs the constructor without arguments, so whatever the request should
    // know has to be set after it.
    DECLARE_DYNCREATE(QVxDisableAutoResolvingModelStatesRequest)

public:
    QVxDisableAutoResolvingModelStatesRequest() : ZOxChangeRequest(MSG_DISABLE_AUTO_RESOLVING, TQU_CHANGES_MODEL) {}

    JAxResult _Execute(ZOxSceneDoc* document) override
    {
        // The switch belongs to the document behind the model state, not to the one model state
        // that is active.
        document->GetYAZxRep()->Document()->AutoResolveModelStates(false);
        return JAxResult::Ok();
    }
};
IMPLEMENT_CHANGE_REQUEST(QVxDisableAutoResolvingModelStatesRequest, ZOxChangeRequest,
                         L"Debug Disable Auto-Resolving Model States")

class QVxDisableAutoResolvingModelStates : public JAxTextCommand
{
public:
    QVxDisableAutoResolvingModelStates()
        : JAxTextCommand(L"DisableAutoResolvingModelStates",
                         L"Disables auto-resolving model states, instead prompting the user.")
    {
    }

    std::wstring Execute(const JAxTextCommandParameters& /*parameters*/) override
    {
        ZOxSceneDoc* document = KAxDocUtil::GetActiveServerDocument();
        if (!document)
            return L"Error: No active document.";
        // Tested before the request is made, so that repeating the command doesn't send a change
        // through the document that would change nothing.
        if (!document->GetYAZxRep()->Document()->AutoResolvesModelStates())
            return L"Error: Auto-resolving is already disabled.";
        const auto request = MakeCounted<QVxDisableAutoResolvingModelStatesRequest>();
        const JAxResult result = document->ProcessChangeRequest(*request);
        return result.IsOk() ? L"Done!" : L"Error: " + result.GetString();
    }
};
// Nothing else refers to this object. It is constructed when the module is loaded, and that hands
// name and description to the base class.
const QVxDisableAutoResolvingModelStates s_command;

} // namespace
