#include "DebugCommands/MiniToolbarTestCmd.h"

#include "Command/Input/Factories/Resources.h"
#include "Control/MiniToolbar/MtbEditCtrl.h"
#include "Control/MiniToolbar/NonWAxMiniToolbar.h"
#include "DebugCommands/Group/DebugCmdGroup.h"
#include "DebugCommands/Resources.h"
#include "KU/SelectionSetMgr.h"
#include "Scene/Part/EditTargetFilter.h"
#include "Scene/Part/FaceFilter.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/EditContext.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Util.h"
#include "ky/Component/Component.h"

#include <algorithm>

using MTB = ZOxMiniToolbar;

namespace {

constexpr wchar_t kTestLayout[] = L"Debug_NonWAxMTB";
constexpr wchar_t kTestSelectionSet[] = L"QVxDebugNonWAxMTBState";
constexpr wchar_t kRecentValues[] = L"DebugNonWAxMTBCmd";
constexpr wchar_t kDistance[] = L"NonWAx_DistanceRVEC";
constexpr wchar_t kAngle[] = L"NonWAx_AngleRVEC";
constexpr wchar_t kPosition[] = L"NonWAx_PositionRVEC";
constexpr wchar_t kSlider[] = L"Slider1";
constexpr wchar_t kSelectFace[] = L"Common_SelectFace";

constexpr double kLongestDistance = 12.954;
constexpr double kDistanceStep = 0.635;
constexpr uint32_t kPickedFaces = QIxFaceFilter::AnyFace | QIxFaceFilter::SurfaceBodies;

class QVxDebugNonWAxMTBNotifier : public QVxNonWAxMTBNotifier
{
public:
    explicit QVxDebugNonWAxMTBNotifier(QVxDebugNonWAxMTBState& state) : m_state(state) {}

    void NotifyOfEvent(EEventType type, const std::wstring& toolbar, const std::wstring& item, EventArgs* args) override
    {
        QVxNonWAxMTBNotifier::NotifyOfEvent(type, toolbar, item, args);
        if (type == Clicked)
            m_state.OnClicked(item);
        else if (type == TextChanged)
            m_state.OnValueChanged(item);
    }

    void OnRvecState(ZOxState* state) override { m_state.RunChild(state); }

private:
    QVxDebugNonWAxMTBState& m_state;
};

const QVxDebugTool<QVxDebugNonWAxMTBCmd> s_miniToolbarTest(30);

} // namespace

BEGIN_MESSAGE_MAP(QVxDebugNonWAxMTBCmd, ZOxDocStateCmd)
ON_COMMAND(ID_TEST_MINI_TOOLBAR, OnCommand)
ON_UPDATE_COMMAND_UI(ID_TEST_MINI_TOOLBAR, OnUpdateCommand)
END_MESSAGE_MAP()

// --- Life ------------------------------------------------------------------------------------------------------------

QVxDebugNonWAxMTBState::QVxDebugNonWAxMTBState()
{
    m_faceSelector.SetFilter(&m_filter);
    m_faceSelector.SetFlag(QVxSelectorState::SelectOne);
    m_faceSelector.SetStatusText(MSG_INPUT_PICK_FACES);
}

QVxDebugNonWAxMTBState::~QVxDebugNonWAxMTBState() = default;

YUxEventTarget* QVxDebugNonWAxMTBState::OnActivate()
{
    if (m_picks) // it goes on with another child
        return nullptr;
    m_document = KAxDocUtil::GetServerDocument(GetDocument());
    m_filter.Clear();
    m_filter.Add(MakeCounted<QIxFaceFilter>(kPickedFaces));
    m_filter.Add(MakeCounted<QVxDisallowOtherInstancesOfEditTargetFilter>(nullptr, GetEditContext()->GetScenePath()));
    m_picks = GetSelectionSetMgr()->Add(kTestSelectionSet);
    m_faceSelector.SetSelectionSet(m_picks);
    m_nextChild = &m_faceSelector;
    BuildMiniToolbar();
    m_toolbar->ShowMiniToolbar();
    return nullptr;
}

void QVxDebugNonWAxMTBState::OnTerminate(int64_t)
{
    m_nextChild = m_child = nullptr;
    m_toolbar.reset();
    m_request = nullptr;
    m_faceSelector.SetSelectionSet(nullptr);
    GetSelectionSetMgr()->Remove(kTestSelectionSet, m_picks);
    m_picks = nullptr;
}

void QVxDebugNonWAxMTBState::RunChild(ZOxState* state)
{
    if (!m_picks || state == m_child)
        return;
    m_nextChild = state;
    GetResolver()->ReActivate(this, yux::kReplaced);
}

// --- The toolbar -----------------------------------------------------------------------------------------------------

void QVxDebugNonWAxMTBState::BuildMiniToolbar()
{
    m_toolbar = std::make_unique<QVxNonWAxMiniToolbar>(std::make_unique<QVxDebugNonWAxMTBNotifier>(*this));
    m_toolbar->LoadMiniToolbar(kTestLayout);
    const TQuRef<KYxUnitManager> units = KYxUnitManager::Of(m_document->GetTQuDb());
    const TQuRef<KYxComponent> component = KYxComponent::Of(m_document->GetTQuDb());
    const auto addValue = [&](const wchar_t* item, const KYxUnitComplex& unit, QVxRealEditCtrlBase::EValueType type,
                              const wchar_t* text, const wchar_t* recentValues) -> QVxMtbEditCtrl& {
        QVxMtbEditCtrl& edit = *m_toolbar->RegisterRvec(item);
        if (component)
            edit.SetFragment(component->GetFragment());
        edit.SetUnitManager(units);
        edit.SetExpectedUnit(unit);
        edit.SetEType(type);
        edit.SetAllowEmptyValue(false);
        edit.SetMRUNames(kRecentValues, recentValues);
        edit.SetWindowText_Base(text);
        return edit;
    };
    const KYxUnitSystem system = units ? units->System() : KYxUnitSystem();
    QVxMtbEditCtrl& distance =
        addValue(kDistance, *system.InstanceLength(), QVxRealEditCtrlBase::Length, L"1.0 in", L"Distance");
    distance.SetLowerRange(-kLongestDistance, false);
    distance.SetUpperRange(kLongestDistance, true);
    distance.SetMouseWheelScrollStep(kDistanceStep);
    m_request = MakeCounted<QVxDebugDistanceReq>();
    distance.SetToleranceRequest(m_request.get());
    addValue(kAngle, *system.InstanceAngle(), QVxRealEditCtrlBase::Angle, L"30 deg", L"Angle");
    QVxMtbEditCtrl& position =
        addValue(kPosition, KYxUnitSimple::Constant, QVxRealEditCtrlBase::Length, L"0.5", L"Position");
    position.SetLowerRange(0, true);
    position.SetUpperRange(1, true);
    m_toolbar->SetItemInfo(kSlider, MTB::ValueText, L"0.5");
    UpdateOkButton();
    m_toolbar->SetParentView(ZOxUtil::GetActiveView());
}

void QVxDebugNonWAxMTBState::OnClicked(const std::wstring& item)
{
    if (item == kSelectFace)
        RunChild(&m_faceSelector);
    else if (item == MTB::OkButtonId || item == MTB::CancelButtonId)
        // The toolbar goes, so it has to be done with the click.
        JAxAsyncProvider::StartAsyncWorker([this, isConfirmed = item == MTB::OkButtonId] { End(isConfirmed); }, {this});
}

void QVxDebugNonWAxMTBState::OnValueChanged(const std::wstring& item)
{
    if (!m_toolbar)
        return;
    if (QVxMtbEditCtrl* position = item == kSlider ? m_toolbar->MatchingRvec(kPosition) : nullptr) {
        const CString text = m_toolbar->FindItem(kSlider)->GetText(MTB::ValueText);
        position->SetValueAndState(text, !position->IsInputValueValid(text));
    }
    UpdateOkButton();
}

void QVxDebugNonWAxMTBState::UpdateOkButton()
{
    const bool isValid = std::ranges::all_of(std::initializer_list{kDistance, kAngle, kPosition}, [this](auto* item) {
        QVxMtbEditCtrl* edit = m_toolbar->MatchingRvec(item);
        return !edit || edit->IsCurrentValueValid();
    });
    m_toolbar->SetItemInfo(MTB::OkButtonId, MTB::Enabled, isValid);
}

void QVxDebugNonWAxMTBState::End(bool isConfirmed)
{
    if (!m_picks)
        return;
    if (isConfirmed)
        ApplyDistance();
    m_nextChild = nullptr;
    GetResolver()->ReActivate(this, isConfirmed ? yux::kDone : yux::kCancel);
}

void QVxDebugNonWAxMTBState::ApplyDistance()
{
    if (m_request->GetTolerance().type == KYxRealToleranceInfo::Default)
        return;
    m_request->SetDistance(m_toolbar->MatchingRvec(kDistance)->GetValueText());
    m_document->ProcessChangeRequest(*m_request);
}
