/*
 * Lets the user choose a file until the link's new source is accepted or the prompt is cancelled.
 * Links are known by their place among the document's items, so the dialog turns its item into a
 * number and hands that to SetLinkSource, which looks the item up again. The accepted name is only
 * kept in m_source, where GetPathName finds it. m_links has to be set before DoModal, as it starts
 * out null.
 */
#include "ZOUI/Files/ChangeSourceDialog.h"

#include "JAx/Message.h"
#include "MFC/Resources.h"
#include "Windows/System/Path.h"
#include "ZOSrv/Linked/OleClientItem.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Files/FileDialog.h"

// --- The links -------------------------------------------------------------------------------------------------------

uint32_t COleUILinkInfo::GetLinkNumber(const ZOxOleClientItem* item) const
{
    uint32_t number = 0;
    for (POSITION position = m_document->GetStartPosition(); position;) {
        ++number;
        if (m_document->GetNextClientItem(position) == item)
            return number;
    }
    return 0;
}

ZOxOleClientItem* COleUILinkInfo::GetItem(uint32_t link) const
{
    ZOxOleClientItem* item = nullptr;
    POSITION position = m_document->GetStartPosition();
    // With two items, link 3 meets the null position in its last round and gives null, and link 0
    // doesn't enter the loop at all.
    for (uint32_t i = 0; i < link; ++i)
        item = position ? m_document->GetNextClientItem(position) : nullptr;
    return item;
}

HRESULT COleUILinkInfo::SetLinkSource(uint32_t link, const std::wstring& displayName)
{
    if (!GetItem(link))
        return E_FAIL;
    m_source = displayName;
    return S_OK;
}

// --- The dialog ------------------------------------------------------------------------------------------------------

intptr_t COleChangeSourceDialog::DoModal()
{
    const std::wstring source = m_item->GetDisplayName(true);
    CString title, filter;
    title.LoadString(IDS_CHANGE_SOURCE);
    filter.LoadString(IDS_ALL_FILES);
    while (true) {
        ZOxFileDialog dialog(true, FromPath(ToPath(source).extension()), source, OFN_FILEMUSTEXIST, filter);
        dialog.SetTitle(title);
        if (dialog.DoModal() != IDOK)
            return IDCANCEL;
        const CString& chosen = dialog.GetPathName();
        if (SUCCEEDED(m_links->SetLinkSource(m_links->GetLinkNumber(m_item), chosen)))
            return IDOK;
        JAx::SafeMessageBox(JAx::LoadJAxMessage(IDS_WRONG_SOURCE, chosen), title, MB_ICONWARNING);
    }
}
