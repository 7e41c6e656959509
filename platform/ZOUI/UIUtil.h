// Static helpers for commands' user interface: what all dialogs have in common, message boxes, help.
#pragma once

#include "MFC/Rect.h"
#include "Windows/Question.h"

#include <string_view>
#include <vector>

class CComboBox;
class CPropertyPage;
class CPropertySheet;
class CWnd;
struct HELPINFO;

class ZOxUIUtil
{
public:
    // --- The end of the initialisation of dialogs and pages, and of sheets: they and their controls have the
    // application's font, and a window of its own comes wholly into view.
    static void InitDialog(CWnd* dialog);
    static void InitSheet(CPropertySheet* sheet);
    static CRect MoveIntoScreen(CRect window);

    // The list becomes as wide as its widest text and what is added, but never narrower than its box.
    static void SizeDroplistWidthToContent(CComboBox* box, int added);
    static int PixelsFromText(const CWnd* window, std::wstring_view text); // in the window's font
    static int AverageCharHeight(const CWnd* window);

    // --- Message boxes. The answer is the button's id. Without a caption they show the application's name; with a help
    // topic they have a button that opens it.
    static int MessageBoxDummy(std::wstring_view text, UINT type = MB_OK, UINT helpTopic = 0,
                               std::wstring_view caption = {});
    static int OkBox(UINT messageId);
    static void OfferHelpHowTo(UINT topic, UINT messageId); // tells what went wrong

    // --- Help. There is no help program here: the topics asked for are recorded.
    static void CDialogWinHelp(UINT topic) { OpenHelpTopic(topic); }
    static void PropertyPageWinHelp(UINT topic) { OpenHelpTopic(topic); }
    // Answer WM_HELP. In context mode, which ends with it, the topic is the control's, otherwise the dialog's, or the
    // page's template. A help button tells of no control: its info is null.
    static BOOL CDialogHelpInfo(CWnd* dialog, const HELPINFO* info, BOOL& isContextMode);
    static BOOL PropertySheetHelpInfo(const HELPINFO* info, BOOL& isContextMode, CPropertyPage* page);
    static std::vector<UINT> TakeHelpTopics(); // those since the last call

    // --- Commands
    static bool IsCommandEnabled(UINT id); // as its button would show it now
    static bool CopyTextToClipboard(std::wstring_view text);

private:
    static void OpenHelpTopic(UINT topic);
};
