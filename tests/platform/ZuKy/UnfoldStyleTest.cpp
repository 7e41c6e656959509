#include "Bench.h"
#include "KU/StylesManager.h"
