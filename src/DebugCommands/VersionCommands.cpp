// For developers: shows from which releases a document is, and marks it as one of an older release.
#include "DebugCommands/Group/DebugCmdGroup.h"
#include "DebugCommands/Resources.h"
#include "JAxShared/TextCommand.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/Version/SetVersionRequest.h"
#include "ZOUI/Command/DocCmd.h"
#include "ZOUI/Version/VersionsDlg.h"

#include <algorithm>

class QVxDebugVersionCmd : public ZOxDocCmd
{
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxDebugVersionCmd(ZOxSceneDoc* document) : ZOxDocCmd(document, true) {}

    void OnActivate() override
    {
        ZOxDocCmd::OnActivate();
        ZOxVersionsDlg().DoModal();
    }
};

BEGIN_MESSAGE_MAP(QVxDebugVersionCmd, ZOxDocCmd)
ON_COMMAND(ID_DEBUG_VERSIONS, OnCommand)
END_MESSAGE_MAP()

static const QVxDebugTool<QVxDebugVersionCmd> s_versionsTool(34);

namespace {

constexpr const wchar_t* kReleaseLabels[] = {L"Preview", L"Beta1", L"Beta2", L"Candidate", L"1.0"};
constexpr wchar_t kReset[] = L"Reset";

std::wstring ListVersionArguments()
{
    std::wstring list;
    for (const wchar_t* label : kReleaseLabels)
        list += std::wstring(label) + L" | ";
    return list + kReset;
}

class QVDebugVersionTextCommand : public JAxTextCommand
{
public:
    QVDebugVersionTextCommand()
        : JAxTextCommand(L"SetVersion", L"Marks the document with a release [" + ListVersionArguments() + L"]")
    {
    }

    std::wstring Execute(const JAxTextCommandParameters& parameters) override
    {
        using Request = ZOxSetZedadaroVersionRequest;
        if (parameters.Parameters() == 0)
            return L"Enter the version to set (" + ListVersionArguments() + L")";
        ZOxSceneDoc* document = KAxDocUtil::GetActiveServerDocument();
        if (!document)
            return L"There is no active document";

        const Request::EUpdateRelease release = FindRelease(parameters.Parameter(0));
        const auto request = MakeCounted<Request>(Request::CreatedIn, release);
        // What is wrong is told in the reply only.
        if (const JAxResult result = request->ValidateInputs(document); result.IsError())
            return result.GetString();
        if (const JAxResult result = document->ProcessNoTxnRequest(*request); result.IsError())
            return result.GetString();
        request->SetVersion(Request::SavedIn, release);
        const JAxResult result = document->ProcessNoTxnRequest(*request);
        return result.IsError() ? result.GetString() : std::wstring();
    }

private:
    static ZOxSetZedadaroVersionRequest::EUpdateRelease FindRelease(const std::wstring& argument)
    {
        if (argument == kReset)
            return ZOxSetZedadaroVersionRequest::ThisRelease;
        const auto* label = std::ranges::find(kReleaseLabels, argument);
        if (label == std::end(kReleaseLabels))
            return ZOxSetZedadaroVersionRequest::UnknownRelease;
        return label == kReleaseLabels ? ZOxSetZedadaroVersionRequest::FirstRelease
                                       : ZOxSetZedadaroVersionRequest::LaterRelease;
    }
};
const QVDebugVersionTextCommand s_versionTextCommand;

} // namespace
