// Whether changes of views go into the transcript.
#pragma once

bool IsViewRecordingOn();
