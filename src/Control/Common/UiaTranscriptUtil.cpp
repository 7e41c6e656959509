/*
 * Answers whether UI automation is enabled, starts the transcript manager when nothing is being
 * transcribed or recorded, and turns pathed objects into transcript text and back. The conversions
 * are passed on to QVxTranscriptUtil, whose status is reduced to a bool: the caller learns that a
 * line failed, but not why.
 */
#include "Control/Common/UiaTranscriptUtil.h"

#include "QojUia/Accessible.h"
#include "QvSrv/Document/TranscriptUtil.h"
#include "QvSrv/Selection/Part/BodyNodeSelection.h"
#include "Windows/System/Path.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/TranscriptMgr.h"
#include "ZOSrv/Util.h"

static QVxQOxUiaTranscriptUtil s_util;

bool DMUIa::DMUIaPermitted()
{
    return UiaAccessible::IsEnabled();
}

void QVxQOxUiaTranscriptUtil::Init()
{
    // Both the manager and the preferences must exist before this is called, as the results are
    // dereferenced at once.
    ZOxTranscriptMgr& transcript = *KAxUtil::GetTranscriptMgr();
    const ZOxTranscriptPreferences& preferences = *KAxUtil::GetPreferences()->GetTranscriptPreferences();
    // A transcript that is being written goes on. Without a file the actions can still be recorded.
    if (!preferences.GetTranscripting() && !transcript.IsRecording())
        transcript.Init(ToPath(preferences.GetTranscriptDir()), {});
}

bool QVxQOxUiaTranscriptUtil::ScriptPathedObject(std::wstring& line, const std::wstring& name,
                                                 const KUxPathedObject& object)
{
    return QVxTranscriptUtil::ScriptPathedObject(line, name, object).IsOk();
}

bool QVxQOxUiaTranscriptUtil::InitPathedObjectFromTranscript(const std::wstring& line, const std::wstring& name,
                                                             KUxPathedObject& object)
{
    return QVxTranscriptUtil::InitPathedObjectFromTranscript(line, name, object).IsOk();
}

bool QVxQOxUiaTranscriptUtil::IsBodyNodeSelectionWithoutId(const JAxSelection* selection)
{
    // A null selection and one of another kind both make the cast null and give false. True means
    // a body node selection whose node is null.
    const auto* onBody = dynamic_cast<const QIxBodyNodeSelection*>(selection);
    return onBody && !onBody->GetBodyNode();
}
