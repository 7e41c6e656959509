// Components that are shown in another model state than the active one of their document: each is a copy, in that
// state, which is made anew when the original has changed.
#include "JAxShared/TempFolder.h"
#include "Vy-Qoj/KnownResults.h"
#include "Windows/System/Path.h"
#include "WyKernel/Births.h"
#include "ZOSrv/App.h"
#include "ZOSrv/Changes/ChangeCounts.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/DocumentLinks.h"
#include "ZOSrv/DocumentPart.h"
#include "ZOSrv/Representation.h"
#include "ZOSrv/Resources.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/SourceFollower.h"
#include "ZOSrv/Util.h"
#include "ky/Assembly/ComponentInstance.h"
#include "ky/Component/Component.h"
#include "tqu/Unrecorded.h"

namespace {
constexpr JAxGUID kGuidForResults = JAxGUID::FromName("ResultsOfModelState");

// The next copy of the same state takes over from the one before what is the same in both.
struct ResultsOfState : QOxInterface, TQuInterface
{
    explicit ResultsOfState(ZOxSceneDoc& document) : TQuInterface(document.GetTQuDb(), kGuidForResults) {}

    static VYxKnownResults& Of(const ZOxSceneDoc& document)
    {
        return TQu::InterfaceSet(document.GetTQuDb()).Find<ResultsOfState>(kGuidForResults)->known;
    }

    VYxKnownResults known;
};

const ZOxDocumentPart s_resultsPart([](ZOxSceneDoc& document) { return std::make_unique<ResultsOfState>(document); });

JAxResult Activate(ZOxSceneDoc& copy, const std::wstring& state)
{
    const TQuUnrecorded making; // undo of the step that needs the copy makes it no other one
    ZOxModelState::Activate(copy, ZOxModelState::Find(copy, state));
    return ZOxSourceFollower::FollowAll(ZOxSourceFollower::TakesValues, copy);
}
} // namespace

JAxResult ZOxDocManager::FindInModelState(ZOxSceneDoc& original, const std::wstring& state, ZOxSceneDoc*& shown) const
{
    shown = nullptr;
    if (state.empty() || state == ZOxModelState::GetActiveName(original)) {
        shown = &original;
        return {};
    }
    if (!ZOxModelState::Has(original, state))
        return JAxResult(MSG_ZO_NO_MODEL_STATE, {state});
    ZOxApp& app = *ZOxApp::Get();
    zosrv::DocumentRecord& record = zosrv::DocumentRecord::Of(original);
    const ZOxSceneDoc::ShownState wanted{
        .original = original.GetSerial(), .name = state, .change = record.change.value_or(0)};
    if (const auto refused = record.refusedStates.find(state); refused != record.refusedStates.end()) {
        if (refused->second.change == wanted.change)
            return refused->second.reason;
        record.refusedStates.erase(refused);
    }
    shown = app.FindDocument([&](const ZOxSceneDoc& each) { return each.GetShownState() == wanted; });
    if (shown)
        return {};
    VYxKnownResults results;
    if (const ZOxSceneDoc* before = app.FindDocument([&](const ZOxSceneDoc& each) {
            return each.GetShownState() && each.GetShownState()->original == wanted.original &&
                   each.GetShownState()->name == state;
        }))
        results = std::exchange(ResultsOfState::Of(*before), {});
    const JAxPassingFile file("copy" + ToPath(original.GetPathName()).extension().string());
    ZOxSceneDoc* copy = nullptr;
    std::optional<VYxKnownResults::Use> use(results);
    JAxResult result = original.GetTQuDb().Save(file.GetPath().string());
    if (result.IsOk())
        result = app.LoadCopy(FromPath(file.GetPath()), copy);
    if (result.IsError())
        return result;
    KYxBirths::Of(copy->GetTQuDb())->SetAll(KYxBirths::Of(original.GetTQuDb())->GetAll()); // its file may be older
    copy->SetShownState(wanted);
    result = Activate(*copy, state);
    use.reset();
    ResultsOfState::Of(*copy) = std::move(results);
    if (result.IsOk())
        shown = copy;
    else // the copy stands between two states; nobody finds it any more, and it goes with the next unused ones
        record.refusedStates.insert_or_assign(state, zosrv::DocumentRecord::RefusedState{wanted.change, result});
    return result;
}

JAxResult ZOxDocManager::ShowComponent(KYxComponentInstance& instance, ZOxSceneDoc& original)
{
    if (instance.GetModelState().empty() && !ZOxModelState::GetAll(original).empty() &&
        ZOxDocumentChanges::Of(*TQu::DatabaseOf(&instance))->MeansPrimary(instance))
        instance.SetModelState(ZOxModelState::GetPrimaryName(original)); // it has got states since
    // The state may have another name by now, and another one the old name.
    TQuRef<ZOxModelState> state = ZOxModelState::Find(original, instance.GetModelStateId());
    if (!state)
        state = ZOxModelState::Find(original, instance.GetModelState());
    if (state)
        instance.SetModelState(state->GetName(), state->GetRepID());
    ZOxSceneDoc* shown = nullptr;
    const JAxResult result = FindInModelState(original, instance.GetModelState(), shown);
    const TQuRef<KYxComponent> component = shown ? KYxComponent::Of(shown->GetTQuDb()) : nullptr;
    if (component && component != instance.GetComponent())
        instance.Resolve(component, KeepOpen(original, KAxDocUtil::DocumentOf(&instance)));
    return result;
}
