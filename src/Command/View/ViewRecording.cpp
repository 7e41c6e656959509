/*
 * Views are recorded if the preferences want it and a transcript is being written but not
 * replayed.
 */
#include "Command/View/ViewRecording.h"

#include "VO/ZorloPreferences.h"
#include "ZOSrv/TranscriptMgr.h"
#include "ZOSrv/Util.h"

bool IsViewRecordingOn()
{
    const ZOxTranscriptMgr& transcript = *KAxUtil::GetTranscriptMgr();
    return VOxZorloPreferences::GetZorloPreferences()->GetRecordViews() && transcript.IsRecording() &&
           !transcript.IsReplaying();
}
