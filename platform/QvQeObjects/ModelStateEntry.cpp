#include "QvQeObjects/ModelStateEntry.h"

TQU_TRANSIENT_META_IMPL(QVxModelStateEntry, QExEntry)
