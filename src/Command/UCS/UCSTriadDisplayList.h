// How the triad of a coordinate system looks.
#pragma once

#include "Command/UCS/UCSTriadNode.h"

// Adds its parts to an empty list, in the axes of the triad; see CGUCSTriadNode.
void BuildUCSTriadDisplayList(VOxDisplayList& list, const CGUCSTriadNode::Look& look);
// Gives the parts of such a list the colours of another look.
void UpdateUCSTriadColors(VOxDisplayList& list, const CGUCSTriadNode::Look& look);
