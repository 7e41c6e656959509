#include "QvQeObjects/ViewRepEntry.h"

TQU_TRANSIENT_META_IMPL(QIxViewRepEntry, QExEntry)
