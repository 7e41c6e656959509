// What developers can switch on to see the geometry behind a document's data.
#pragma once

#include "tqu/Interface.h"

class QOxDebugDmHighlightGeom : public QOxInterface
{
public:
    virtual void Begin() = 0;
    virtual void End() = 0;
};

constexpr JAxGUID JAxGuidForQOxDebugDmHighlightGeom = JAxGUID::FromName("QOxDebugDmHighlightGeom");
