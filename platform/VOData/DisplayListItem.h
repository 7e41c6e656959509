// The items of a display list: what a node looks like, piece by piece.
#pragma once

#include "Windows/SmartPtr.h"
#include "pkge232/BBox.h"
#include "tqu/IDed.h"

class JOxDrawTarget;
class VOxDisplayList;
class VOxDLContext;
class VOxDLSelectionContext;
class VOxFrustumContext;
class VOxGraphicsContext;
class VOxPrimAttrCtx;
class VOxPrimAttrStack;
class VOxPrimitiveAttr;

// Leads from an item to the model object that it shows.
class VOxModelProxy : public CountedObj, public TQuVMeta
{
    TQU_META(VOxModelProxy)
};

class VOxDisplayListItem : public TQuIDed
{
    TQU_META(VOxDisplayListItem)

public:
    VOxDisplayListItem();
    ~VOxDisplayListItem() override;

    TQuRef<VOxDisplayList> GetOwner() const { return m_owner; } // the list that holds it
    uint32_t GetId() const { return m_id; }                     // under which the list holds it

    // From the item's coordinates to the node's: the transforms of the lists around it. False when there is none.
    bool GetNetXform(PkGeMatrix3d& matrix) const;
    // The same to the coordinates in which the node lies, with the place that each view gives to what keeps its size on
    // the screen.
    PkGeMatrix3d GetXformInView(const VOxGraphicsContext& graphics, const PkGeMatrix3d& node) const;

    SmartPtr<VOxPrimAttrStack> GetAttributes(bool create = false);
    bool HasAttributes() const { return m_attributes.get() != nullptr; }
    void SetAttributes(const SmartPtr<VOxPrimAttrStack>& attributes);
    void PushAttribute(const SmartPtr<VOxPrimitiveAttr>& attribute);
    SmartPtr<VOxPrimitiveAttr> FindAttribute(int type) const;

    const SmartPtr<VOxModelProxy>& GetModelProxy() const { return m_proxy; }
    void SetModelProxy(const SmartPtr<VOxModelProxy>& proxy);

    // Draws the item with its attributes; the draw target is set up for the coordinates around it.
    void DrawInContext(VOxGraphicsContext* graphics, VOxPrimAttrCtx* attributes, int flags = 0);

    virtual BBox BoundingBox(VOxDLContext* context) = 0;    // in the item's coordinates; without a context for no view
    virtual BBox BoundingBoxInWorld(VOxDLContext* context); // in the node's
    virtual bool IsViewDependent();                         // its place or size depends on the view
    // In the scene, as the view shows it. The matrix leads there from the coordinates around the item.
    virtual BBox GetBoxInView(const VOxGraphicsContext& graphics, const PkGeMatrix3d& toScene);

    // What a pick can tell of the item without looking at it.
    enum class EShape : uint8_t
    {
        Any,
        Surface,  // the pick line must meet it, coming near isn't enough
        BodyEdge, // see VOxDisplayListSelector::SelectsBodyEdges
    };
    virtual EShape GetShape() const { return EShape::Any; }

    virtual void Prefetch() const {} // what OnQualify is going to read beside the item

    // Whether the pick line meets the item, and where. The context collects all points if there are several.
    virtual bool OnQualify(VOxDLSelectionContext* context, PkGePoint3d& hit) = 0;
    // Whether a part of the item lies behind the rectangle of the pick; gives a point of that part.
    virtual bool OnQualifyWindow(const VOxFrustumContext& frustum, PkGePoint3d& hit);

    virtual TQuRef<VOxDisplayListItem> Clone(TQuSegment* /*segment*/) { return {}; } // empty: can't be copied

    virtual void AddToDump(std::vector<std::pair<std::wstring, std::wstring>>& values) const;
    void Dump_Attributes(TQuDumpAttrs& attributes) const override; // with those values

protected:
    friend class VOxDLSelectionContext;

    // Tests the item and offers it to the selector when the pick hits it.
    virtual void OnSelect(VOxDLSelectionContext& context, bool isWholeInside);
    virtual void OnDraw(VOxGraphicsContext* graphics, VOxPrimAttrCtx* attributes) = 0;

    void Changed(); // the item looks different now

private:
    friend class VOxDisplayList;

    PkGeMatrix3d Place(const VOxGraphicsContext& graphics, const PkGeMatrix3d& around) const;
    void TakeAttributes(const SmartPtr<VOxPrimAttrStack>& attributes);

    TQuRef<VOxDisplayList> m_owner;
    uint32_t m_id = 0;
    SmartPtr<VOxPrimAttrStack> m_attributes;
    SmartPtr<VOxModelProxy> m_proxy;
};
