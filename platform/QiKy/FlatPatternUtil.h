// What other modules may ask about the flat patterns of sheet-metal parts. The module that makes them offers it.
#pragma once

#include "tqu/Interface.h"

class ZOxSceneDoc;

class QOxFlatPatternUtil : public QOxStaticInterface
{
public:
    virtual bool IsEditingFlatPattern(const ZOxSceneDoc* document) const = 0;
    virtual bool IsShowingFlatPattern(const ZOxSceneDoc* document) const = 0; // instead of the folded model
};

constexpr JAxGUID JAxGuidForQOxFlatPatternUtil = JAxGUID::FromName("QOxFlatPatternUtil");
