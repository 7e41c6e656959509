/*
 * Puts a picture into a sketch as four points, four lines and a constraint that keeps them a
 * rectangle. The picture node holds the number of its item but no position or size: these are read
 * from the corners of the frame each time, so they follow when the sketch moves the points. The
 * picture depends on its frame, and the frame finds the picture among its dependents.
 */
#include "ky/Text/Picture.h"

#include "WyKernel/Fragment.h"
#include "ky/Description.h"
#include "ky/Sketch/PlanarSketch.h"
#include "ky/Sketch/SketchSystem.h"
#include "tqu/ValueImpl.h"

TQU_META_IMPL(KYxPicture, KYxNode)
TQU_META_IMPL(KYxPictureFrameConstraint, KYxConstraint2)

KYxPicture::KYxPicture() = default;
KYxPictureFrameConstraint::KYxPictureFrameConstraint() = default;

TQuRef<KYxPicture> KYxPicture::Create(KYxPlanarSketch& sketch, uint32_t itemNumber, const PkGePoint2d& upperLeft,
                                      double width, double height)
{
    std::vector<TQuRef<KYxGeometry2>> bound;
    std::vector<TQuRef<KYxPoint2>> corners;
    // With y upwards, a picture 4 wide and 3 high at (1, 5) gets the corners (1, 5), (5, 5), (5,
    // 2) and (1, 2).
    for (const PkGeVector2d& way :
         {PkGeVector2d{0, 0}, PkGeVector2d{width, 0}, PkGeVector2d{width, -height}, PkGeVector2d{0, -height}})
        corners.push_back(sketch.NewPoint(upperLeft + way));
    // The points must come before the lines, because GetCorners takes the geometries 0 to 3 as the
    // corners.
    bound.assign(corners.begin(), corners.end());
    for (size_t i = 0; i < corners.size(); ++i)
        bound.push_back(sketch.NewLine(corners[i], corners[(i + 1) % corners.size()]));
    const auto frame = sketch.NewConstraintOf<KYxPictureFrameConstraint>(KYxConstraint2Type::PictureFrame, bound);
    const auto picture = sketch.GetFragment()->New<KYxPicture>();
    picture->SetName(sketch.NewName(L"Picture"));
    picture->m_itemNumber = itemNumber;
    picture->SetDependencies({frame});
    return picture;
}

TQuRef<KYxPictureFrameConstraint> KYxPicture::GetFrame() const
{
    return KYxFragment::GetImmediateKindOfPredecessor<KYxPictureFrameConstraint>(*this);
}

TQuRef<KYxPlanarSketch> KYxPicture::GetSketch() const
{
    const TQuRef<KYxPictureFrameConstraint> frame = GetFrame();
    return frame ? frame->GetPlanarSketch() : nullptr;
}

// The picture must have its frame here, as in GetWidth, GetHeight and GetPlacement. GetSketch
// copes without one.
PkGePoint2d KYxPicture::GetPosition() const
{
    return GetFrame()->GetCorners()[0]->GetPosition();
}

double KYxPicture::GetWidth() const
{
    return GetPosition().distanceTo(GetFrame()->GetCorners()[1]->GetPosition());
}

double KYxPicture::GetHeight() const
{
    return GetPosition().distanceTo(GetFrame()->GetCorners()[3]->GetPosition());
}

PkGeMatrix3d KYxPicture::GetPlacement() const
{
    const auto toModel = [](const TQuRef<KYxPoint2>& point) {
        return PkGePoint3d{point->GetPosition().x, point->GetPosition().y, 0};
    };
    const std::vector<TQuRef<KYxPoint2>> corners = GetFrame()->GetCorners();
    const PkGePoint3d origin = toModel(corners[0]);
    // y runs from the lower left corner to the upper left one, so the picture covers negative y.
    // Neither side may have the length zero, since it would give no direction.
    const PkGeVector3d x = (toModel(corners[1]) - origin).normal(), y = (origin - toModel(corners[3])).normal();
    return PkGeMatrix3d().setCoordSystem(origin, x, y, x.crossProduct(y));
}

TQuRef<KYxPicture> KYxPictureFrameConstraint::GetPicture() const
{
    for (const TQuRef<KYxNode>& dependent : GetDependents())
        if (const auto picture = TQuRefCast<KYxPicture>(dependent))
            return picture;
    return {};
}

std::vector<TQuRef<KYxPoint2>> KYxPictureFrameConstraint::GetCorners() const
{
    std::vector<TQuRef<KYxPoint2>> corners;
    for (size_t i = 0; i < 4; ++i)
        corners.push_back(TQuRefCast<KYxPoint2>(GetGeometries().at(i)));
    return corners;
}

bool KYxPictureFrameConstraint::IsWhole() const
{
    const TQuRef<KYxPicture> picture = GetPicture();
    // The count is checked before GetCorners, whose at() throws when there are fewer than four. A
    // frame without a picture is allowed, because Create makes the frame first.
    return ConstraintBase::IsWhole() && GetGeometries().size() >= 4 && TQu::AreAllLoaded(GetCorners()) &&
           (!picture || picture->GetFrame().get() == this);
}

std::wstring KYxPictureFrameConstraint::Describe() const
{
    const TQuRef<KYxPicture> picture = GetPicture();
    if (!picture)
        return L"picture";
    return KYxDescription(L"picture", picture->GetName())
        .Add(L"at", picture->GetPosition())
        .Add(L"width", picture->GetWidth())
        .Add(L"height", picture->GetHeight());
}

void KYxPictureFrameConstraint::AddTo(kyx::SketchSystem& system) const
{
    const std::vector<TQuRef<KYxPoint2>> corners = GetCorners();
    const auto at = [&](int corner) { return system.Of(*corners[corner]); };
    // The sum is zero in x and in y when opposite sides are equal, which makes the frame a
    // parallelogram. For the x values 1, 5, 5, 1 it is 1 - 5 + 5 - 1 = 0.
    for (const int axis : {0, 1})
        system.AddEquation({at(0)[axis], at(1)[axis], at(2)[axis], at(3)[axis]},
                           [](const double* v) { return v[0] - v[1] + v[2] - v[3]; });
    // The cosine of the angle at the upper left corner is zero for a right angle, and makes the
    // parallelogram a rectangle. Dividing by both lengths keeps the picture's size out of the
    // equation.
    system.Add({at(0), at(1), at(3)}, [](const double* v) {
        const PkGeVector2d right{v[2] - v[0], v[3] - v[1]}, down{v[4] - v[0], v[5] - v[1]};
        return right.dotProduct(down) / (right.length() * down.length());
    });
}
