// The base of the nodes that show sketches, in the plane and in space: knows which items show which object.
#pragma once

#include "KU/LineProperties.h"
#include "VOData/DisplayListNode.h"
#include "WyKernel/Node.h"

#include <unordered_map>

class QVxSketchNodeBase : public VOxDisplayListNode
{
    TQU_META(QVxSketchNodeBase)

public:
    virtual void Update() = 0; // shows the sketch as it is now
    bool IsHiddenBelow(const VOxScenePath& above) const override;
    void Select(VOxSelectionContextBase* context) override;
    void Render(VOxRenderContext* context) override;

    // Adds what shows an object of the sketch to the display list, until the next update. An item without a model proxy
    // of its own can't be picked, unless it is a list of those that can.
    void Show(const TQuRef<KYxNode>& object, const TQuRef<VOxDisplayListItem>& item);
    // Those that show the object; of the sketch itself its whole display list.
    std::vector<TQuRef<VOxDisplayListItem>> GetItems(const TQuRef<KYxNode>& object);
    TQuRef<VOxDisplayListItem> LookUp(const TQuRef<KYxNode>& object); // the first of them; empty when none does

    // The handles of a spline show only when they are asked for.
    void AddSplineHandlesToDisplayList(const TQuRef<KYxNode>& spline);
    void RemoveSplineHandlesFromDisplayList();

    virtual bool IsEdited() const = 0; // then nothing hides it

protected:
    explicit QVxSketchNodeBase(const TQuRef<KYxNode>& sketch) : m_object(sketch) {}

    void Clear();
    QVxLinePropertiesData GetLineProperties(const KYxNode& geometry) const; // with which it shows
    // In its colour and weight.
    void ShowGeometry(const TQuRef<KYxNode>& geometry, const TQuRef<VOxDisplayListItem>& item);
    bool ShowsHandlesOf(const TQuRef<KYxNode>& spline) const;

private:
    TQuRef<KYxNode> m_object;
    std::unordered_map<TQuRef<KYxNode>, std::vector<uint32_t>> m_items; // the numbers of those that show an object
    uint32_t m_lastItem = 0;
    std::vector<TQuRef<KYxNode>> m_withHandles;
};
