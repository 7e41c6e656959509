// What other modules may ask about the flat patterns of sheet-metal parts. The module that makes them offers it.
#pragma once

#include "ZOSrv/ChangeRequest.h"
#include "tqu/Interface.h"
#include "tqu/Ref.h"

class TQuDatabase;
class VOxSelection;
class ZOxSceneDoc;

class QOxFlatPatternUtil : public QOxStaticInterface
{
public:
    virtual bool IsEditingFlatPattern(const ZOxSceneDoc* document) const = 0;
    virtual bool IsShowingFlatPattern(const ZOxSceneDoc* document) const = 0; // instead of the folded model
    virtual bool IsFlatPattern(const VOxSelection&) const { return false; }
    virtual TQuRef<TQuIDed> GetFlatPattern(const TQuDatabase&) const { return {}; } // the feature that makes it
    // Whether the flat pattern follows its part only when the user asks for it.
    virtual bool IsUpdateDeferred(const TQuDatabase&) const { return false; }
    virtual SmartPtr<ZOxChangeRequest> NewDeferUpdateRequest(bool /*isDeferred*/) const { return {}; }
};

constexpr JAxGUID JAxGuidForQOxFlatPatternUtil = JAxGUID::FromName("QOxFlatPatternUtil");
