// How a triad looks.
#pragma once

class QVxTriadModifierImpl;
class VOxDisplayList;

// How many pixels one unit of the triad's geometry has on the screen: the length of an arrow.
double GetTriadScreenExtent();

// Adds the whole triad to an empty list, in the axes of the triad.
void BuildTriadDisplayList(VOxDisplayList& list, QVxTriadModifierImpl& triad, float opacity = 1);
