/*
 * Points the selected link to another file. Run asks ChooseSource, where a handler of file events
 * may supply the name before the user is asked by a dialog. Names from the dialog go through
 * CheckDependency, which turns down files that would make the document show itself, and the dialog
 * comes back until a name passes or the user cancels. The change goes through Process, and after
 * it the link manager is told whether the displayed name differs.
 */
#include "Command/Document/Linked/OlePropertiesChangeSourceCmd.h"

#include "Command/Document/Linked/OleChangeSourceDialogEx.h"
#include "Command/Document/Linked/Resources.h"
#include "JAx/Message.h"
#include "MFC/App.h"
#include "MFC/Resources.h"
#include "QvSrv/Linked/OleEntryRequests.h"
#include "Windows/System/Path.h"
#include "ZOSrv/DocManager.h"
#include "ZOSrv/Linked/LinkManager.h"
#include "ZOSrv/Linked/OleClientItem.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/Util.h"
#include "ZOUI/Files/DocManagerUI.h"
#include "ZOUI/MenuContext.h"

IMPLEMENT_DYNAMIC(QVxOlePropertiesChangeSourceCmd, QVxOleItemCmd)

BEGIN_MESSAGE_MAP(QVxOlePropertiesChangeSourceCmd, QVxOleItemCmd)
ON_COMMAND(ID_OLE_CHANGE_SOURCE, OnCommand)
ON_UPDATE_COMMAND_UI(ID_OLE_CHANGE_SOURCE, OnUpdateAlwaysEnabled)
ON_FRAMEWORK_EVENT(ZOX_MENU_EDIT, OnExtendContextMenu)
END_MESSAGE_MAP()

// --- The choice ------------------------------------------------------------------------------------------------------

static bool HaveSameExtension(const std::wstring& a, const std::wstring& b)
{
    // Case is ignored, so A.XLSX and b.xlsx match; two names without an extension match, too.
    return CString(FromPath(ToPath(a).extension())).CompareNoCase(FromPath(ToPath(b).extension())) == 0;
}

// A document that shows this one can't be shown by it.
static JAxResult CheckDependency(const std::wstring& file, const ZOxSceneDoc& document)
{
    // A file without a document template is accepted without being loaded.
    if (!ZOxDocManager::FindDocTemplate(file))
        return {};
    ZOxDocManager& manager = *KAxUtil::GetDocManager();
    ZOxSceneDoc* source = nullptr;
    if (const JAxResult result = manager.LoadDocument(file, source); result.IsError())
        return result;
    // Holds the loaded source open until this function returns, as its components are looked at
    // below.
    const std::shared_ptr<const void> keeper = manager.KeepOpen(*source);
    if (source == &document)
        return JAxResult(MSG_OLE_SOURCE_IS_DOCUMENT, {file});

    std::vector<ZOxSceneDoc*> shown = manager.GetComponents(*source);
    // The source itself may hold the link back, not just its components.
    shown.push_back(source);
    const auto needsDocument = [&](const ZOxSceneDoc* each) {
        // An unsaved document has no path to be found by, so it is compared by address alone.
        return each == &document ||
               (!document.GetPathName().empty() && each->GetCntrItemByPath(document.GetPathName()));
    };
    return std::ranges::any_of(shown, needsDocument) ? JAxResult(MSG_OLE_SOURCE_NEEDS_DOCUMENT, {file}) : JAxResult();
}

// For objects that a program opens which knows nothing of links.
static std::optional<std::wstring> ChooseFile(const std::wstring& source, const CString& filter)
{
    while (true) {
        ZOxFileDialog dialog(true, FromPath(ToPath(source).extension()), source, OFN_HIDEREADONLY | OFN_FILEMUSTEXIST,
                             filter);
        if (dialog.DoModal() != IDOK)
            return {};
        const CString& file = dialog.GetPathName();
        // Choosing the present file again is no change; the dialog simply comes back.
        if (file.CompareNoCase(source) == 0)
            continue;
        if (HaveSameExtension(file, source))
            return file;
        AfxMessageBox(JAxUtil::LoadJAxMessage(MSG_OLE_WRONG_EXTENSION));
    }
}

static std::optional<std::wstring> AskForSource(const ZOxOleClientItem& item, const CString& filter)
{
    if (item.HasProxy())
        return ChooseFile(item.GetDisplayName(true), filter);
    COleChangeSourceDialogEx dialog(&item, item.GetDocument());
    return dialog.DoModal() == IDOK ? std::optional(dialog.GetPathName()) : std::nullopt;
}

std::optional<std::wstring> QVxOlePropertiesChangeSourceCmd::ChooseSource(const ZOxOleClientItem& item) const
{
    CString filter;
    filter.LoadString(IDS_ALL_FILES);
    std::wstring supplied;
    const int answer =
        ZOxDocManagerUI::Get()->GetFileUIEventsMgr().GetInsertFilename(filter, item.GetDocument(), supplied);
    if (answer == ZOxFileUIEventsHandler::Stop)
        return {};
    // A supplied name with another extension is not used; the user is asked instead.
    if (answer == ZOxFileUIEventsHandler::FileSupplied && HaveSameExtension(supplied, item.GetDisplayName(true)))
        return supplied;
    while (true) {
        const std::optional<std::wstring> file = AskForSource(item, filter);
        // A cancelled dialog gives no name and an Ok result, so the loop ends and passes the
        // refusal on.
        const JAxResult result = file ? CheckDependency(*file, *item.GetDocument()) : JAxResult();
        if (result.IsOk())
            return file;
        AfxMessageBox(result.GetString(), MB_OK | MB_ICONWARNING); // before the prompt comes back
    }
}

// --- The change ------------------------------------------------------------------------------------------------------

void QVxOlePropertiesChangeSourceCmd::Run(QVxOleLinkEmbedEntrySelection& selection)
{
    const ZOxOleClientItem* item = selection.GetCntrItem();
    if (!item || !item->IsLink())
        return;
    // Read before the request, so that there is an old name to compare with afterwards.
    const std::wstring before = item->GetDisplayName(true);
    if (ToPath(before).extension().empty())
        return;
    const std::optional<std::wstring> source = ChooseSource(*item);
    if (!source || !Process(*MakeCounted<QVxChangeOleLinkSourceRequest>(item, *source)))
        return;

    // Compares the names themselves, since a request can succeed with the file that the link
    // already had.
    const bool hasChanged = item->GetDisplayName(true) != before;
    ZOxLinkManager* links = item->GetDocument()->GetLinkManager();
    links->StartMonitor(*item, hasChanged);
    links->OnChangedID(item->GetItemNumber(), hasChanged);
}

void QVxOlePropertiesChangeSourceCmd::ExtendMenu(QVxOleLinkEmbedEntrySelection& selection, ZOxMenuContext& menu)
{
    if (const ZOxOleClientItem* item = selection.GetCntrItem(); !item || item->IsLink())
        AppendCommand(menu, ID_OLE_CHANGE_SOURCE, MSG_OLE_CHANGE_SOURCE);
}
