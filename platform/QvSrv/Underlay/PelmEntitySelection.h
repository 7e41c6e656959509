// Selections of what an underlaid drawing shows.
#pragma once

#include "QvSrv/Selection/Part/PartSelectionBase.h"
#include "QvVoObjects/PelmEntityNode.h"

// What all of them know. The path ends with the node, and the point is in its coordinates.
class QVxPelmSelection : public QIxPartSelectionBase
{
public:
    const TQuRef<QVxPelmEntityNode>& GetNode() const { return m_node; }
    TQuRef<KYxKdrUnderlayGenerator> GetGenerator() const { return m_node ? m_node->GetGenerator() : nullptr; }
    const TQuRef<VOxDisplayListItem>& GetCursorHitItem() const { return m_hitItem; }

    bool IsHealthy() const override;
    using QIxPartSelectionBase::IsEqual;
    bool IsEqual(const SmartPtr<VOxSelection>& other) const override;
    void Draw(VOxGraphicsContext* context, bool isPreview) override;
    BBox BoundingBox() const override;

protected:
    QVxPelmSelection(const TQuRef<QVxPelmEntityNode>& node, std::vector<TQuRef<VOxDisplayListItem>> items,
                     const TQuRef<VOxDisplayListItem>& hitItem, const VOxScenePath& path, const PkGePoint3d& point);

    const std::vector<TQuRef<VOxDisplayListItem>>& GetAllItems() const { return m_items; }
    std::wstring GetNameInModel() const override; // the underlay, and the number of the entity that was hit

private:
    TQuRef<QVxPelmEntityNode> m_node;
    std::vector<TQuRef<VOxDisplayListItem>> m_items; // that are selected
    TQuRef<VOxDisplayListItem> m_hitItem;
};

class QVxPelmEntityNodeSelectionBase : public QVxPelmSelection
{
    DECLARE_SELECTION(QVxPelmSelection)

public:
    // The item is the selected one: a whole display list, or a piece of one.
    QVxPelmEntityNodeSelectionBase(const TQuRef<QVxPelmEntityNode>& node, const TQuRef<VOxDisplayListItem>& item,
                                   const TQuRef<VOxDisplayListItem>& hitItem, const VOxScenePath& path,
                                   const PkGePoint3d& point);

    TQuRef<VOxDisplayListItem> GetItem() const { return GetAllItems().front(); }
    static TQuRef<VOxDisplayListItem> GetLeafDisplayListItem(TQuRef<VOxDisplayListItem> item); // the first in the lists

    // Leaves out of the highlight what a crop has shortened.
    void FilterInvalidItems() const { m_hidesCutItems = true; }

    std::unique_ptr<PkGeEntity3d> AllocPkGeRep() const override;
    void Draw(VOxGraphicsContext* context, bool isPreview) override;

private:
    mutable bool m_hidesCutItems = false;
};

// A whole entity.
class QVxPelmEntityNodeSelection : public QVxPelmEntityNodeSelectionBase
{
    DECLARE_SELECTION(QVxPelmEntityNodeSelectionBase)

public:
    using QVxPelmEntityNodeSelectionBase::QVxPelmEntityNodeSelectionBase;
};

class QVxPelmPointSelection : public QVxPelmEntityNodeSelectionBase
{
    DECLARE_SELECTION(QVxPelmEntityNodeSelectionBase)

public:
    using QVxPelmEntityNodeSelectionBase::QVxPelmEntityNodeSelectionBase;
};

class QVxPelmCurveSelection : public QVxPelmEntityNodeSelectionBase
{
    DECLARE_SELECTION(QVxPelmEntityNodeSelectionBase)

public:
    using QVxPelmEntityNodeSelectionBase::QVxPelmEntityNodeSelectionBase;
};

// An end or the middle of a line. It is picked as the curve too, or a line couldn't be taken near its ends.
class QVxPelmLinePointSelection : public QVxPelmCurveSelection
{
    DECLARE_SELECTION(QVxPelmCurveSelection)

public:
    enum EType : uint32_t
    {
        Start = 0,
        Middle = 1,
        End = 2,
    };

    QVxPelmLinePointSelection(const TQuRef<QVxPelmEntityNode>& node, const TQuRef<VOxDisplayListItem>& line,
                              const TQuRef<VOxDisplayListItem>& hitItem, const VOxScenePath& path, EType type,
                              const PkGePoint3d& point);

    using QVxPelmCurveSelection::IsEqual;
    bool IsEqual(const SmartPtr<VOxSelection>& other) const override;
    std::unique_ptr<PkGeEntity3d> AllocPkGeRep() const override; // the point

private:
    EType m_type;
};

// One segment of an entity that has several.
class QVxPelmComplexEntitySegmentSelection : public QVxPelmEntityNodeSelectionBase
{
    DECLARE_SELECTION(QVxPelmEntityNodeSelectionBase)

public:
    using QVxPelmEntityNodeSelectionBase::QVxPelmEntityNodeSelectionBase;
};

class QVxPelmBlockRefSelection : public QVxPelmEntityNodeSelectionBase
{
    DECLARE_SELECTION(QVxPelmEntityNodeSelectionBase)

public:
    using QVxPelmEntityNodeSelectionBase::QVxPelmEntityNodeSelectionBase;
};

// Curves that hang together.
class QVxPelmLoopSelection : public QVxPelmSelection
{
    DECLARE_SELECTION(QVxPelmSelection)

public:
    QVxPelmLoopSelection(const TQuRef<QVxPelmEntityNode>& node, std::vector<TQuRef<VOxDisplayListItem>> curves,
                         const TQuRef<VOxDisplayListItem>& hitItem, const VOxScenePath& path, const PkGePoint3d& point);

    const std::vector<TQuRef<VOxDisplayListItem>>& GetItems() const { return GetAllItems(); }
};
