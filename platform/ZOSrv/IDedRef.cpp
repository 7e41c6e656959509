/*
 * Turns open documents and their objects into numbers that others can keep, and finds them again.
 * A document is known by the serial of its first object, an object by its decimal id in the main
 * segment, so a key needs its document beside it.
 */
#include "ZOSrv/IDedRef.h"

#include "ZOSrv/App.h"
#include "ZOSrv/SceneDoc.h"

#include <cwchar>

uint32_t YAZxIDedRef::GetDocID(const ZOxSceneDoc& document)
{
    // Its first object is as old as the document.
    return static_cast<uint32_t>(document.GetTQuDb().MainSegment().FindFirst<TQuIDed>().GetSerial());
}

ZOxSceneDoc* YAZxIDedRef::SearchDocument(uint32_t docId)
{
    const ZOxApp* app = docId ? ZOxApp::Get() : nullptr;
    return app ? app->FindDocument([docId](const ZOxSceneDoc& document) { return GetDocID(document) == docId; })
               : nullptr;
}

std::wstring YAZxIDedRef::StaticPassiveKey(const TQuRefBase& object)
{
    return std::to_wstring(object.GetObjID());
}

YAZxIDedRef::EResolved YAZxIDedRef::StaticResolveTarget(const ZOxSceneDoc& document, const std::wstring& key,
                                                        TQuRefBase& object)
{
    wchar_t* end = nullptr;
    const unsigned long id = std::wcstoul(key.c_str(), &end, 10);
    // Empty text, trailing characters and numbers beyond 32 bits name no object: "12a" stops at
    // the a.
    if (key.empty() || *end || id > UINT32_MAX)
        return NoObject;
    object = document.GetTQuDb().MainSegment().Find(static_cast<uint32_t>(id));
    return object ? Found : NoObject;
}
