// Nodes that show the signs of a stored feature's arguments in front of the model, and let the user pick them.
#pragma once

#include "QvVoObjects/Sketch/SketchNode.h"
#include "VOData/DLSelection.h"
#include "VOData/DisplayListSelector.h"
#include "VOData/FilterItem.h"

class QVxPlacementInterfaceCtx;

class QVxTRHintPreviewNode : public VOxDisplayListNode
{
    TQU_META(QVxTRHintPreviewNode)

public:
    enum EKind : uint8_t
    {
        WithFeature = 0, // moves with it
        InPlacement = 1, // stands in the frame into which it is placed
    };

    QVxTRHintPreviewNode(QVxPlacementInterfaceCtx* placement, EKind kind);

    EKind GetKind() const { return m_kind; }

    // --- For other modules
    QVxPlacementInterfaceCtx* GetPlacement() const { return m_placement; }

private:
    QVxPlacementInterfaceCtx* const m_placement;
    const EKind m_kind;
};

class QVxTRHintPreviewSelector : public VOxDisplayListSelector
{
public:
    bool OnSelectFilterTest(ZOxSelectionFilter* filter, VOxScenePath& path) override;
    using VOxDisplayListSelector::OnSelection;
    bool OnSelection(SmartPtr<VOxSelection>* selection, VOxDisplayListItem* item, VOxScenePath& path,
                     ZOxSelectionFilter* filter, PkGePoint3d& point) override;
};

// A sign, or the list of what belongs to another item.
class QVxTRHintPreviewSelection : public VOxDLSelection
{
    DECLARE_SELECTION(VOxSelection)

public:
    QVxTRHintPreviewSelection(const VOxScenePath& path, const PkGePoint3d& point,
                              const TQuRef<VOxDisplayListItem>& item)
        : VOxDLSelection(path, point), m_item(item)
    {
    }

    TQuRef<VOxDisplayListItem> GetDlItem() const // empty once it is gone
    {
        return m_item ? m_item : TQuRef<VOxDisplayListItem>();
    }

    using VOxDLSelection::IsEqual;
    bool IsEqual(const SmartPtr<VOxSelection>& other) const override;
    void OnDraw(VOxGraphicsContext* context, bool isPreview) override;
    BBox BoundingBox() const override;

private:
    TQuRef<VOxDisplayListItem> m_item;
};

class QVxTRHintPreviewSelectFilterItem : public VOxTypeFilterItem
{
public:
    QVxTRHintPreviewSelectFilterItem() : VOxTypeFilterItem(typeid(QVxTRHintPreviewSelection), 0, true) {}

    using VOxTypeFilterItem::Qualify;
    bool Qualify(const SmartPtr<VOxSelection>& selection) override
    {
        return IsActive() && selection && selection->IsA<QVxTRHintPreviewSelection>();
    }
    using VOxTypeFilterItem::GetString;
    bool GetString(CString& text) override;
};

// Shows a sketch of the feature where it is going to stand.
class QVxSketchPreviewNode : public WUxSketchNode
{
    TQU_META(QVxSketchPreviewNode)

public:
    explicit QVxSketchPreviewNode(const TQuRef<KYxPlanarSketch>& sketch);
    ~QVxSketchPreviewNode() override;

    void Update() override; // the sketch may have got another value

    static TQuRef<QVxSketchPreviewNode> Find(const TQuRef<KYxPlanarSketch>& sketch); // the oldest that shows it
};
