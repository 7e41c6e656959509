// The text dialogs show small and large texts at a zoom, so that they can be read. The texts themselves keep their
// heights: they are multiplied by the factor when they come into the control, and divided by it when they leave.
#pragma once

class CMTextEditorState;
class CPelmRichEdit;

inline constexpr int kSmallestZoomLevel = -9;
inline constexpr int kLargestZoomLevel = 10;

double GetZoomFactor(int level); // 0.1 to 6

// The level at which a text with these smallest and largest heights, in centimetres, can be read. One that needs no
// zoom keeps the level that it has.
int FindZoomLevel(double smallest, double largest, int level);

// Gives the text that is in the control the heights that it has at another factor. Undo ends here. False: there is no
// text, and only the heights that the state remembers are forgotten.
bool ScaleText(CPelmRichEdit& control, CMTextEditorState& state, double oldFactor, double newFactor);
