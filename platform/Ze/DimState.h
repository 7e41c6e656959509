// How dimensions look: extension lines, a dimension line with arrowheads, and a text that the user can move.
#pragma once

#include "Ze/Annotation/DimBoxState.h"
#include "Ze/DimensionRoom.h"
#include "ky/Part/FeatureDimInfo.h"

#include <memory>

class VOxDisplayList;
class VOxDisplayListItem;

std::wstring ZExGetSignOfSize(KYxFeatureDimInfo::EKind kind); // in front of it: "Ø", "R", or nothing

// A dimension as it is drawn. All points lie in the XY plane of its frame.
class QVxDimensionStateBase : public TQuIDed
{
    TQU_META(QVxDimensionStateBase)

public:
    const PkGeMatrix3d& GetFrame() const { return m_frame; } // in the coordinates around the dimension
    void SetFrame(const PkGeMatrix3d& frame) { m_frame = frame; }
    const PkGePoint3d& GetTextPoint() const { return m_textPoint; } // the middle of the text
    void SetTextPoint(const PkGePoint3d& point) { m_textPoint = point; }
    const std::vector<PkGePoint3d>& GetAnchorPoints() const { return m_anchorPoints; } // see KYxFeatureDimInfo
    void SetAnchorPoints(std::vector<PkGePoint3d> points) { m_anchorPoints = std::move(points); }

    // Puts the dimension into a plane. The points are given in the coordinates around the dimension, and are brought
    // onto the plane.
    void PlaceIn(const PkGePlane& plane, std::vector<PkGePoint3d> anchorPoints, const PkGePoint3d& textPoint);
    void Place(const KYxFeatureDimInfo& place);

    // A copy that follows the cursor while this one stays as it is.
    virtual std::unique_ptr<QVxDimensionStateBase> GetEditableState() const = 0;
    // Adds what is seen, in the coordinates of the frame: first the text, then extension lines, dimension line and
    // arrowheads.
    virtual void BuildDisplayList(VOxDisplayList& list) const = 0;

private:
    PkGeMatrix3d m_frame;
    PkGePoint3d m_textPoint;
    std::vector<PkGePoint3d> m_anchorPoints;
};

class ZExDimState : public QVxDimensionStateBase
{
    TQU_META(ZExDimState)

public:
    // Of whichever kind, with an arrowhead and a box of its own.
    static std::unique_ptr<ZExDimState> Create(const KYxFeatureDimInfo& info);
    static std::unique_ptr<ZExDimState> Create(const KYxFeatureDimInfo& info,
                                               const TQuRef<ZExArrowHeadState>& arrowHead,
                                               const TQuRef<ZExDimBoxState>& box);

    const TQuRef<ZExArrowHeadState>& GetArrowHeadState() const { return m_arrowHead; }
    const TQuRef<ZExDimBoxState>& GetDimBoxState() const { return m_box; }
    TQuRef<KYxReal> GetParameter() const { return m_box ? m_box->GetParameter() : nullptr; }

    std::unique_ptr<QVxDimensionStateBase> GetEditableState() const override;
    void BuildDisplayList(VOxDisplayList& list) const override { BuildDisplayList(list, 0, 0); }
    // With numbers for the items of the dimension line, and for the extension lines from the first one on. 0: none.
    void BuildDisplayList(VOxDisplayList& list, uint32_t lineTag, uint32_t firstExtensionTag) const;

protected:
    struct Drawing // what the kinds of dimensions differ in
    {
        std::vector<std::vector<PkGePoint3d>> extensions{};
        std::vector<PkGePoint3d> line{};
        std::vector<ZExDimensionRoom::Arrow> arrows{};
        std::wstring prefix{}; // of the text
    };

    // The arrowhead and the box belong to who made them.
    ZExDimState(const TQuRef<ZExArrowHeadState>& arrowHead, const TQuRef<ZExDimBoxState>& box)
        : m_arrowHead(arrowHead), m_box(box)
    {
    }

    virtual std::unique_ptr<ZExDimState> Copy() const = 0;
    virtual Drawing Draw() const = 0;

private:
    TQuRef<ZExArrowHeadState> m_arrowHead;
    TQuRef<ZExDimBoxState> m_box;
    std::shared_ptr<const void> m_own; // arrowhead and box, when Create made them; copies share them
};

class ZExLinDimState : public ZExDimState
{
    TQU_META(ZExLinDimState)

public:
    enum ELinDimType : uint32_t
    {
        Horizontal = 0, // along the X axis of the frame
        Vertical = 1,
        Aligned = 2,
    };

    ZExLinDimState(const TQuRef<ZExArrowHeadState>& arrowHead, const TQuRef<ZExDimBoxState>& box,
                   ELinDimType type = Aligned)
        : ZExDimState(arrowHead, box), m_type(type)
    {
    }

    void SetLinDimType(ELinDimType type) { m_type = type; }

protected:
    std::unique_ptr<ZExDimState> Copy() const override;
    Drawing Draw() const override;

private:
    ELinDimType m_type;
};

class ZExAngDimState : public ZExDimState
{
    TQU_META(ZExAngDimState)

public:
    ZExAngDimState(const TQuRef<ZExArrowHeadState>& arrowHead, const TQuRef<ZExDimBoxState>& box)
        : ZExDimState(arrowHead, box)
    {
    }

protected:
    std::unique_ptr<ZExDimState> Copy() const override;
    Drawing Draw() const override;
};

class ZExDiamDimState : public ZExDimState
{
    TQU_META(ZExDiamDimState)

public:
    ZExDiamDimState(const TQuRef<ZExArrowHeadState>& arrowHead, const TQuRef<ZExDimBoxState>& box)
        : ZExDimState(arrowHead, box)
    {
    }

protected:
    std::unique_ptr<ZExDimState> Copy() const override;
    Drawing Draw() const override;
};

class ZExRadDimState : public ZExDimState
{
    TQU_META(ZExRadDimState)

public:
    ZExRadDimState(const TQuRef<ZExArrowHeadState>& arrowHead, const TQuRef<ZExDimBoxState>& box)
        : ZExDimState(arrowHead, box)
    {
    }

protected:
    std::unique_ptr<ZExDimState> Copy() const override;
    Drawing Draw() const override;
};
