// How a triad looks.
#pragma once

#include <cstdint>
#include <optional>

class QVxTriadModifierImpl;
class VOxDisplayList;

// The hot zones that are shown.
struct QVxTriadSegments
{
    uint32_t selectable = 0;
    uint32_t associated = 0; // only to be seen

    bool operator==(const QVxTriadSegments&) const = default;
};

// How many pixels one unit of the triad's geometry has on the screen: the length of an arrow.
double GetTriadScreenExtent();

// Adds the triad to an empty list, in its own axes: the whole one, or only these segments.
void BuildTriadDisplayList(VOxDisplayList& list, QVxTriadModifierImpl& triad, float opacity = 1,
                           const std::optional<QVxTriadSegments>& segments = {});

// Adds what is seen besides while the mouse is over it.
void BuildTriadHoverDisplayList(VOxDisplayList& list, QVxTriadModifierImpl& triad);
