/*
 * Gives view events one shared subject, the address of a static.
 */
#include "ZOUI/Frame/ViewEvent.h"

TQuSubject ZOxViewEvent::GetSubject()
{
    static const char allViews = 0;
    return &allViews;
}
