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

// Faces of the bodies that a collector holds.
class QVxAGFaceTaskSelectFilter : public ZOxSelectionFilter
{
public:
    QVxAGFaceTaskSelectFilter();
};

// All that a collector holds.
class QVxAGGroupTaskSelectFilter : public ZOxSelectionFilter
{
public:
    QVxAGGroupTaskSelectFilter();
};

class QVxAGWireTaskSelectFilter : public ZOxSelectionFilter
{
public:
    QVxAGWireTaskSelectFilter();
};

class QVxAnnotationTaskSelectFilter : public ZOxSelectionFilter
{
public:
    QVxAnnotationTaskSelectFilter();
};

class QVxTSFaceTaskSelectFilter : public ZOxSelectionFilter
{
public:
    QVxTSFaceTaskSelectFilter();
};
