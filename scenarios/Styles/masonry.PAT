# Two patterns for walls.
unit mm

pattern Tiles
description Tiles in rows
line angle 0 spacing 6
line angle 90 spacing 12 dashes 6 -6
line angle 90 spacing 12 origin 6 6 dashes 6 -6

pattern Gravel
description Short strokes in three directions
line angle 20 spacing 5 dashes 2 -4
line angle 75 spacing 7 dashes 1 -5 offset 2
line angle 130 spacing 6 dashes 2 -7 offset 3
