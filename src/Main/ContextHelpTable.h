#pragma once

#include "JAx/ContextHelp.h"

extern const QojHelpButtonUnit kContextHelpTable[]; // a record of zeros ends it
