/*
 * Copies a style of the document into a material library found by its path, saves the library, and
 * then ties the style to it and notes the two as in step. The request holds names and a path
 * instead of references, so _Execute looks both up afresh. The style is touched only after the
 * library is committed, so a failed save leaves it as it was.
 */
#include "QvSrv/Style/AddAssetToTavrineLibraryRequest.h"

#include "KU/TavrineLib.h"
#include "QvSrv/Style/Resources.h"
#include "ZOSrv/RequestArguments.h"
#include "ZOSrv/SceneDoc.h"
#include "tqu/Unrecorded.h"

IMPLEMENT_CHANGE_REQUEST(QVxAddAssetToTavrineLibraryRequest, ZOxNoTxnRequest, L"AddToMaterialLibrary")

QVxAddAssetToTavrineLibraryRequest::QVxAddAssetToTavrineLibraryRequest(const TQuRef<ZOxTavrineStyleBase>& style,
                                                                       std::wstring libraryPath)
    : ZOxNoTxnRequest(MSG_QV_SAVE_STYLES, TQU_CHANGES_FILES), m_libraryPath(std::move(libraryPath))
{
    // Without a style the names stay empty until ExchangeArguments fills them.
    if (!style)
        return;
    m_collection = FromUtf8(style->GetCollectionName());
    m_style = style->GetStyleName();
}

JAxResult QVxAddAssetToTavrineLibraryRequest::_Execute(ZOxSceneDoc* document)
{
    const TQuRef<ZOxTavrineStyleBase> style = TQuRefCast<ZOxTavrineStyleBase>(
        KUxStylesManager::FindStyle(document->GetTQuDb(), {ToUtf8(m_collection), m_style}, StylesOfDocument));
    if (!style)
        return JAxResult(MSG_QV_NO_STYLE, {m_style});
    KUxTavrineLibManager& manager = KUxTavrineLibManager::GetTavrineLibManager();
    KUxTavrineLib* library = manager.FindTavrineLibByPath(m_libraryPath);
    if (!library)
        return JAxResult(MSG_QV_NO_MATERIAL_LIBRARY, {m_style});
    library->AddAssetToLibrary(*style);
    const JAxResult result = manager.CommitLibrary(*library);
    if (result.IsError())
        return result;
    // It lives to the end of the method, so it covers both writes to the style below.
    const TQuUnrecorded unrecorded; // undo doesn't change the library
    style->SetTavrineLibraryId(library->GetLibraryId());
    style->NoteInStep(style->GetValues());
    return result;
}

void QVxAddAssetToTavrineLibraryRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"Collection", m_collection);
    arguments(L"Style", m_style);
    arguments.File(L"Library", m_libraryPath);
}
