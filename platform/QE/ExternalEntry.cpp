/*
 * Defines the metadata of these entries, with QExEntry as base.
 */
#include "QE/ExternalEntry.h"

TQU_TRANSIENT_META_IMPL(QExExternalEntry, QExEntry)
