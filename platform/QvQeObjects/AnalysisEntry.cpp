#include "QvQeObjects/AnalysisEntry.h"

TQU_TRANSIENT_META_IMPL(QVxATFolderEntry, QExEntry)
TQU_TRANSIENT_META_IMPL(QVxATEntry, QExEntry)
