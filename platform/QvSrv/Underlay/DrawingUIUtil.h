// What the module of drawing documents does for others. It may be missing.
#pragma once

#include "tqu/Interface.h"

class QVxPelmEntityNode;

class QOxDrawingUIUtil : public QOxStaticInterface
{
public:
    virtual void SetSelector(QVxPelmEntityNode& node) = 0; // makes what a drawing document shows pickable
};

constexpr JAxGUID JAxGuidForQOxDrawingUIUtil = JAxGUID::FromName("QOxDrawingUIUtil");
