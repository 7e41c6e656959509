/*
 * Keeps the object constructed last reachable; destroying an older one leaves the newer one in
 * place.
 */
#include "ZOUI/UiaTranscriptUtil.h"

static QOxUiaTranscriptUtil* s_util = nullptr;

QOxUiaTranscriptUtil::QOxUiaTranscriptUtil()
{
    s_util = this;
}

QOxUiaTranscriptUtil::~QOxUiaTranscriptUtil()
{
    if (s_util == this)
        s_util = nullptr;
}

QOxUiaTranscriptUtil* QOxUiaTranscriptUtil::Get()
{
    return s_util;
}
