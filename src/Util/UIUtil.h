// Static helpers around windows, input and the texts that a user reads.
#pragma once

#include "JAx/Message.h"
#include "MFC/String.h"
#include "ZOUI/DocManagerUI.h"

#include <typeinfo>

class CComboBox;
class CDialog;
class CRect;
class CWnd;
class TQuDatabase;
class ZOxSceneDoc;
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

    // --- Texts in combo boxes
    // Add the text of a resource and answer its index, or the combo box's error.
    static int LoadAString(CComboBox& combo, int id);
    static int LoadAString(CComboBox& combo, int id, long data);
    static int LoadAString(CComboBox& combo, const JAxStringResource& message);
    static int LoadAString(CComboBox& combo, const JAxStringResource& message, long data);
    static CString LoadQvString(UINT id);

    // The units of drawing standards, each with its code as data.
    static void FillLinearUnitsList(CComboBox& combo, bool withKilometers);

    // --- Questions and warnings
    enum eBOMErrorMessageBox : int
    {
        BOMViewDisabled,
        BOMViewReadOnly,
        BOMRenumberItems,
        BOMNotUnique,
        BOMNothingToExport,
        BOMDeleteRows,
        BOMSaveChanges,
    };
    static int DoBOMErrorMessageBox(eBOMErrorMessageBox kind, CWnd* parent); // the button; 0: no such box

    enum eBOMErrorPrompt : int
    {
        BOMReadOnly,
        BOMPropertyDataTypes,
        BOMEnableView,
        BOMPublish,
        BOMPublishRollup,
        BOMQuantityRollup,
        BOMInvalidMaterial,
        BOMClearValue,
        BOMRenumberLocked,
        BOMPaste,
        BOMFindReplace,
        BOMCapitalizeFormulas,
        BOMReplaceFormulas,
    };
    static int DoBOMErrorPrompt(eBOMErrorPrompt kind);

    // Tells the user, once editing a flat pattern begins, that its edits don't reach the folded model.
    static void GiveVKLFlatPatternWarning(ZOxSceneDoc* document);

    // Asks for a drawing or exchange file of the other CAD program.
    static int DoPromptKDRFileName(CString& fileName, UINT titleId, KAxUtilTypes::EFileDialogType type);

    // A drawing view refers to the file of its model: a document that has none is saved first.
    static bool NeedSaveDocForCreatingView(const TQuDatabase* database);
    static int SaveDocForDrawingView(ZOxSceneDoc* document); // 1: the view may be created
};

void ShellOpenFolderAndSelect(const std::wstring& path);
