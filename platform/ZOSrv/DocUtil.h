// Finds documents by their role. A part that is edited inside its assembly is the assembly's server document, and the
// assembly is the document in which the part is edited; a document that isn't edited in place plays all roles itself.
#pragma once

#include "tqu/Ref.h"

#include <string>

class KUxHatchPatternManager;
class KYxFragment;
class TQuDatabase;
class ZOxSceneDoc;

class KAxDocUtil
{
public:
    static ZOxSceneDoc* GetActiveDocument();                      // in whose views the user works
    static ZOxSceneDoc* GetServerDocument(ZOxSceneDoc* document); // the one that is edited in the document's views
    static ZOxSceneDoc* GetActiveServerDocument();
    static ZOxSceneDoc* GetEditingDocument(ZOxSceneDoc* document); // in whose views the document is edited
    static ZOxSceneDoc* GetActiveEditingDocument();
    static ZOxSceneDoc* GetTopMostDocument(ZOxSceneDoc* document); // through all that edit one another in place

    static ZOxSceneDoc* DocumentOf(const TQuDatabase* database);
    static ZOxSceneDoc* DocumentOf(const TQuRefBase& ref);
    static ZOxSceneDoc* DocumentOf(const TQuIDed* object);

    // Where the component is edited, and which file it has; see ZOxSceneDoc::GetOriginal.
    static ZOxSceneDoc* OriginalOf(const TQuRefBase& component);

    static TQuRef<KYxFragment> GetFragment(const ZOxSceneDoc* document); // of its model; empty without one
    static KUxHatchPatternManager* GetHatchPatternManager(const ZOxSceneDoc* document); // null without a document
    // Documents are never replaced by a simplified shape of theirs here.
    static bool IsSubstituteRepSceneDoc(const ZOxSceneDoc*) { return false; }
    static bool CanChangeSettings(const ZOxSceneDoc& document); // of the document

    static bool IsFileOSReadOnly(const std::wstring& path); // the user has no right to write it

    // Before something ends in the document, whose dialog stayed open over others, the user has to see it.
    static void BringToFront(ZOxSceneDoc* document);
    static void ClearSelections(); // of all documents
    // What was opened only for others, and isn't needed any more; without one, all such documents.
    static void CloseUnreferencedDocuments(const ZOxSceneDoc* document = nullptr);
    static void UpdateViews();
};

class YAZxMemory
{
public:
    static void PurgeEverything(); // that is only kept in case somebody needs it again
};
