/*
 * Inserts, deletes, renames and relinks the OLE items of a document. The requests for an existing
 * item keep a reference to its saved counterpart, and ItemOf turns that back into the live item on
 * execution; when there is none they end in MSG_QV_OBJECT_GONE before anything is changed. They
 * work on the document in which the item is found, not on the one passed to _Execute. Inserting
 * does use the passed document, and keeps the new item for GetCntrItem. Deleting and relinking
 * also look after the folder of external parameters that the design unit may hold under the item's
 * number.
 */
#include "QvSrv/Linked/OleEntryRequests.h"

#include "QvSrv/Document/Resources.h"
#include "QvSrv/Linked/Resources.h"
#include "QvSrv/Parameters/LinkedParamUtil.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/RequestArguments.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Component/DesignUnit.h"
#include "ky/Text/PlacedPicture.h"

IMPLEMENT_CHANGE_REQUEST(QVxInsertOleObjectRequest, ZOxChangeRequest, L"InsertObject")
IMPLEMENT_CHANGE_REQUEST(QVxDeleteOleLinkEmbedEntryRequest, ZOxChangeRequest, L"DeleteObject")
IMPLEMENT_CHANGE_REQUEST(QVxRenameOleLinkEmbedEntryRequest, ZOxChangeRequest, L"RenameObject")
IMPLEMENT_CHANGE_REQUEST(QVxChangeOleLinkSourceRequest, ZOxChangeRequest, L"ChangeLinkSource")

namespace {
// A null item gives an empty reference, so a request can be constructed without one; it then fails
// on execution.
TQuRef<ZOxSavedClientItem> SavedOf(const ZOxOleClientItem* item)
{
    return item ? item->GetSaved() : nullptr;
}

// A component that is edited in its place has items too.
ZOxOleClientItem* ItemOf(const TQuRef<ZOxSavedClientItem>& saved)
{
    // The number is looked up in the document that holds the saved item. The result may be null,
    // so callers test it before use.
    return saved ? KAxDocUtil::DocumentOf(saved)->GetCntrItem(saved->GetItemNumber()) : nullptr;
}
} // namespace

// --- Inserting -------------------------------------------------------------------------------------------------------

QVxInsertOleObjectRequest::QVxInsertOleObjectRequest(const std::wstring& file, ZOxOleContent::EType type,
                                                     const CSize& extent)
    : ZOxChangeRequest(MSG_QV_INSERT_OBJECT, TQU_CHANGES_MODEL), m_file(file), m_type(type), m_extent(extent)
{
}

JAxResult QVxInsertOleObjectRequest::_Execute(ZOxSceneDoc* document)
{
    ZOxOleContent content{.type = m_type, .file = m_file, .extent = m_extent, .originator = L"InsertObject"};
    // Reading comes first: if it fails, no item is added, m_item stays null on a fresh request,
    // and the caller gets the error.
    JAxResult result = content.Read();
    if (result.IsOk())
        m_item = document->AddCntrItem(content);
    return result;
}

void QVxInsertOleObjectRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments.File(L"File", m_file);
    arguments(L"Type", m_type);
    arguments(L"Width", m_extent.cx);
    arguments(L"Height", m_extent.cy);
}

// --- Deleting --------------------------------------------------------------------------------------------------------

QVxDeleteOleLinkEmbedEntryRequest::QVxDeleteOleLinkEmbedEntryRequest(const ZOxOleClientItem* item)
    : ZOxChangeRequest(MSG_QV_DELETE, TQU_CHANGES_MODEL), m_item(SavedOf(item))
{
}

// An empty entry becomes a null item here, and so leads to the gone message on execution.
QVxDeleteOleLinkEmbedEntryRequest::QVxDeleteOleLinkEmbedEntryRequest(const TQuRef<QVxOleLinkEmbedEntry>& entry)
    : QVxDeleteOleLinkEmbedEntryRequest(entry ? entry->GetCntrItem() : nullptr)
{
}

JAxResult QVxDeleteOleLinkEmbedEntryRequest::_Execute(ZOxSceneDoc*)
{
    const ZOxOleClientItem* item = ItemOf(m_item);
    if (!item)
        return JAxResult(MSG_QV_OBJECT_GONE);
    ZOxSceneDoc* document = item->GetDocument();
    // Pictures know their item by its number, so those with an equal number go with it. If there
    // is no component, this step is skipped.
    if (const TQuRef<KYxComponent> component = KYxComponent::Of(document->GetTQuDb()))
        for (const TQuRef<KYxPlacedPicture>& picture : component->GetFollowers<KYxPlacedPicture>())
            if (picture->GetItemNumber() == item->GetItemNumber())
                TQuRefDeleteTarget(picture);
    // Only a design unit can have a folder for this number; without a unit or a folder there is
    // nothing to release.
    const TQuRef<KYxDesignUnit> owner = KYxDesignUnit::Of(document->GetTQuDb());
    if (const auto folder = owner ? owner->GetExternalParamMgr()->FindFolder(item->GetItemNumber()) : nullptr)
        QVxLinkedParamUtil::ReleaseFolder(folder);
    document->RemoveRefdFile(item->GetItemNumber());
    // The item goes last, because the steps above still ask it for its document and number.
    document->RemoveCntrItem(*item);
    return {};
}

void QVxDeleteOleLinkEmbedEntryRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"Item", m_item);
}

// --- Names and sources -----------------------------------------------------------------------------------------------

QVxRenameOleLinkEmbedEntryRequest::QVxRenameOleLinkEmbedEntryRequest(const TQuRef<QVxOleLinkEmbedEntry>& entry,
                                                                     const std::wstring& name)
    : ZOxChangeRequest(MSG_QV_RENAME, TQU_CHANGES_MODEL), m_item(SavedOf(entry ? entry->GetCntrItem() : nullptr)),
      m_name(name)
{
}

JAxResult QVxRenameOleLinkEmbedEntryRequest::_Execute(ZOxSceneDoc*)
{
    ZOxOleClientItem* item = ItemOf(m_item);
    if (!item)
        return JAxResult(MSG_QV_OBJECT_GONE);
    // An empty name and one of spaces alone both give npos and are refused before the item is
    // touched. A name such as " A " passes, and is handed on with its spaces.
    if (m_name.find_first_not_of(L' ') == std::wstring::npos)
        return JAxResult(MSG_QV_EMPTY_NAME);
    item->SetDisplayName(m_name);
    return {};
}

void QVxRenameOleLinkEmbedEntryRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"Item", m_item);
    arguments(L"Name", m_name);
}

QVxChangeOleLinkSourceRequest::QVxChangeOleLinkSourceRequest(const ZOxOleClientItem* item, const std::wstring& file)
    : ZOxChangeRequest(MSG_QV_CHANGE_SOURCE, TQU_CHANGES_MODEL), m_item(SavedOf(item)), m_file(file)
{
}

JAxResult QVxChangeOleLinkSourceRequest::_Execute(ZOxSceneDoc*)
{
    ZOxOleClientItem* item = ItemOf(m_item);
    if (!item)
        return JAxResult(MSG_QV_OBJECT_GONE);
    item->SetOleSourceDisplayName(m_file);
    // The update has to follow the new source, as it is the new file that must be loaded. If it
    // fails, the parameters are not read again.
    if (JAxResult error = item->UpdateLink(); error.IsError())
        return error;
    const TQuRef<KYxDesignUnit> owner = KYxDesignUnit::Of(item->GetDocument()->GetTQuDb());
    const auto folder = owner ? owner->GetExternalParamMgr()->FindFolder(item->GetItemNumber()) : nullptr;
    // Parameters that came through the link are read after the update, so that they come from the
    // new file. An error in reading them becomes the result of the request; an item without a
    // folder is done at this point.
    return folder ? QVxLinkedParamUtil::ReadFolder(*item->GetDocument(), *folder, QVxLinkedParamUtil::OtherCells)
                  : JAxResult();
}

void QVxChangeOleLinkSourceRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"Item", m_item);
    arguments.File(L"File", m_file);
}
