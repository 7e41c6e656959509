// What a document that shows how an assembly comes apart does for the tools that move its parts.
#pragma once

#include "KU/SelectionSet.h"
#include "tqu/Interface.h"

class VOxSelection;

class QOxPresentation : public QOxInterface
{
public:
    struct Keys
    {
        bool isCtrlDown, isShiftDown;
    };

    // Puts into the candidates what the pick means to a tweak, beside what is selected already. False when it means
    // nothing special.
    virtual bool InferTweakSelection(const SmartPtr<VOxSelection>& pick, const SmartPtr<ZOxSelectionSet>& candidates,
                                     const ZOxSelectionSet::List& selected, const Keys& keys) = 0;
};

constexpr JAxGUID JAxGuidForQOxPresentation = JAxGUID::FromName("QOxPresentation");
