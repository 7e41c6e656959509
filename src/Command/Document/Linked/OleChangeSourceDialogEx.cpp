/*
 * For a link whose item is known, accepts a new file of the same extension or another spreadsheet
 * format, and leaves the change itself to the base class.
 */
#include "Command/Document/Linked/OleChangeSourceDialogEx.h"

#include "MFC/String.h"
#include "Windows/System/Path.h"
#include "ZOSrv/Linked/OleClientItem.h"

HRESULT COleUILinkInfoEx::SetLinkSource(uint32_t link, const std::wstring& displayName)
{
    const ZOxOleClientItem* item = GetItem(link);
    if (!item)
        return COleUILinkInfo::SetLinkSource(link, displayName);

    const CString before = FromPath(ToPath(item->GetDisplayName(true)).extension());
    const CString after = FromPath(ToPath(displayName).extension());
    const auto isSpreadsheet = [](const CString& extension) {
        return extension.CompareNoCase(L".xls") == 0 || extension.CompareNoCase(L".csv") == 0 ||
               extension.CompareNoCase(L".xlsx") == 0;
    };
    if (before.empty())
        return S_OK;
    // From .xls to .CSV passes, as case is ignored and both are spreadsheets; from .docx to .xlsx
    // fails.
    if (before.CompareNoCase(after) != 0 && !(isSpreadsheet(before) && isSpreadsheet(after)))
        return MK_E_SYNTAX;
    return COleUILinkInfo::SetLinkSource(link, displayName);
}
