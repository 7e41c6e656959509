// What other modules offer that has to rest while a command runs: they work only beside the default command.
#pragma once

#include "tqu/Interface.h"

class ZOxSceneDoc;

// Shows and selects the constraints of the sketch that is edited.
class QOxSketchConstraintUtil : public QOxStaticInterface
{
public:
    virtual void SetSuspended(ZOxSceneDoc* document, bool suspended) = 0;
    virtual void SetActive(ZOxSceneDoc* document, bool active) = 0; // the default command runs in a sketch
};

constexpr JAxGUID JAxGuidForQOxSketchConstraintUtil = JAxGUID::FromName("QOxSketchConstraintUtil");

// Removes hidden lines.
class QOxHLRxInterface : public QOxStaticInterface
{
public:
    virtual void SetSuspended(bool suspended) = 0;
};

constexpr JAxGUID JAxGuidForQOxHLRxInterface = JAxGUID::FromName("QOxHLRxInterface");
