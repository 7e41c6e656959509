// A line with a text on it: it leaves out what runs behind the text, whatever the size in which it is seen.
#pragma once

#include "VOData/DisplayListItems.h"

class VOxDisplayListText;
struct JOxViewTransform;

// The box of a text that faces the viewer: to the right and up from a point.
struct VOxLineLabel
{
    VOxLineLabel() = default;
    VOxLineLabel(const VOxDisplayListText& text); // whose middle is at its position
    VOxLineLabel(const PkGePoint3d& position, const BBox& inModel) : position(position), box(inModel), isInModel(true)
    {
    }

    // In pixels, as a view shows what the matrix places in the scene.
    struct Place
    {
        PkGePoint3d middle{};
        double halfWidth = 0, halfHeight = 0;
    };
    Place GetPlace(const JOxViewTransform& view, const PkGeMatrix3d& toScene) const;

    PkGePoint3d position{};
    BBox box{};
    bool isInModel = false; // the box; otherwise it is in pixels
};

class VOxDisplayListLabelledLine : public VOxDisplayListPolyLine
{
    TQU_META(VOxDisplayListLabelledLine)

public:
    VOxDisplayListLabelledLine(std::vector<PkGePoint3d> points, const VOxLineLabel& label)
        : VOxDisplayListPolyLine(std::move(points)), m_label(label)
    {
    }

    const VOxLineLabel& GetLabel() const { return m_label; }

protected:
    void OnDraw(VOxGraphicsContext* graphics, VOxPrimAttrCtx* attributes) override;
    static void Draw(JOxDrawTarget& target, const std::vector<PkGePoint3d>& points, const VOxLineLabel& label);

private:
    const VOxLineLabel m_label;
};
