// What the step "print" says of named styles.
#pragma once

#include <iosfwd>

class Words;
class ZOxSceneDoc;

void PrintNamedStyles(std::ostream& output, Words& words, ZOxSceneDoc& document); // of the kind that comes next
