// Bodies and what they are made of, as text for developers.
#pragma once

#include "Vy-Qoj/Entity.h"

#include <span>
#include <string>
#include <vector>

namespace vyx {
// A line for the entity, and below that of a body or a face those for what it is made of.
std::wstring describe(const VYxENTITY& entity);
std::wstring describe_surface(const VYxFACE& face); // its shape and place, without a line end
// What is wrong with the body: it isn't closed, isn't valid, has no volume. Surfaces and wires may be open.
std::vector<std::wstring> find_faults(const VYxBODY& body);
// In the text format of the geometry kernel, lengths in centimetres. Empty when it can't write them.
std::string save(std::span<const VYxBODY> bodies);
} // namespace vyx
