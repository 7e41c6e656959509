/*
 * Answers questions about open documents by searching the application's list, and does a few
 * things to all of them at once. In-place editing is recorded only at the outer document, whose
 * editor names its server, so the way inward is a direct call while the way outward is a search.
 * Most functions accept a missing application or document and then return null or do nothing, so
 * that calls can be chained without checks between them.
 */
#include "ZOSrv/DocUtil.h"

#include "KU/SelectionSetMgr.h"
#include "Windows/System/Path.h"
#include "Windows/System/WholeFile.h"
#include "ZOSrv/App.h"
#include "ZOSrv/DocManager.h"
#include "ZOSrv/InPlaceEditor.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/Util.h"
#include "ky/Component/Component.h"

#include <malloc.h>

ZOxSceneDoc* KAxDocUtil::GetActiveDocument()
{
    const ZOxApp* app = ZOxApp::Get();
    return app ? app->GetActiveDocument() : nullptr;
}

ZOxSceneDoc* KAxDocUtil::GetServerDocument(ZOxSceneDoc* document)
{
    ZOxSceneDoc* server = document ? document->GetInPlaceEditor()->GetServerDocument() : nullptr;
    return server ? server : document;
}

ZOxSceneDoc* KAxDocUtil::GetActiveServerDocument()
{
    return GetServerDocument(GetActiveDocument());
}

ZOxSceneDoc* KAxDocUtil::GetEditingDocument(ZOxSceneDoc* document)
{
    // Who works in the document's own window means that, though an assembly may edit it too.
    const ZOxApp* app = ZOxApp::Get();
    // The active document is its own answer and ends the search outward. For others, the first
    // open document whose editor names this one as its server is taken.
    if (app && document && document != app->GetActiveDocument())
        for (const auto& each : app->GetDocuments())
            if (each->GetInPlaceEditor()->GetServerDocument() == document)
                return each.get();
    return document;
}

ZOxSceneDoc* KAxDocUtil::GetActiveEditingDocument()
{
    return GetEditingDocument(GetActiveDocument());
}

ZOxSceneDoc* KAxDocUtil::GetTopMostDocument(ZOxSceneDoc* document)
{
    // Climbs until a document is its own editing document. A part edited in a subassembly that is
    // itself edited in the active assembly takes two steps, and the third call returns the
    // assembly again. Null ends the loop at once.
    for (ZOxSceneDoc* outer = GetEditingDocument(document); outer != document; outer = GetEditingDocument(document))
        document = outer;
    return document;
}

ZOxSceneDoc* KAxDocUtil::DocumentOf(const TQuDatabase* database)
{
    const ZOxApp* app = database ? ZOxApp::Get() : nullptr;
    // Databases are compared by address, so only a document that is open in the application can be
    // found.
    return app ? app->FindDocument([database](const ZOxSceneDoc& each) { return &each.GetTQuDb() == database; })
               : nullptr;
}

ZOxSceneDoc* KAxDocUtil::DocumentOf(const TQuRefBase& ref)
{
    return DocumentOf(TQu::DatabaseOf(ref));
}

ZOxSceneDoc* KAxDocUtil::DocumentOf(const TQuIDed* object)
{
    return DocumentOf(TQu::DatabaseOf(object));
}

ZOxSceneDoc* KAxDocUtil::OriginalOf(const TQuRefBase& component)
{
    const ZOxSceneDoc* document = DocumentOf(component);
    return document ? document->GetOriginal() : nullptr;
}

KUxHatchPatternManager* KAxDocUtil::GetHatchPatternManager(const ZOxSceneDoc* document)
{
    return document ? document->GetHatchPatternManager() : nullptr;
}

void KAxDocUtil::BringToFront(ZOxSceneDoc* document)
{
    ZOxApp* app = ZOxApp::Get();
    // A document without a view has nothing to show and is left alone, as is the one that is
    // active already.
    if (app && document && document != app->GetActiveDocument() && document->GetFirstViewPosition())
        app->Show(document);
}

void KAxDocUtil::ClearSelections()
{
    if (const ZOxApp* app = ZOxApp::Get())
        for (const auto& document : app->GetDocuments()) {
            document->GetPreSelectionSet()->RemoveAll();
            document->GetPreviewSelectionSet()->RemoveAll();
            document->GetDrawSelectionSet()->RemoveAll();
        }
}

void KAxDocUtil::CloseUnreferencedDocuments(const ZOxSceneDoc* document)
{
    ZOxApp* app = ZOxApp::Get();
    // The document only decides whether to start: if something still keeps it open, closing it has
    // freed nothing. Otherwise the call goes to the application without naming the document, so
    // others can be closed too.
    if (app && (!document || !KAxUtil::GetDocManager()->IsKeptOpen(*document)))
        app->CloseUnreferencedDocuments();
}

void KAxDocUtil::UpdateViews()
{
    if (const ZOxApp* app = ZOxApp::Get())
        for (const auto& document : app->GetDocuments())
            document->UpdateAllViews();
}

bool KAxDocUtil::CanChangeSettings(const ZOxSceneDoc& document)
{
    return !document.IsReadOnly() && !IsSubstituteRepSceneDoc(&document);
}

TQuRef<KYxFragment> KAxDocUtil::GetFragment(const ZOxSceneDoc* document)
{
    const TQuRef<KYxComponent> component = document ? KYxComponent::Of(document->GetTQuDb()) : nullptr;
    return component ? component->GetFragment() : nullptr;
}

bool KAxDocUtil::IsFileOSReadOnly(const std::wstring& path)
{
    return IsProtectedFile(ToPath(path));
}

void YAZxMemory::PurgeEverything()
{
    KAxDocUtil::CloseUnreferencedDocuments();
    // Returns free heap memory to the system. It comes after the closing, so that what the closed
    // documents freed can be included.
    malloc_trim(0);
}
