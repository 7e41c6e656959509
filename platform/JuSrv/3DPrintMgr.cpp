/*
 * Defines the meta data that both classes declare, the entry's as transient.
 */
#include "JuSrv/3DPrintMgr.h"

TQU_META_IMPL(JUx3DPrintMgr, TQuIDed)
TQU_TRANSIENT_META_IMPL(JUx3DPrinterDocEntry, QExEntry)
