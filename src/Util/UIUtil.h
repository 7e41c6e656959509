// Static helpers around windows, input and the texts that a user reads.
#pragma once

#include <string>
#include <typeinfo>

class CDialog;
class CRect;
class CWnd;
struct YUxEvent;

class QVxUIUtil
{
public:
    // --- Windows
    // The nearest ancestor of exactly this class, or the outermost one.
    static CWnd* GetParentWndByType(const std::type_info& type, const CWnd* window, bool outermost);
    static CDialog* GetTopOwningDialog(const CWnd* window); // the outermost dialog among the ancestors

    // Moves the rectangle, in screen coordinates, into the main window; one that is too large shows its top left
    // corner.
    static void MakeDialogFullyViewable(CRect& rect);

    // Whether the left button is up although the event's view was never told. The release is posted to the view then.
    static bool DetectMissedLMButtonUp(YUxEvent* event);

    // Shows the file in the file manager, or only the folder when there is no such file. The folder's name ends with
    // its separator.
    static void OpenFileFolder(const std::wstring& folder, const std::wstring& fileName);
};

void ShellOpenFolderAndSelect(const std::wstring& path);
