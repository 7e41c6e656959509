#include "Command/Select/SelectCmdEditSelectorState.h"

#include "Command/Select/SketchShowCoincidentDotToolTip.h"
#include "Scene/Selector/Resources.h"
#include "VO/Manipulator.h"
#include "Windows/System/Path.h"
#include "ZOSrv/DocManager.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/Util.h"
#include "ZOUI/Frame/StatusBar.h"
#include "ZOUI/Util.h"
#include "ky/Diagnosis/Diagnoses.h"
#include "tqu/Hospital.h"

QVxSelectCmdEditSelectorState::QVxSelectCmdEditSelectorState() = default;

QVxSelectCmdEditSelectorState::QVxSelectCmdEditSelectorState(SmartPtr<ZOxSelectionSet> selectionSet,
                                                             ZOxSelectionFilter* filter, uint32_t flags,
                                                             std::shared_ptr<ZOxSelectAdjustor> adjustor,
                                                             QVxSelectSorter* sorter)
    : QVxSelectorState(std::move(selectionSet), filter, flags, std::move(adjustor), sorter)
{
}

QVxSelectCmdEditSelectorState::~QVxSelectCmdEditSelectorState() = default;

void QVxSelectCmdEditSelectorState::SetSketchCoiDotToolTip(std::unique_ptr<QVxSketchShowCoincidentDotToolTip> toolTip)
{
    if (m_dotToolTip)
        m_dotToolTip->OnNoSelect();
    m_dotToolTip = std::move(toolTip);
}

YUxEventTarget* QVxSelectCmdEditSelectorState::OnActivate()
{
    m_loss.reset();
    ShowPrompt(IDC_SELECT_CURSOR, 0);
    return QVxSelectorState::OnActivate();
}

void QVxSelectCmdEditSelectorState::OnTerminate(int64_t reason)
{
    if (m_dotToolTip)
        m_dotToolTip->OnNoSelect();
    QVxSelectorState::OnTerminate(reason);
}

static bool HasPatientWithoutFile(const ZOxSceneDoc& document)
{
    return std::ranges::any_of(document.GetHospital()->GetPatients(), [](const JAxPatient& each) {
        return bool(DynamicCast<KYxLostFileDiagnosis>(each.diagnosis));
    });
}

// The view alone wouldn't tell that something isn't there. Empty when all is.
static std::wstring GetLossPrompt(const ZOxSceneDoc& document)
{
    const auto nameOf = [](const std::wstring& file) { return FromPath(ToPath(file).filename()); };
    const auto tell = [&](const std::vector<std::wstring>& lost, uint32_t one, uint32_t several) {
        return lost.size() == 1 ? JAxUtil::LoadJAxMessageN(one, nameOf(lost.front()))
                                : JAxUtil::LoadJAxMessageN(several, lost.size());
    };
    if (const std::vector<std::wstring> own = ZOxDocManager::GetLostFiles(document); !own.empty())
        return tell(own, MSG_FILE_IS_LOST, MSG_FILES_ARE_LOST);

    // Recover lists objects that have lost their files. Parameters and appearances are looked for in their document.
    std::vector<std::wstring> listed;
    std::wstring unlisted;
    for (const ZOxSceneDoc* each : KAxUtil::GetDocManager()->GetNeeded(document)) {
        const std::vector<std::wstring> lost = ZOxDocManager::GetLostFiles(*each);
        if (!lost.empty() && HasPatientWithoutFile(*each))
            std::ranges::copy_if(lost, std::back_inserter(listed),
                                 [&](const std::wstring& file) { return !std::ranges::count(listed, file); });
        else if (!lost.empty() && unlisted.empty())
            unlisted = JAxUtil::LoadJAxMessageN(MSG_FILE_IS_LOST_IN, nameOf(lost.front()), each->GetTitle());
    }
    return listed.empty() ? unlisted : tell(listed, MSG_FILE_IS_LOST_BELOW, MSG_FILES_ARE_LOST_BELOW);
}

void QVxSelectCmdEditSelectorState::ShowPrompt(UINT cursorId, UINT messageId)
{
    SetCursorShape(cursorId);
    SetStatusText(messageId ? messageId : MSG_SELECT_OBJECTS); // what the user can do here at any time
    if (!m_loss)
        m_loss = GetLossPrompt(*GetDocument());
    const std::wstring loss = messageId ? std::wstring() : *m_loss;
    SetUseStatusStr(!loss.empty());
    if (loss.empty())
        return;
    SetStatusStr(loss);
    if (ZOxStatusBar* statusBar = ZOxUtil::GetStatusBar())
        statusBar->SetPaneText(0, loss);
}

void QVxSelectCmdEditSelectorState::FollowLosses()
{
    const ZOxSceneDoc* const document = GetDocument();
    m_loss = document ? GetLossPrompt(*document) : std::wstring();
    if (document && *m_loss != (UseStatusStr() ? GetStatusStr() : std::wstring()))
        ShowPrompt(IDC_SELECT_CURSOR, 0);
    m_loss.reset(); // assemblies follow after the step
}

YUxTargetStatus QVxSelectCmdEditSelectorState::OnSelect(const SmartPtr<VOxSelection>& candidate,
                                                        const SmartPtr<ZOxSelectionSet>& highlight)
{
    QVxSelectorState::OnSelect(candidate, highlight);
    if (IsFlagOn(CheckingSelectOther))
        return {}; // nothing else is pointed at
    if (VOxManipulator* manipulator = candidate ? candidate->GetManipulator() : nullptr)
        ShowPrompt(manipulator->GetPromptCursor(), manipulator->GetPromptText().id);
    else
        ShowPrompt(IDC_SELECT_CURSOR, 0);
    if (m_dotToolTip)
        m_dotToolTip->OnSelect(candidate);
    return {};
}

YUxTargetStatus QVxSelectCmdEditSelectorState::OnAccept(const SmartPtr<ZOxSelectionSet>& pick, YUxEvent* event)
{
    if (m_dotToolTip && event && event->wParam == MK_LBUTTON)
        m_dotToolTip->OnAccept(pick);
    return QVxSelectorState::OnAccept(pick, event);
}

void QVxSelectCmdEditSelectorState::OnChangeSelect(const SmartPtr<ZOxSelectionSet>& highlight, YUxEvent*)
{
    if (highlight->IsEmpty())
        ShowPrompt(IDC_SELECT_CURSOR, 0);
    if (m_dotToolTip)
        m_dotToolTip->OnChangeSelect(highlight);
}

bool QVxSelectCmdEditSelectorState::OnNoSelect(YUxEvent* event)
{
    ShowPrompt(0, 0);
    if (m_dotToolTip)
        m_dotToolTip->OnNoSelect();
    QVxSelectorState::OnNoSelect(event);
    return false;
}
