// Makes the pixels of bitmaps, icons and cursors from a PNG file or from a few shapes in the script.
#pragma once

#include "Names.h"
#include "Windows/System/Resource.h"

// Takes what follows the statement's keyword; resources/README.md shows the syntax.
ResourceImage TakePicture(Tokens& tokens, const Names& names);
