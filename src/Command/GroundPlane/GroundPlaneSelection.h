// Edges and corners of the plane under the model, as they are picked while it is edited.
#pragma once

#include "Scene/Selector/FilterItem.h"
#include "Scene/Work/GripSelector.h"

class QVxGroundPlaneSelection : public VOxSelection
{
    DECLARE_SELECTION(VOxSelection)

public:
    // The items of the picture. The corners follow each other about the plane, and each edge begins at the corner of
    // the same place in the row.
    enum EItem : uint32_t
    {
        LeftEdge = 0,
        UpperEdge = 1,
        RightEdge = 2,
        LowerEdge = 3,
        LowerLeftCorner = 4,
        UpperLeftCorner = 5,
        UpperRightCorner = 6,
        LowerRightCorner = 7,
        ItemCount = 8
    };

    QVxGroundPlaneSelection(const VOxScenePath& path, const PkGePoint3d& point, const TQuRef<VOxDisplayListItem>& item)
        : VOxSelection(path, point), m_item(item)
    {
    }

    EItem GetItemId() const; // ItemCount once the picture is gone

    // All parts are the same plane: of those that one pick hits, the corner counts.
    using VOxSelection::IsEqual;
    bool IsEqual(const SmartPtr<VOxSelection>& other) const override;
    void Draw(VOxGraphicsContext* context, bool isPreview) override;
    BBox BoundingBox() const override;

private:
    TQuRef<VOxDisplayListItem> m_item;
};

class QVxGroundPlaneBoundarySelector : public QVxGripSelector<QVxGroundPlaneSelection>
{
public:
    QVxGroundPlaneBoundarySelector() : QVxGripSelector(QVxGroundPlaneSelection::LowerLeftCorner) {}

protected:
    SmartPtr<QVxGroundPlaneSelection> Make(VOxDisplayListItem& item, const VOxScenePath& path,
                                           const PkGePoint3d& point) override
    {
        return MakeCounted<QVxGroundPlaneSelection>(path, point, TQuRef<VOxDisplayListItem>(&item));
    }
};

class QVxGroundPlaneBoundaryFilter : public QVxFilterItemFor<QVxGroundPlaneSelection>
{
public:
    enum ESubType : uint32_t
    {
        Edges = 1,
        Corners = 2,
        AnyPart = 3,
    };

    explicit QVxGroundPlaneBoundaryFilter(uint32_t subtypes = AnyPart);

protected:
    bool Admits(const QVxGroundPlaneSelection& part) override;
};
