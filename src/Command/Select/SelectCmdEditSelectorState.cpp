/*
 * Keeps the cursor and the status prompt of the picking step in line with what the mouse points
 * at, and tells of lost files, failed objects and lost pictures in the place of the standing
 * prompt. Activation and the pointing callbacks go through ShowPrompt, which ends in ShowLoss;
 * that fills m_loss from TellOfLosses on first need and keeps the text until it is reset.
 * Activation resets it, and so does FollowLosses after a commit, abort, undo or redo. The
 * callbacks also pass on what happens to the optional dot tooltip.
 */
#include "Command/Select/SelectCmdEditSelectorState.h"

#include "Command/Select/SketchShowCoincidentDotToolTip.h"
#include "Scene/Selector/Resources.h"
#include "VO/Manipulator.h"
#include "Windows/System/Path.h"
#include "WyKernel/Node.h"
#include "ZOSrv/AppearancePictures.h"
#include "ZOSrv/DocManager.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/Util.h"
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
    // The old object is told to hide first, since it alone remembers which dot has its tooltip
    // open; once it is replaced, nothing would close that one.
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

// --- What is missing -------------------------------------------------------------------------------------------------

namespace {
std::wstring NameOf(const std::wstring& file)
{
    return FromPath(ToPath(file).filename());
}

// Empty when none is.
std::wstring TellOfFiles(const std::vector<std::wstring>& lost, uint32_t one, uint32_t several)
{
    // One lost file is told by its name, more by their count: three paths give the message for
    // several with 3, a single path the other message with the file name without its folder.
    return lost.empty()       ? std::wstring()
           : lost.size() == 1 ? JAxUtil::LoadJAxMessageN(one, NameOf(lost.front()))
                              : JAxUtil::LoadJAxMessageN(several, lost.size());
}

std::wstring TellOfOwnFiles(const ZOxSceneDoc& document)
{
    return TellOfFiles(ZOxDocManager::GetLostFiles(document), MSG_FILE_IS_LOST, MSG_FILES_ARE_LOST);
}

bool HasPatientWithoutFile(const ZOxSceneDoc& document)
{
    return std::ranges::any_of(document.GetHospital()->GetPatients(), [](const JAxPatient& each) {
        return bool(DynamicCast<KYxLostFileDiagnosis>(each.diagnosis));
    });
}

// Recover lists what has lost its file in the documents that are shown. Other files are looked for in their document.
std::wstring TellOfFilesBelow(const ZOxSceneDoc& document)
{
    const std::vector<ZOxSceneDoc*> shown = KAxUtil::GetDocManager()->GetComponents(document);
    // A set, because several components can lack the same file: if one lacks x and y and another
    // lacks y, two files are counted, not three.
    std::set<std::wstring> listed;
    std::wstring other;
    for (const ZOxSceneDoc* each : KAxUtil::GetDocManager()->GetNeeded(document)) {
        const std::vector<std::wstring> lost = ZOxDocManager::GetLostFiles(*each);
        if (lost.empty())
            continue;
        // Only a shown document that also has a patient with a lost-file diagnosis adds to the
        // list. Of the rest, the first one found is told with its title, and only when the list
        // stays empty.
        if (std::ranges::count(shown, each) && HasPatientWithoutFile(*each))
            listed.insert(lost.begin(), lost.end());
        else if (other.empty())
            other = JAxUtil::LoadJAxMessageN(MSG_FILE_IS_LOST_IN, NameOf(lost.front()), each->GetTitle());
    }
    return listed.empty()
               ? other
               : TellOfFiles({listed.begin(), listed.end()}, MSG_FILE_IS_LOST_BELOW, MSG_FILES_ARE_LOST_BELOW);
}

// A bead for which there is no room, a solid without its outline: what can't be made as it should be any more, here or
// in a component.
std::wstring TellOfPatients(const ZOxSceneDoc& document)
{
    std::vector<const ZOxSceneDoc*> shown{&document};
    std::ranges::copy(KAxUtil::GetDocManager()->GetComponents(document), std::back_inserter(shown));
    std::vector<std::pair<const ZOxSceneDoc*, JAxPatient>> patients;
    // Only errors count, those of the document and its components together. Exactly one is
    // described in full; two or more yield just their number.
    for (const ZOxSceneDoc* each : shown)
        for (const JAxPatient& patient : each->GetHospital()->GetPatients())
            if (patient.diagnosis->IsError())
                patients.emplace_back(each, patient);
    if (patients.size() != 1)
        return patients.empty() ? std::wstring() : JAxUtil::LoadJAxMessageN(MSG_OBJECTS_ARE_SICK, patients.size());
    const auto& [owner, patient] = patients.front();
    JAxStringResource message;
    patient.diagnosis->GetMessage(message);
    const std::wstring diagnosis = JAxUtil::LoadJAxMessage(message);
    const auto node = TQuRefCast<KYxNode>(patient.object);
    const std::wstring name = node ? node->GetName() : std::wstring();
    return owner == &document ? JAxUtil::LoadJAxMessageN(MSG_OBJECT_IS_SICK, name, diagnosis)
                              : JAxUtil::LoadJAxMessageN(MSG_OBJECT_IS_SICK_IN, name, owner->GetTitle(), diagnosis);
}

// What should show them looks as if it had only a colour.
std::wstring TellOfPictures(const ZOxSceneDoc& document)
{
    const std::vector<std::wstring> own = ZOxAppearancePictures::FindLost(document);
    if (!own.empty())
        return TellOfFiles(own, MSG_FILE_IS_LOST, MSG_FILES_ARE_LOST);
    for (const ZOxSceneDoc* component : KAxUtil::GetDocManager()->GetComponents(document))
        if (const std::vector<std::wstring> lost = ZOxAppearancePictures::FindLost(*component); !lost.empty())
            return JAxUtil::LoadJAxMessageN(MSG_FILE_IS_LOST_IN, NameOf(lost.front()), component->GetTitle());
    return {};
}

// The view alone wouldn't tell that something isn't there. What changes the model most comes first.
std::wstring TellOfLosses(const ZOxSceneDoc& document)
{
    // The first function with something to say ends the search, so the later ones aren't even
    // called and one kind of loss is told at a time.
    for (const auto tell : {&TellOfOwnFiles, &TellOfFilesBelow, &TellOfPatients, &TellOfPictures})
        if (std::wstring text = tell(document); !text.empty())
            return text;
    return {};
}
} // namespace

void QVxSelectCmdEditSelectorState::ShowPrompt(UINT cursorId, UINT messageId)
{
    SetCursorShape(cursorId);
    SetStatusText(messageId ? messageId : MSG_SELECT_OBJECTS); // what the user can do here at any time
    // Has to follow SetStatusText, because ShowLoss reads the text just set: a manipulator's own
    // prompt switches the loss message off.
    ShowLoss();
}

// In the place of that prompt, and of no other.
void QVxSelectCmdEditSelectorState::ShowLoss()
{
    const bool isShown = GetStatusText() == MSG_SELECT_OBJECTS;
    // An empty text also counts as looked for, so a document without losses isn't searched again
    // at every mouse move until m_loss is reset.
    if (isShown && !m_loss)
        m_loss = TellOfLosses(*GetDocument());
    // m_loss is read only when the standing prompt is shown, since only then is it sure to have
    // been filled above; the order of the two conditions matters.
    SetUseStatusStr(isShown && !m_loss->empty());
    if (UseStatusStr())
        SetStatusStr(*m_loss);
}

// Once after the message: many steps belong together, and assemblies follow them.
void QVxSelectCmdEditSelectorState::FollowLosses()
{
    // Further transactions before the worker runs return here, so five commits in a row lead to
    // one search. The worker clears the flag first, so that a later commit can start the next.
    if (std::exchange(m_isFollowing, true))
        return;
    const auto follow = [this] {
        m_isFollowing = false;
        m_loss.reset();
        // Remembered before ShowLoss can change it: when the loss message has just gone, the
        // ordinary prompt is set once more, but only while this state is in front.
        const bool wasShown = UseStatusStr();
        if (GetDocument())
            ShowLoss();
        if (wasShown && !UseStatusStr() && IsInFront())
            SetStatusText(GetStatusText());
    };
    JAxAsyncProvider::StartAsyncWorker(follow, {this});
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
    // Equality, not a bit test: with Shift held, wParam is MK_LBUTTON | MK_SHIFT, 1 + 4 = 5, and
    // the tooltip isn't told.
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

// The mouse may have come to the middle of a line, which has a dot of its own.
bool QVxSelectCmdEditSelectorState::OnSameSelect(const SmartPtr<ZOxSelectionSet>& candidates, YUxEvent* event)
{
    if (m_dotToolTip)
        m_dotToolTip->OnSelect(VOxToSceneSelection(GetPreviewSelectionSet()->GetFirst()));
    return QVxSelectorState::OnSameSelect(candidates, event);
}

bool QVxSelectCmdEditSelectorState::OnNoSelect(YUxEvent* event)
{
    ShowPrompt(0, 0);
    if (m_dotToolTip)
        m_dotToolTip->OnNoSelect();
    QVxSelectorState::OnNoSelect(event);
    return false;
}
