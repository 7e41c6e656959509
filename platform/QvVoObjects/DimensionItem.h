// Dimensions in display lists. Item 0 is the text, then come extension lines, dimension line and arrowheads.
#pragma once

#include "VOData/DisplayList.h"
#include "Ze/DimState.h"

class QVxFeatureDimensionStateAttr;

class QVxBaseStateDimensionItem : public VOxDisplayList
{
    TQU_META(QVxBaseStateDimensionItem)

public:
    explicit QVxBaseStateDimensionItem(const TQuRef<QVxDimensionStateBase>& state) : m_state(state) {}

    const TQuRef<QVxDimensionStateBase>& GetDimensionState() const { return m_state; }
    // Shows the state as it is now. What is hit leads to the same model object as the whole item.
    void BuildDisplayList();

private:
    TQuRef<QVxDimensionStateBase> m_state;
};

// A dimension of something that is being placed.
class QVxPlacementDimensionItem : public QVxBaseStateDimensionItem
{
    TQU_META(QVxPlacementDimensionItem)

public:
    explicit QVxPlacementDimensionItem(const TQuRef<ZExDimState>& state) : QVxBaseStateDimensionItem(state) {}

    TQuRef<ZExDimState> GetDimState() const { return TQuRefCast<ZExDimState>(GetDimensionState()); }
};

class QVxHolePlacementDimensionItem : public QVxPlacementDimensionItem
{
    TQU_META(QVxHolePlacementDimensionItem)

public:
    using QVxPlacementDimensionItem::QVxPlacementDimensionItem;
};

// A dimension of a feature, or of a sketch in space.
class QVxFeatureDimensionItem : public QVxBaseStateDimensionItem
{
    TQU_META(QVxFeatureDimensionItem)

public:
    explicit QVxFeatureDimensionItem(const TQuRef<QVxFeatureDimensionStateAttr>& attribute);

    const TQuRef<QVxFeatureDimensionStateAttr>& GetFeatureDimensionAttr() const { return m_attribute; }

private:
    TQuRef<QVxFeatureDimensionStateAttr> m_attribute;
};
