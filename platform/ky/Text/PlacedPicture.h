// A picture that lies on the XY plane of a component: an item of the document (ZOxSceneDoc::GetCntrItem) that the user
// has made visible there.
#pragma once

#include "ky/Part/Follower.h"
#include "pkge232/Geometry3d.h"

class KYxPlacedPicture : public KYxFollower
{
    TQU_META(KYxPlacedPicture)

public:
    enum ETransparency : uint32_t
    {
        Opaque = 0,
        MaskColor = 1, // what has that colour isn't seen
        Alpha = 2,     // as the picture itself says
    };
    static constexpr uint32_t kNoMaskColor = 0xFFFFFFFF;

    KYxPlacedPicture();

    uint32_t GetItemNumber() const { return m_itemNumber; }
    void SetItemNumber(uint32_t number) { m_itemNumber = number; }
    void ItemChanged() { m_itemChanges = m_itemChanges + 1; } // it looks different now

    const PkGePoint3d& GetUpperLeft() const { return m_upperLeft; }
    double GetWidth() const { return m_width; }
    double GetHeight() const { return m_height; }
    void Place(const PkGePoint3d& upperLeft, double width, double height);

    // Among pictures that overlap the one with the higher number is seen.
    int GetPriority() const { return m_priority; }
    void SetPriority(int priority) { m_priority = priority; }
    bool IsInFront() const { return m_isInFront; } // of the model, wherever that is
    void SetInFront(bool isInFront) { m_isInFront = isInFront; }

    ETransparency GetTransparency() const { return ETransparency(m_transparency.Get()); }
    void SetTransparency(ETransparency transparency) { m_transparency = transparency; }
    uint32_t GetMaskColor() const { return m_maskColor; } // a COLORREF, or kNoMaskColor
    void SetMaskColor(uint32_t color) { m_maskColor = color; }

    std::wstring Describe() const override;

private:
    void Follow() override {} // it stays where the user has put it

    TQuValue<uint32_t> m_itemNumber{this, 0, "itemNumber"};
    TQuValue<uint32_t> m_itemChanges{this, 0}; // undo takes them back, and the scene follows again
    TQuValue<PkGePoint3d> m_upperLeft{this, {}, "upperLeft"};
    TQuValue<double> m_width{this, 0, "width"}, m_height{this, 0, "height"};
    TQuValue<int32_t> m_priority{this, 0, "priority"};
    TQuValue<bool> m_isInFront{this, false, "isInFront"};
    TQuValue<uint32_t> m_transparency{this, Opaque, "transparency"};
    TQuValue<uint32_t> m_maskColor{this, kNoMaskColor, "maskColor"};
};
