// Hang on what has a dimension, and know how it is drawn. They aren't saved.
#pragma once

#include "QvVoObjects/DimensionItem.h"
#include "WyKernel/Object.h"
#include "ky/Sketch/Constraint2.h"

// On a dimension of a plane sketch, or a base of those elsewhere.
class QVxDimensionStateAttr : public KYxAttribute
{
    TQU_META(QVxDimensionStateAttr)

public:
    explicit QVxDimensionStateAttr(const KYxFeatureDimInfo& info) { Update(info); }

    // Takes over where the dimension is now.
    void Update(const KYxFeatureDimInfo& info);

    const KYxFeatureDimInfo& GetInfo() const { return m_info; }
    TQuRef<ZExDimState> GetDimensionState() const { return TQuRef<ZExDimState>(m_state.get()); }

    // --- For other modules
    const std::vector<PkGePoint3d>& GetAnchorPoints() const { return m_info.anchors; }

private:
    KYxFeatureDimInfo m_info;
    std::unique_ptr<ZExDimState> m_state; // the same one for good
};

// On a feature, or on a dimension of a sketch in space.
class QVxFeatureDimensionStateAttr : public QVxDimensionStateAttr
{
    TQU_META(QVxFeatureDimensionStateAttr)

public:
    QVxFeatureDimensionStateAttr(const TQuRef<KYxNode>& node, const KYxFeatureDimInfo& info)
        : QVxDimensionStateAttr(info), m_node(node)
    {
    }

    const TQuRef<KYxNode>& GetNode() const { return m_node; } // that it hangs on
    const TQuRef<KYxReal>& GetParameter() const { return GetInfo().parameter; }
    const PkGeMatrix3d& GetFrame() const { return GetInfo().frame; }
    TQuRef<QVxFeatureDimensionItem> GetItem() const { return m_item; } // that shows it, if any does

private:
    friend class QVxFeatureDimensionItem;

    TQuRef<KYxNode> m_node;
    TQuRef<QVxFeatureDimensionItem> m_item;
};

// Leads from what is drawn to a dimension of a plane sketch.
class QVxDimensionModelProxy : public VOxModelProxy
{
public:
    explicit QVxDimensionModelProxy(const TQuRef<KYxDimensionConstraint2>& dimension) : m_dimension(dimension) {}

    const TQuRef<KYxDimensionConstraint2>& GetDimension() const { return m_dimension; }

private:
    TQuRef<KYxDimensionConstraint2> m_dimension;
};

class QVxFeatureDimensionModelProxy : public VOxModelProxy
{
public:
    explicit QVxFeatureDimensionModelProxy(const TQuRef<QVxFeatureDimensionStateAttr>& attribute)
        : m_attribute(attribute)
    {
    }

    const TQuRef<QVxFeatureDimensionStateAttr>& GetFeatureDimensionAttr() const { return m_attribute; }
    TQuRef<QVxFeatureDimensionItem> GetDlItem() const { return m_attribute ? m_attribute->GetItem() : nullptr; }

private:
    TQuRef<QVxFeatureDimensionStateAttr> m_attribute;
};
