// For developers: the text command that has the user asked whenever a model state isn't found.
#include "JAxShared/TextCommand.h"
#include "Util/Resources.h"
#include "ZOSrv/ChangeRequest.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/TranscriptMgr.h"
#include "ZOSrv/Util.h"

namespace {

constexpr wchar_t kRequestName[] = L"Debug Disable Auto-Resolving Model States";

class QVxDisableAutoResolvingModelStatesRequest : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(QVxDisableAutoResolvingModelStatesRequest)

public:
    QVxDisableAutoResolvingModelStatesRequest() : ZOxChangeRequest(TQU_CHANGES_MODEL) {}

    JAxStringResource GetRequestIdentity() const override { return MSG_DISABLE_AUTO_RESOLVING; }
    JAxResult Script(ZOxSceneDoc* document) override
    {
        ZOxTranscriptMgr* transcript = KAxUtil::GetTranscriptMgr();
        std::wstring line;
        JAxResult result = transcript->BeginDocRequest(line, document);
        if (result.IsOk())
            result = transcript->PutDocRequestName(line, kRequestName);
        if (result.IsOk())
            result = transcript->EndDocRequest(line);
        return result.IsOk() ? transcript->WriteLine(line) : result;
    }
    JAxResult _Execute(ZOxSceneDoc* document) override
    {
        document->GetYAZxRep()->Document()->AutoResolveModelStates(false);
        return JAxResult::Ok();
    }
};
IMPLEMENT_DYNCREATE(QVxDisableAutoResolvingModelStatesRequest, ZOxChangeRequest)

const ZOxRequestRegistration s_registration = KAxUtil::GetTranscriptMgr()->RegisterRequest(
    RUNTIME_CLASS(QVxDisableAutoResolvingModelStatesRequest), kRequestName);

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
        if (!document->GetYAZxRep()->Document()->AutoResolvesModelStates())
            return L"Error: Auto-resolving is already disabled.";
        const auto request = MakeCounted<QVxDisableAutoResolvingModelStatesRequest>();
        const JAxResult result = document->ProcessChangeRequest(*request);
        return result.IsOk() ? L"Done!" : L"Error: " + result.GetString();
    }
};
const QVxDisableAutoResolvingModelStates s_command;

} // namespace
