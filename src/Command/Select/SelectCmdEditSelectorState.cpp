#include "Command/Select/SelectCmdEditSelectorState.h"

#include "Command/Select/SketchShowCoincidentDotToolTip.h"
#include "JAxShared/Util.h"
#include "Scene/Selector/Resources.h"
#include "VO/Manipulator.h"
#include "Windows/System/Path.h"
#include "WyKernel/Node.h"
#include "ZOSrv/AppearancePictures.h"
#include "ZOSrv/DocManager.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/Util.h"
#include "ZOUI/Frame/StatusBar.h"
#include "ZOUI/Util.h"
#include "tqu/Hospital.h"
#include "tqu/RepDocument.h"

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
    ShowPrompt(IDC_SELECT_CURSOR, 0);
    return QVxSelectorState::OnActivate();
}

void QVxSelectCmdEditSelectorState::OnTerminate(int64_t reason)
{
    if (m_dotToolTip)
        m_dotToolTip->OnNoSelect();
    QVxSelectorState::OnTerminate(reason);
}

// Also what a component needs, and one in that.
static void AddLostFiles(const ZOxSceneDoc& document, std::set<std::wstring>& lost, std::set<const ZOxSceneDoc*>& known)
{
    if (!known.insert(&document).second)
        return;
    const ZOxDocManager& manager = *KAxUtil::GetDocManager();
    const bool hasLost = !ZOxDocManager::FindLostFile(document).empty(); // some may only lack a model state
    for (const YAZxReference& each : manager.GetReferences(document))
        if (const ZOxSceneDoc* needed = each.isResolved ? manager.FindDocument(each.path) : nullptr)
            AddLostFiles(*needed, lost, known);
        else if (hasLost && !each.isResolved && !JAxSharedUtil::VerifyFileExists(each.path))
            lost.insert(each.path);
}

static std::wstring NameOf(const std::wstring& file)
{
    return FromPath(ToPath(file).filename());
}

// What should show them looks as if it had only a colour.
static std::wstring GetPicturePrompt(const ZOxSceneDoc& document)
{
    const std::vector<std::wstring> lost = ZOxAppearancePictures::FindLost(document);
    if (!lost.empty())
        return lost.size() == 1 ? JAxUtil::LoadJAxMessageN(MSG_FILE_IS_LOST, NameOf(lost.front()))
                                : JAxUtil::LoadJAxMessageN(MSG_FILES_ARE_LOST, lost.size());
    for (const ZOxSceneDoc* component : KAxUtil::GetDocManager()->GetComponents(document))
        if (const std::vector<std::wstring> pictures = ZOxAppearancePictures::FindLost(*component); !pictures.empty())
            return JAxUtil::LoadJAxMessageN(MSG_PICTURE_IS_LOST, NameOf(pictures.front()), component->GetTitle());
    return {};
}

// A bead for which there is no room, a solid without its outline: what can't be made as it should be any more.
static std::wstring GetPatientPrompt(const ZOxSceneDoc& document)
{
    std::vector<JAxPatient> patients = document.GetHospital()->GetPatients();
    std::erase_if(patients, [](const JAxPatient& each) { return !each.diagnosis->IsError(); });
    if (patients.size() != 1)
        return patients.empty() ? std::wstring() : JAxUtil::LoadJAxMessageN(MSG_OBJECTS_ARE_SICK, patients.size());
    JAxStringResource message;
    patients.front().diagnosis->GetMessage(message);
    const auto node = TQuRefCast<KYxNode>(patients.front().object);
    return JAxUtil::LoadJAxMessageN(MSG_OBJECT_IS_SICK, node ? node->GetName() : std::wstring(),
                                    JAxUtil::LoadJAxMessage(message));
}

// The view alone wouldn't tell that something isn't there. Empty when all is.
static std::wstring GetLossPrompt(const ZOxSceneDoc& document)
{
    std::set<std::wstring> lost;
    std::set<const ZOxSceneDoc*> known;
    AddLostFiles(document, lost, known);
    if (lost.empty()) {
        const std::wstring patients = GetPatientPrompt(document);
        return patients.empty() ? GetPicturePrompt(document) : patients;
    }
    const bool isBelow = ZOxDocManager::FindLostFile(document).empty();
    const std::wstring name = FromPath(ToPath(*lost.begin()).filename());
    if (isBelow) // the document itself needs none of them
        return lost.size() == 1 ? name + L" is missing. Edit > Recover... finds it"
                                : std::to_wstring(lost.size()) + L" files are missing. Edit > Recover... finds them";
    return lost.size() == 1 ? JAxUtil::LoadJAxMessageN(MSG_FILE_IS_LOST, name)
                            : JAxUtil::LoadJAxMessageN(MSG_FILES_ARE_LOST, lost.size());
}

void QVxSelectCmdEditSelectorState::ShowPrompt(UINT cursorId, UINT messageId)
{
    SetCursorShape(cursorId);
    SetStatusText(messageId ? messageId : MSG_SELECT_OBJECTS); // what the user can do here at any time
    const std::wstring loss = messageId ? std::wstring() : GetLossPrompt(*GetDocument());
    SetUseStatusStr(!loss.empty());
    if (loss.empty())
        return;
    SetStatusStr(loss);
    if (ZOxStatusBar* statusBar = ZOxUtil::GetStatusBar())
        statusBar->SetPaneText(0, loss);
}

// The prompt says what is missing.
void QVxSelectCmdEditSelectorState::FollowLosses()
{
    const ZOxSceneDoc* const document = GetDocument();
    if (document && GetLossPrompt(*document) != (UseStatusStr() ? GetStatusStr() : std::wstring()))
        ShowPrompt(IDC_SELECT_CURSOR, 0);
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
