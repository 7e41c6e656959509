// Filters for commands that are about one kind of object: what can be picked besides.
#pragma once

#include "KU/SelectionFilter.h"

class QVxFaceTaskSelectFilter : public ZOxSelectionFilter
{
public:
    QVxFaceTaskSelectFilter();
};

class QVxFeatureTaskSelectFilter : public ZOxSelectionFilter
{
public:
    QVxFeatureTaskSelectFilter();
};

class QVxSketchTaskSelectFilter : public ZOxSelectionFilter
{
public:
    QVxSketchTaskSelectFilter();
};

class QVxBodyTaskSelectFilter : public ZOxSelectionFilter
{
public:
    QVxBodyTaskSelectFilter();
};

// Faces that were picked by their geometry, whichever feature made them.
class QVxAGFaceTaskSelectFilter : public ZOxSelectionFilter
{
public:
    QVxAGFaceTaskSelectFilter();
};
