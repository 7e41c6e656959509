// What commands ask about the closed loops of sketches: those that the user can pick, and whether two picks are the
// same.
#pragma once

#include "KU/Selection.h"
#include "tqu/Interface.h"

#include <memory>

class ZOxSelectionFilter;

// Each document has one.
class QOxProfileUtil : public QOxInterface
{
public:
    // Around the picking. In between loops are found once.
    virtual void Begin() = 0;
    virtual void End() = 0;

    virtual bool IsLoop(const SmartPtr<ZOxSelection>& selection) const = 0;
    virtual bool IsSameLoop(const SmartPtr<ZOxSelection>& selection, const SmartPtr<ZOxSelection>& other) const = 0;
    // The loop for which a picked curve stands; null when none closes there.
    virtual SmartPtr<ZOxSelection> FindLoop(const SmartPtr<ZOxSelection>& curve) = 0;
};
constexpr JAxGUID JAxGuidForQOxProfileUtil = JAxGUID::FromName("QOxProfileUtil");

class QOxProfileUIUtil : public QOxStaticInterface
{
public:
    // Admits the curves of the sketch that is edited, and makes loops of them.
    virtual void AddLoopFilters(ZOxSelectionFilter& filter) = 0;
};
constexpr JAxGUID JAxGuidForQOxProfileUIUtil = JAxGUID::FromName("QOxProfileUIUtil");
