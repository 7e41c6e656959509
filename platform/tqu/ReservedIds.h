// Ids that a segment never gives out by itself, so that objects which come and go there leave the numbers of all others
// as they are: transcripts name objects by their numbers. Above them lie those of TQuSegment::kFirstFixedId.
#pragma once

#include <cstdint>

constexpr uint32_t kFirstStylesCollectionId = 0xF0000000;
constexpr uint32_t kFirstStyleId = 0xF1000000;
