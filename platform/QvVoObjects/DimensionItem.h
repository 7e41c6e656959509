// Dimensions in display lists. Item 0 is the text, then come extension lines, dimension line and arrowheads.
#pragma once

#include "VOData/DisplayList.h"
#include "Ze/DimState.h"

class QVxFeatureDimensionStateAttr;

// While one lives that hides, dimensions in display lists are neither drawn nor picked.
class QVxWithoutDimensions
{
public:
    explicit QVxWithoutDimensions(bool hide) : m_before(std::exchange(s_areHidden, s_areHidden || hide)) {}
    QVxWithoutDimensions(const QVxWithoutDimensions&) = delete;
    ~QVxWithoutDimensions() { s_areHidden = m_before; }

    static bool AreHidden() { return s_areHidden; }

private:
    static bool s_areHidden;
    const bool m_before;
};

class QVxBaseStateDimensionItem : public VOxDisplayList
{
    TQU_META(QVxBaseStateDimensionItem)

public:
    explicit QVxBaseStateDimensionItem(const TQuRef<QVxDimensionStateBase>& state) : m_state(state) {}

    const TQuRef<QVxDimensionStateBase>& GetDimensionState() const { return m_state; }
    // Shows the state as it is now. What is hit leads to the same model object as the whole item.
    void BuildDisplayList();

protected:
    void DrawItems(VOxGraphicsContext* graphics, VOxPrimAttrCtx* attributes) override;
    void OnSelect(VOxDLSelectionContext& context, bool isWholeInside) override;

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
