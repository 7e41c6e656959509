#include "ZOUI/UIUtil.h"

#include "JAx/Message.h"
#include "MFC/App.h"
#include "MFC/CmdUI.h"
#include "MFC/ComboBox.h"
#include "MFC/DC.h"
#include "MFC/PropertySheet.h"
#include "Windows/Drawing/SystemColors.h"
#include "ZOUI/Dialogs/Dialog.h"
#include "ZOUI/Frame/MainFrame.h"
#include "ZOUI/Util.h"

// --- Dialogs -------------------------------------------------------------------------------------------------------

// Controls with a font of their own keep it.
static void GiveFont(HWND window)
{
    if (!SendMessage(window, WM_GETFONT, 0, 0))
        SendMessage(window, WM_SETFONT, WPARAM(GetStockObject(DEFAULT_GUI_FONT)), FALSE);
    for (const HWND child : GetChildWindows(window))
        GiveFont(child);
}

CRect ZOxUIUtil::MoveIntoScreen(CRect window)
{
    window.OffsetRect(std::min(0, GetSystemMetrics(SM_CXSCREEN) - window.right),
                      std::min(0, GetSystemMetrics(SM_CYSCREEN) - window.bottom));
    window.OffsetRect(std::max(0, -window.left), std::max(0, -window.top));
    return window;
}

void ZOxUIUtil::InitDialog(CWnd* dialog)
{
    GiveFont(dialog->m_hWnd);
    if (dialog->GetStyle() & WS_CHILD)
        return;
    CRect window;
    dialog->GetWindowRect(window);
    if (const CRect visible = MoveIntoScreen(window); visible != window)
        dialog->MoveWindow(visible);
}

void ZOxUIUtil::InitSheet(CPropertySheet* sheet)
{
    InitDialog(sheet);
}

// --- Texts in controls ---------------------------------------------------------------------------------------------

namespace {

// Measures in a window's font.
class MeasuringDC : public CClientDC
{
public:
    explicit MeasuringDC(const CWnd* window) : CClientDC(const_cast<CWnd*>(window))
    {
        const LRESULT font = window->SendMessage(WM_GETFONT);
        SelectObject(font ? reinterpret_cast<HFONT>(font) : GetStockObject(DEFAULT_GUI_FONT));
    }
};

} // namespace

int ZOxUIUtil::PixelsFromText(const CWnd* window, std::wstring_view text)
{
    return MeasuringDC(window).GetTextExtent(text).cx;
}

int ZOxUIUtil::AverageCharHeight(const CWnd* window)
{
    TEXTMETRICW metrics;
    MeasuringDC(window).GetTextMetrics(&metrics);
    return metrics.tmHeight;
}

void ZOxUIUtil::SizeDroplistWidthToContent(CComboBox* box, int added)
{
    constexpr int kMargins = 8;
    const MeasuringDC dc(box);
    int widest = 0;
    for (int i = 0; i < box->GetCount(); ++i) {
        CString text;
        box->GetLBText(i, text);
        widest = std::max<int>(widest, dc.GetTextExtent(text).cx);
    }
    if (box->GetCount() > static_cast<int>(box->SendMessage(CB_GETMINVISIBLE)))
        widest += GetSystemMetrics(SM_CXVSCROLL);
    CRect window;
    box->GetWindowRect(window);
    box->SetDroppedWidth(std::max(window.Width(), widest + kMargins + added));
}

// --- Message boxes -------------------------------------------------------------------------------------------------

int ZOxUIUtil::MessageBoxDummy(std::wstring_view text, UINT type, UINT helpTopic, std::wstring_view caption)
{
    if (helpTopic)
        type |= MB_HELP;
    const CWnd* const frame = AfxGetMainWnd();
    const HWND owner = GetActiveWindow() ? GetActiveWindow() : frame->GetSafeHwnd();
    while (true) {
        const int answer = JAx::SafeMessageBox(text, caption, type, owner);
        if (answer != IDHELP)
            return answer;
        OpenHelpTopic(helpTopic);
    }
}

int ZOxUIUtil::OkBox(UINT messageId)
{
    return MessageBoxDummy(JAxUtil::LoadJAxMessage(messageId));
}

void ZOxUIUtil::OfferHelpHowTo(UINT topic, UINT messageId)
{
    MessageBoxDummy(JAxUtil::LoadJAxMessage(messageId), MB_OK | MB_ICONWARNING, topic);
}

// --- Help ----------------------------------------------------------------------------------------------------------

static std::vector<UINT>& HelpTopics()
{
    static std::vector<UINT> topics;
    return topics;
}

void ZOxUIUtil::OpenHelpTopic(UINT topic)
{
    HelpTopics().push_back(topic);
}

std::vector<UINT> ZOxUIUtil::TakeHelpTopics()
{
    return std::exchange(HelpTopics(), {});
}

BOOL ZOxUIUtil::CDialogHelpInfo(CWnd* dialog, const HELPINFO* info, BOOL& isContextMode)
{
    if (std::exchange(isContextMode, FALSE) && info)
        OpenHelpTopic(info->iCtrlId);
    else if (const auto* framed = dynamic_cast<ZOxDialog*>(dialog))
        OpenHelpTopic(framed->GetHelpID());
    else
        dialog->WinHelp(0); // it knows its topic
    return TRUE;
}

BOOL ZOxUIUtil::PropertySheetHelpInfo(const HELPINFO* info, BOOL& isContextMode, CPropertyPage* page)
{
    if (!page)
        return FALSE;
    PropertyPageWinHelp(std::exchange(isContextMode, FALSE) && info ? UINT(info->iCtrlId) : page->GetTemplateId());
    return TRUE;
}

// --- Commands ------------------------------------------------------------------------------------------------------

bool ZOxUIUtil::IsCommandEnabled(UINT id)
{
    ZOxMainFrame* frame = ZOxUtil::GetMainFrameWindow();
    if (!frame)
        return false;
    CTestCmdUI ui;
    ui.m_nID = id;
    ui.DoUpdate(frame, TRUE);
    return ui.m_isEnabled;
}

bool ZOxUIUtil::CopyTextToClipboard(std::wstring_view text)
{
    return ZOxUtil::CopyToClipboard(text);
}
