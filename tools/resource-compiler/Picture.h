// Makes the pixels of bitmaps, icons and cursors from a PNG file or from a few shapes in the script.
#pragma once

#include "Names.h"
#include "Windows/Resource.h"

// After the statement's keyword:
//
//   "file.png"                                  a file beside the script
//   32, 16 BEGIN                                width and height, then the shapes, later ones on top
//       FILL 0xFFD080, "M 2 2 L 14 2 L 8 14 Z"
//       STROKE 0x404040, 1.5, "O 8 8 6"
//   END
//
// Colours are 0xRRGGBB. A path moves (M x y), draws lines (L x y) and curves (C x y x y x y), closes (Z) and adds
// circles (O x y radius). Pixel centres lie at .5. A cursor's hot spot stands before all this: HOTSPOT 3, 3.
ResourceImage TakePicture(Tokens& tokens, const Names& names);
