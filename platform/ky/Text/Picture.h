// A picture in a sketch. It is shown by an item of the document, and fills a frame of four lines.
#pragma once

#include "ky/Sketch/Constraint2.h"
#include "pkge232/Geometry3d.h"

class KYxPictureFrameConstraint;

class KYxPicture : public KYxNode
{
    TQU_META(KYxPicture)

public:
    KYxPicture();

    static TQuRef<KYxPicture> Create(KYxPlanarSketch& sketch, uint32_t itemNumber, const PkGePoint2d& upperLeft,
                                     double width, double height);

    uint32_t GetItemNumber() const { return m_itemNumber; } // see ZOxSceneDoc::GetCntrItem
    TQuRef<KYxPictureFrameConstraint> GetFrame() const;
    TQuRef<KYxPlanarSketch> GetSketch() const;

    PkGePoint2d GetPosition() const; // of the upper left corner
    double GetWidth() const;
    double GetHeight() const;
    PkGeMatrix3d GetPlacement() const; // from the picture's coordinates to the sketch's: it hangs below its X axis

private:
    TQuValue<uint32_t> m_itemNumber{this, 0, "itemNumber"};
};

// Four lines around a picture, from its upper left corner on clockwise. They stay a rectangle.
class KYxPictureFrameConstraint : public KYxConstraint2
{
    TQU_META(KYxPictureFrameConstraint)

public:
    KYxPictureFrameConstraint();

    TQuRef<KYxPicture> GetPicture() const;
    std::vector<TQuRef<KYxPoint2>> GetCorners() const;

    std::wstring Describe() const override;
    void AddTo(kyx::SketchSystem& system) const override;

protected:
    bool IsWhole() const override;
};
