#include "DebugCommands/Counts/CountNodesRequest.h"

#include "DebugCommands/Counts/Resources.h"
#include "JAx/Message.h"
#include "JAxShared/TextCommand.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/RequestArguments.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Component/Component.h"

IMPLEMENT_CHANGE_REQUEST(CountNodesRequest, ZOxNoTxnRequest, L"Test Count Nodes")

namespace {

class QVxCountNodesTextCmd : public JAxTextCommand
{
public:
    QVxCountNodesTextCmd()
        : JAxTextCommand(L"CountNodes",
                         L"Count the nodes in the part, and verify a match when replaying via a transcript")
    {
    }

    std::wstring Execute(const JAxTextCommandParameters&) override
    {
        if (ZOxSceneDoc* document = KAxDocUtil::GetActiveDocument())
            document->ProcessChangeRequest(*MakeCounted<CountNodesRequest>());
        return {};
    }
};
const QVxCountNodesTextCmd s_countNodesCommand;

} // namespace

CountNodesRequest::CountNodesRequest() : ZOxNoTxnRequest(MSG_COUNT_NODES, TQU_CHANGES_DISPLAY) {}

void CountNodesRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    if (arguments.IsWriting()) {
        arguments(L"Count", m_count);
        arguments(L"Previous Count", m_expected);
    } else
        arguments(L"Count", m_expected);
}

JAxResult CountNodesRequest::_Execute(ZOxSceneDoc* document)
{
    const auto show = [](const std::wstring& text) { JAx::SafeMessageBox(text, L"Count Nodes"); };
    const TQuRef<KYxDesignUnit> model = KYxDesignUnit::Of(document->GetTQuDb());
    const TQuRef<KYxFragment> fragment = model ? model->GetFragment() : TQuRef<KYxFragment>();
    m_count = fragment ? uint32_t(fragment->GetNodes().size()) : 0;
    if (TQuRefCast<KYxComponent>(model)) {
        show(L"The total number of nodes in the component fragment is: " + std::to_wstring(m_count));
        if (m_expected && *m_expected != m_count)
            return JAxResult(MSG_OTHER_NODE_COUNT, {std::to_wstring(m_count), std::to_wstring(*m_expected)});
        return {};
    }
    const uint32_t countInDrawing = std::exchange(m_count, 0); // drawings have no sheets
    show(L"The total number of nodes in the main drawing fragment is: " + std::to_wstring(countInDrawing) +
         L"\nThe total number of nodes in the active sheet fragment is:   " + std::to_wstring(m_count));
    return {};
}
