#include "ZOUI/UiaTranscriptUtil.h"

static QOxUiaTranscriptUtil* theUtil = nullptr;

QOxUiaTranscriptUtil::QOxUiaTranscriptUtil()
{
    theUtil = this;
}

QOxUiaTranscriptUtil::~QOxUiaTranscriptUtil()
{
    if (theUtil == this)
        theUtil = nullptr;
}

QOxUiaTranscriptUtil* QOxUiaTranscriptUtil::Get()
{
    return theUtil;
}
