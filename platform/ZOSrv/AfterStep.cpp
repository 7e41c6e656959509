#include "ZOSrv/AfterStep.h"

#include "KU/SelectionSet.h"
#include "Windows/Message.h"
#include "ZOSrv/App.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/InPlaceEditor.h"
#include "ZOSrv/Previewer.h"
#include "ZOSrv/Resources.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/TxnStages.h"
#include "ky/Assembly/ComponentInstance.h"

namespace {
std::weak_ptr<const void> s_isScheduled; // somebody has it as long as the work is posted

// A dialog works in a transaction of its own: what comes after its steps waits until that has ended.
class OpenTransaction : private TQuTxnObserver
{
public:
    bool isWaitedFor = false;

private:
    void OnPostCommit(const TQuTxn&) override { Look(); }
    void OnPostAbort(uint32_t) override { Look(); }
    void Look()
    {
        if (isWaitedFor && !TQuTxnMgr::GetCurrentTxn()) {
            isWaitedFor = false;
            ZOxAfterStep::Schedule();
        }
    }
};

// The component that was edited isn't there any more, or its file has gone into another model state than it shows.
void LeaveWhatIsNotShown(ZOxInPlaceEditor& editor)
{
    const VOxScenePath& path = editor.GetScenePath();
    if (!editor.IsConnected() || path.IsEmpty())
        return;
    if (!path.IsValid()) {
        editor.Disconnect();
        return;
    }
    for (const TQuRef<VOxSceneNode>& node : path) {
        const auto instance = TQuRefCast<KYxComponentInstance>(node->GetShownInstance());
        const ZOxSceneDoc* shown = instance ? KAxDocUtil::DocumentOf(instance->GetComponent()) : nullptr;
        if (!shown || !shown->GetShownState())
            continue;
        editor.Disconnect();
        JAxResult(MSG_ZO_SHOWN_STATE, {instance->GetName(), instance->GetModelState()}).PostResult();
        return;
    }
}
} // namespace

void ZOxAfterStep::Schedule()
{
    if (!s_isScheduled.expired())
        return;
    auto posted = std::make_shared<const char>();
    s_isScheduled = posted;
    PostWork([posted = std::move(posted)]() mutable {
        posted.reset();
        Run();
    });
}

void ZOxAfterStep::Run()
{
    static OpenTransaction open;
    if (TQuTxnMgr::GetCurrentTxn()) {
        open.isWaitedFor = true;
        return;
    }
    const ZOxTxnStage stage(ZOxTxnStage::Idle);
    ZOxPreviewer::MakeAgain();

    // The models are now as the user sees them.
    const ZOxApp* app = ZOxApp::Get();
    for (ZOxSceneDoc* document : app ? app->GetAllDocuments() : std::vector<ZOxSceneDoc*>()) {
        LeaveWhatIsNotShown(*document->GetInPlaceEditor());
        document->TellOfOtherUnits();
    }
    ZOxSelectionSet::ForgetLostOnes();
}
