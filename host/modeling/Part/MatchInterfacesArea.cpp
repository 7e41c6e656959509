// The command that puts two components together by interfaces that match: the one that is clicked second moves.
#include "Areas.h"
#include "JAx/Async.h"
#include "KU/SelectionSetMgr.h"
#include "MFC/CmdUI.h"
#include "Part/Resources.h"
#include "QvSrv/Assembly/InterfaceResultRequests.h"
#include "QvSrv/Selection/Assembly/ComponentFilter.h"
#include "QvSrv/Selection/Assembly/OccurrenceSelection.h"
#include "QvVoObjects/Assembly/CompInterfaceNode.h"
#include "Scene/Selector/SelectorState.h"
#include "Scene/Selector/SelectorTarget.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/DocCmd.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/Command/TargetStateResolver.h"

namespace {
// The set of picks is added to the manager in Prepare and removed in OnTerminate under this one
// name, so both have to use it.
constexpr wchar_t kPicks[] = L"MatchedComponents";

class MatchState : public QVxSelectorState
{
public:
    MatchState() : QVxSelectorState(nullptr, nullptr, NoEnter) { SetFilter(&m_ownFilter); }

    void Prepare(ZOxSceneDoc& document)
    {
        // The state is a member of the command and is prepared at each start. Without the
        // clearing, the filter would gain one more component item each time.
        m_ownFilter.Clear();
        m_ownFilter.Add(MakeCounted<WOxComponentFilter>(&document));
        SetSelectionSet(document.GetSelectionSetMgr()->Add(kPicks));
        // Comes after the set is in place, because the prompt depends on whether that is empty.
        Ask();
    }
    YUxTargetStatus OnSelect(const SmartPtr<VOxSelection>& candidate,
                             const SmartPtr<ZOxSelectionSet>& highlight) override
    {
        if (GetTarget()->DoingBrowserSelect()) // which would replace the first component by the second
            SetFlag(AutoCtrl);
        else
            ClearFlag(AutoCtrl);
        // Only occurrences get through. OnTerminate relies on this when it casts both picks to
        // that type and uses them directly.
        return DynamicCast<WOxOccurrenceSelection>(candidate) ? QVxSelectorState::OnSelect(candidate, highlight)
                                                              : YUxTargetStatus();
    }
    YUxTargetStatus OnAccept(const SmartPtr<ZOxSelectionSet>& pick, YUxEvent* event) override
    {
        // The base class takes the pick first; the prompt and the test for the end both read the
        // set afterwards.
        const YUxTargetStatus status = QVxSelectorState::OnAccept(pick, event);
        Ask();
        return IsFinished() ? yux::kDone : status;
    }
    bool IsFinished() const override { return GetSelectionSet() && GetSelectionSet()->GetCount() == 2; }
    void OnTerminate(int64_t reason) override
    {
        QVxSelectorState::OnTerminate(reason);
        const SmartPtr<ZOxSelectionSet> picks = GetSelectionSet();
        // A cancelled command, or one ended after a single pick, changes nothing.
        if (reason == yux::kDone && IsFinished()) {
            const auto read = [](const SmartPtr<ZOxSelection>& each) {
                const auto pick = DynamicCast<WOxOccurrenceSelection>(each);
                // If the sign of an interface was clicked, it is on top of the path and names the
                // interface to use. Otherwise that stays null, and the clicked point is passed on
                // instead.
                const auto glyph = TQuRefCast<QVxCompInterfaceNode>(pick->GetSelectedPath().Top());
                QVxInterfaceMatch::Pick read{pick->GetInstance(), glyph ? glyph->GetInterface() : nullptr, {}};
                if (const PkGePoint3d point = pick->ClosestPoint(); !glyph && point != PkGePoint3d()) // else unknown
                    read.point = point;
                return read;
            };
            // The order of the picks is kept: the first stays where it is and the last is the one
            // that moves.
            const auto request = MakeCounted<QVxMatchInterfacesReq>(read(picks->GetFirst()), read(picks->GetLast()));
            // It may have to tell that nothing matches, and does so when the command has ended.
            JAxAsyncProvider::StartAsyncWorker([assembly = KAxDocUtil::GetServerDocument(GetDocument()),
                                                request] { assembly->ProcessChangeRequest(*request); },
                                               {this});
        }
        // Removed however the command ends. The request has read the picks by now, and the worker
        // needs only the request and the assembly.
        GetSelectionSetMgr()->Remove(kPicks, picks);
    }

private:
    void Ask() { SetStatusText(GetSelectionSet()->IsEmpty() ? MSG_PICK_RESTING : MSG_PICK_MATCHED); }

    ZOxSelectionFilter m_ownFilter;
};

class MatchInterfacesCmd : public ZOxDocStateCmd
{
    DECLARE_MESSAGE_MAP()

public:
    explicit MatchInterfacesCmd(ZOxSceneDoc* document) : ZOxDocStateCmd(document, true) {}

    SmartPtr<ZOxSelectionSet> GetSelectionSet() override { return m_state.GetSelectionSet(); }
    ZOxSelectionFilter* GetSelectionFilter() override { return m_state.GetFilter(); }
    YUxTargetResolver* GetResolver() override { return &m_resolver; }
    int OnInitialize() override
    {
        // Has to precede the base class, since the set and the filter that this command returns
        // come from the state and are only filled here.
        m_state.Prepare(*GetDocument());
        return ZOxDocStateCmd::OnInitialize();
    }
    void OnUpdate(CCmdUI* ui)
    {
        OnUpdateCommand(ui);
        const ZOxSceneDoc* edited = KAxDocUtil::GetServerDocument(GetDocument());
        const auto assembly = TQuRefCast<KYxAssembly>(KYxComponent::Of(edited->GetTQuDb()));
        // The base class decides first, and this can only disable. With fewer than two components
        // in the edited assembly two different ones can't be picked.
        if (!assembly || assembly->GetInstances().size() < 2)
            ui->Enable(false);
    }

private:
    // Declared before the resolver, which keeps its address: so it is built earlier and destroyed
    // later.
    MatchState m_state;
    ZOxTargetStateResolver m_resolver{&m_state};
};

BEGIN_MESSAGE_MAP(MatchInterfacesCmd, ZOxDocStateCmd)
ON_COMMAND(ID_MATCH_INTERFACES, OnCommand)
ON_UPDATE_COMMAND_UI(ID_MATCH_INTERFACES, OnUpdate)
END_MESSAGE_MAP()

const CommandArea matchCommand([](ZOxSceneDoc* document) {
    document->UI()->AddCommand(std::make_unique<MatchInterfacesCmd>(document));
});
} // namespace
