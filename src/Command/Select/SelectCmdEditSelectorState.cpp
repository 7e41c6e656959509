#include "Command/Select/SelectCmdEditSelectorState.h"

#include "Command/Select/SketchShowCoincidentDotToolTip.h"
#include "JAxShared/Util.h"
#include "Scene/Selector/Resources.h"
#include "VO/Manipulator.h"
#include "Windows/System/Path.h"
#include "ZOSrv/DocManager.h"
#include "ZOSrv/Util.h"
#include "ZOUI/Frame/StatusBar.h"
#include "ZOUI/Util.h"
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

// The view alone wouldn't tell that something isn't there. Empty when all is.
static std::wstring GetLossPrompt(const ZOxSceneDoc& document)
{
    const std::wstring first = ZOxDocManager::FindLostFile(document);
    if (first.empty())
        return {};
    std::set<std::wstring> lost{first};
    for (const YAZxReference& each : KAxUtil::GetDocManager()->GetReferences(document))
        if (!each.isResolved && !JAxSharedUtil::VerifyFileExists(each.path))
            lost.insert(each.path);
    return lost.size() == 1 ? JAxUtil::LoadJAxMessageN(MSG_FILE_IS_LOST, FromPath(ToPath(first).filename()))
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

// The prompt says that it is missing.
void QVxSelectCmdEditSelectorState::ForgetFoundFile()
{
    const ZOxSceneDoc* const document = GetDocument();
    if (document && UseStatusStr() && GetLossPrompt(*document) != GetStatusStr())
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
