// How long it takes to colour many faces by their draft and curvature.
#pragma once

#include <ostream>

void MeasureAnalysis(std::ostream& output);
