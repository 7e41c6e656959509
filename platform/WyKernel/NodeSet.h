// Several objects of a model, in the order of their age.
#pragma once

#include "WyKernel/Node.h"

#include <set>

using KYxNodeSet = std::set<TQuRef<KYxNode>>;
