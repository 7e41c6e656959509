/*
 * Turns a named side into a direction of view and an up vector. A table holds the sides as
 * multiples of the front, up and right vectors; the two public methods differ in where front and
 * up come from, and share the lookup.
 */
#include "ZOSrv/ThumbnailUtil.h"

#include "KU/LocalStylesManager.h"

namespace {
struct ViewSide
{
    ZOxThumbnailUtil::ViewOrientationTypeEnum type;
    int front, up, right; // the direction, in those of the document
    int upFront, upUp;    // what is up
};
// Front is the direction in which the front view looks, so TopView looks along −up and has front
// as its up. ArbitraryView has no row, hence the lookup fails for it.
constexpr ViewSide kViewSides[] = {
    {ZOxThumbnailUtil::TopView, 0, -1, 0, 1, 0},
    {ZOxThumbnailUtil::BottomView, 0, 1, 0, -1, 0},
    {ZOxThumbnailUtil::LeftView, 0, 0, 1, 0, 1},
    {ZOxThumbnailUtil::RightView, 0, 0, -1, 0, 1},
    {ZOxThumbnailUtil::FrontView, 1, 0, 0, 0, 1},
    {ZOxThumbnailUtil::BackView, -1, 0, 0, 0, 1},
    {ZOxThumbnailUtil::IsoTopRightView, 1, -1, -1, 0, 1},
    {ZOxThumbnailUtil::IsoTopLeftView, 1, -1, 1, 0, 1},
    {ZOxThumbnailUtil::IsoBottomRightView, 1, 1, -1, 0, 1},
    {ZOxThumbnailUtil::IsoBottomLeftView, 1, 1, 1, 0, 1},
};

bool FindViewSide(const PkGeVector3d& docFront, const PkGeVector3d& docUp,
                  ZOxThumbnailUtil::ViewOrientationTypeEnum type, PkGeVector3d& direction, PkGeVector3d& up)
{
    const PkGeVector3d docRight = docFront.crossProduct(docUp);
    for (const ViewSide& side : kViewSides)
        if (side.type == type) {
            direction = (docFront * side.front + docUp * side.up + docRight * side.right).normal();
            const PkGeVector3d wanted = docFront * side.upFront + docUp * side.upUp;
            // Takes the part along the view out of the wanted up. With front −Z and up Y, right is
            // X: IsoTopRightView looks along (−1, −1, −1)/√3, and Y becomes (−1, 2, −1)/√6.
            up = (wanted - direction * wanted.dotProduct(direction)).normal();
            return true;
        }
    return false;
}
} // namespace

bool ZOxThumbnailUtil::GetDocViewDirAndUpDir(const KUxLocalStylesManager& document, ViewOrientationTypeEnum type,
                                             PkGeVector3d& direction, PkGeVector3d& up)
{
    const PkGeVector3d docFront = document.GetFrontView(), docUp = document.GetUpView();
    // Parallel vectors have a zero cross product, which would leave no right side.
    return !docFront.isParallelTo(docUp) && FindViewSide(docFront.normal(), docUp.normal(), type, direction, up);
}

bool ZOxThumbnailUtil::GetDocFixedViewDirAndUpDir(ViewOrientationTypeEnum type, PkGeVector3d& direction,
                                                  PkGeVector3d& up)
{
    return FindViewSide(-PkGeVector3d::kZAxis, PkGeVector3d::kYAxis, type, direction, up);
}
