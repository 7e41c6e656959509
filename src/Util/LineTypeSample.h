// Draws the sample of a line type into a list or combo box.
#pragma once

#include <cstdint>

class CDC;
class CRect;
class ZOxSceneDoc;

constexpr uint32_t kByLayerLineType = 0xFFFFFFFF;

// In the context's current pen, across the rectangle's middle; the scale is that of the pattern in pixels.
void DrawLineTypeSample(CDC* dc, uint32_t lineType, const CRect& rect, double scale, ZOxSceneDoc* document);
