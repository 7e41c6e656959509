// What a hand has drawn nearly level, or nearly about the same centre, is meant so. Before values lead a sketch elsewhere
// it is made exact, or a hair would decide what gives way. What is exact stays so.
#pragma once

#include "ky/Sketch/SketchSystem.h"

#include <vector>

class KYxGeometry2;
class KYxGeometry3;
template <class Object> class TQuRef;

namespace kyx {

void MakeExact(SketchSystem& system, const std::vector<TQuRef<KYxGeometry2>>& geometries);
void KeepExact(SketchSystem& system, const std::vector<TQuRef<KYxGeometry2>>& geometries);

inline void MakeExact(SketchSystem&, const std::vector<TQuRef<KYxGeometry3>>&) {}
inline void KeepExact(SketchSystem&, const std::vector<TQuRef<KYxGeometry3>>&) {}

} // namespace kyx
