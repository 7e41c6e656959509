#include "QvSrv/Document/TranscriptUtil.h"

#include "KU/PathedObject.h"
#include "ZOSrv/Resources.h"
#include "ZOSrv/TranscriptMgr.h"
#include "ZOSrv/Util.h"

JAxResult QVxTranscriptUtil::ScriptPathedObject(std::wstring& line, const std::wstring& name,
                                                const KUxPathedObject& object)
{
    const auto named = DynamicCast<KUxIDedObject>(object.Object());
    if (!named || !named->ObjectRef())
        return JAxResult(MSG_ZO_TRANSCRIPT_UNNAMED_OBJECT);
    ZOxTranscriptMgr& transcript = *KAxUtil::GetTranscriptMgr();
    std::wstring longer = line;
    JAxResult result = transcript.PutTQuRef(longer, name, named->ObjectRef());
    if (result.IsOk())
        result = transcript.PutUint32(longer, name + L"Type", named->GetObjectType());
    if (result.IsOk())
        result = transcript.PutTQuRefVect(longer, name + L"Path", object.Path().GetEntries());
    if (result.IsOk())
        line = std::move(longer);
    return result;
}

JAxResult QVxTranscriptUtil::InitPathedObjectFromTranscript(const std::wstring& line, const std::wstring& name,
                                                            KUxPathedObject& object)
{
    const ZOxTranscriptMgr& transcript = *KAxUtil::GetTranscriptMgr();
    TQuRef<TQuIDed> target;
    uint32_t type = 0;
    std::vector<TQuRef<TQuIDed>> entries;
    JAxResult result = transcript.GetTQuRef(line, name, target);
    if (result.IsOk() && !target)
        result = JAxResult(MSG_ZO_TRANSCRIPT_NO_OBJECT, {name});
    if (result.IsOk())
        result = transcript.GetUint32(line, name + L"Type", type);
    if (result.IsOk())
        result = transcript.GetTQuRefVect(line, name + L"Path", entries);
    if (result.IsError())
        return result;
    const auto named = MakeCounted<KUxIDedObject>(target, type);
    KUxPath path(named->Database());
    for (const TQuRef<TQuIDed>& entry : entries)
        path.Push(entry);
    object = {path, named};
    return result;
}
