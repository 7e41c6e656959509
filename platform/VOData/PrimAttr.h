// Attributes of the items of a display list: how a piece of a node is drawn and whether it can be picked.
#pragma once

#include "JOData/LineStyle.h"
#include "JOData/Material.h"
#include "VOData/PickVolume.h"
#include "Windows/SmartPtr.h"
#include "tqu/MetaType.h"

#include <array>

class JOxDrawTarget;
struct JOxViewTransform;

class VOxPrimitiveAttr : public CountedObj, public TQuVMeta
{
    TQU_META(VOxPrimitiveAttr)

public:
    enum EType : int
    {
        ColorMaterial = 2,
        LineStyle = 4,
        DepthRange = 8,
        DepthPriority = 9,
        NonScalable = 10,
        Billboard = 11,
        Visibility = 12,
        Selectable = 13,
        MultiPass = 18,
        MeshAspects = 20,
        FaceCulling = 21,
        TransparencyOverride = 23,
        TextureType = 26,
        TypeCount = 32,
    };

    EType GetType() const { return m_type; }
    // Of two attributes of one type the stronger counts, among equals the one nearer to the item.
    int GetPriority() const { return m_priority; }
    void SetPriority(int priority) { m_priority = priority; }

protected:
    VOxPrimitiveAttr(EType type, int priority) : m_type(type), m_priority(priority) {}

private:
    EType m_type;
    int m_priority;
};

class VOxVisibilityPrimAttr : public VOxPrimitiveAttr
{
public:
    explicit VOxVisibilityPrimAttr(bool visible, int priority = 0)
        : VOxPrimitiveAttr(Visibility, priority), m_visible(visible)
    {
    }

    bool IsVisible() const { return m_visible; }
    void SetVisible(bool visible) { m_visible = visible; }

private:
    bool m_visible;
};

class VOxSelectablePrimAttr : public VOxPrimitiveAttr
{
public:
    explicit VOxSelectablePrimAttr(bool selectable, int priority = 0)
        : VOxPrimitiveAttr(Selectable, priority), m_selectable(selectable)
    {
    }

    bool IsSelectable() const { return m_selectable; }
    void SetSelectable(bool selectable) { m_selectable = selectable; }

private:
    bool m_selectable;
};

// The colour of lines, markers and texts and the material of surfaces.
class VOxColorMaterialPrimAttr : public VOxPrimitiveAttr
{
public:
    explicit VOxColorMaterialPrimAttr(const JOxColor& color, int priority = 0)
        : VOxColorMaterialPrimAttr(JOxMaterial(color), priority)
    {
    }
    explicit VOxColorMaterialPrimAttr(const JOxMaterial& material, int priority = 0)
        : VOxPrimitiveAttr(ColorMaterial, priority), m_material(material)
    {
    }

    const JOxColor& GetColor() const { return m_material.GetColor(); }
    void SetColor(const JOxColor& color) { m_material.SetColor(color); }
    const JOxMaterial& GetMaterial() const { return m_material; }

private:
    JOxMaterial m_material;
};

class VOxLineStylePrimAttr : public VOxPrimitiveAttr
{
public:
    explicit VOxLineStylePrimAttr(const JOxLineStyle& style, int priority = 0)
        : VOxPrimitiveAttr(LineStyle, priority), style(style)
    {
    }

    const JOxLineStyle style;
};

// Where in the depth of the view something is drawn: 0 is in front of everything, 1 behind.
class VOxDepthRangePrimAttr : public VOxPrimitiveAttr
{
public:
    VOxDepthRangePrimAttr(double nearest, double farthest, int priority = 0)
        : VOxPrimitiveAttr(DepthRange, priority), nearest(nearest), farthest(farthest)
    {
    }

    const double nearest, farthest;
};

// Wins over what has a lower one and lies at the same depth.
class VOxDepthPriorityPrimAttr : public VOxPrimitiveAttr
{
public:
    explicit VOxDepthPriorityPrimAttr(int depthPriority, int priority = 0)
        : VOxPrimitiveAttr(DepthPriority, priority), depthPriority(depthPriority)
    {
    }

    const int depthPriority;
};

// Whether surfaces that turn away from the viewer get an outline there.
class VOxMeshAspectsPrimAttr : public VOxPrimitiveAttr
{
public:
    explicit VOxMeshAspectsPrimAttr(bool hasOutline, int priority = 0)
        : VOxPrimitiveAttr(MeshAspects, priority), hasOutline(hasOutline)
    {
    }

    const bool hasOutline;
};

// Whether surfaces can be seen from inside too.
class VOxFaceCullingPrimAttr : public VOxPrimitiveAttr
{
public:
    explicit VOxFaceCullingPrimAttr(bool hasBacks, int priority = 0)
        : VOxPrimitiveAttr(FaceCulling, priority), hasBacks(hasBacks)
    {
    }

    const bool hasBacks;
};

// Keeps the size on the screen: a length of `extent` about the anchor is so many pixels long.
class VOxNonScalablePrimAttr : public VOxPrimitiveAttr
{
public:
    VOxNonScalablePrimAttr(double pixels, const PkGePoint3d& anchor, double extent, int priority = 0)
        : VOxPrimitiveAttr(NonScalable, priority), m_pixels(pixels), m_anchor(anchor), m_extent(extent)
    {
    }

    PkGeMatrix3d GetMatrix(const VOxPixelLength& pixel) const;

private:
    double m_pixels;
    PkGePoint3d m_anchor;
    double m_extent;
};

// Turns what lies in the XY plane about the anchor towards the viewer, with Y up.
class VOxBillboardPrimAttr : public VOxPrimitiveAttr
{
public:
    explicit VOxBillboardPrimAttr(const PkGePoint3d& anchor, int priority = 0)
        : VOxPrimitiveAttr(Billboard, priority), m_anchor(anchor)
    {
    }

    // In coordinates that the matrix places in the scene.
    virtual PkGeMatrix3d GetMatrix(const JOxViewTransform& view, const PkGeMatrix3d& toScene) const;
    virtual bool StaysInPlane() const { return false; }

protected:
    const PkGePoint3d m_anchor;
};

// Leaves it in its plane. Seen from behind or upside down it is turned over there, so that letters can be read.
class VOxTwoSidedPrimAttr : public VOxBillboardPrimAttr
{
public:
    using VOxBillboardPrimAttr::VOxBillboardPrimAttr;

    PkGeMatrix3d GetMatrix(const JOxViewTransform& view, const PkGeMatrix3d& toScene) const override;
    bool StaysInPlane() const override { return true; }
};

// How much of the colours shows, whatever they say themselves: so much, or so many times as much as they say.
class VOxTransparencyOverridePrimAttr : public VOxPrimitiveAttr
{
public:
    VOxTransparencyOverridePrimAttr(float alpha, bool isRelative, int priority = 0)
        : VOxPrimitiveAttr(TransparencyOverride, priority), alpha(alpha), isRelative(isRelative)
    {
    }

    const float alpha;
    const bool isRelative;
};

class VOxPrimAttrStack : public CountedObj
{
public:
    void Push(const SmartPtr<VOxPrimitiveAttr>& attribute) { m_attributes.push_back(attribute); }
    void Remove(const SmartPtr<VOxPrimitiveAttr>& attribute) { std::erase(m_attributes, attribute); }
    void RemoveAll() { m_attributes.clear(); }

    SmartPtr<VOxPrimitiveAttr> Find(int type) const; // the one that counts, or null
    const std::vector<SmartPtr<VOxPrimitiveAttr>>& GetAttrs() const { return m_attributes; }

private:
    std::vector<SmartPtr<VOxPrimitiveAttr>> m_attributes;
};

// Draws something several times, each time with further attributes.
class VOxMultiPassPrimAttr : public VOxPrimitiveAttr
{
public:
    explicit VOxMultiPassPrimAttr(std::vector<SmartPtr<VOxPrimAttrStack>> passes, int priority = 0)
        : VOxPrimitiveAttr(MultiPass, priority), passes(std::move(passes))
    {
    }

    const std::vector<SmartPtr<VOxPrimAttrStack>> passes;
};

// The attributes that hold where a drawing or a pick has come to.
class VOxPrimAttrCtx
{
public:
    void Push(const SmartPtr<VOxPrimitiveAttr>& attribute);
    void Pop(); // takes back the last push
    void Push(const VOxPrimAttrStack& attributes);

    size_t GetDepth() const { return m_replaced.size(); }
    void PopTo(size_t depth);

    const VOxPrimitiveAttr* Find(int type) const { return m_current[type].get(); }
    bool IsVisible() const;
    void Apply(JOxDrawTarget& target) const; // sets what the attributes say, and leaves the rest as it is

    // While this is on, items can be picked that say that they can't.
    static bool GetForceSelectable();
    static void SetForceSelectable(bool force);

private:
    std::array<SmartPtr<VOxPrimitiveAttr>, VOxPrimitiveAttr::TypeCount> m_current;
    std::vector<std::pair<int, SmartPtr<VOxPrimitiveAttr>>> m_replaced; // by each push, with its type
};
