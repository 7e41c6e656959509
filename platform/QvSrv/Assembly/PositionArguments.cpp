/*
 * Turns a placement into three points for the transcript and, when reading, builds it again from
 * them.
 */
#include "QvSrv/Assembly/PositionArguments.h"

#include "ZOSrv/RequestArguments.h"

void ExchangePosition(ZOxRequestArguments& arguments, PkGeMatrix3d& position, const std::wstring& number)
{
    PkGePoint3d origin = position * PkGePoint3d::kOrigin;
    // The ends of the axes are measured from zero, not from the new origin.
    PkGePoint3d x = PkGePoint3d::kOrigin + position * PkGeVector3d::kXAxis;
    PkGePoint3d y = PkGePoint3d::kOrigin + position * PkGeVector3d::kYAxis;
    arguments(L"Origin" + number, origin);
    // Axes left out mean an unturned placement.
    arguments.Optional(L"XAxis" + number, x, PkGePoint3d::kOrigin + PkGeVector3d::kXAxis);
    arguments.Optional(L"YAxis" + number, y, PkGePoint3d::kOrigin + PkGeVector3d::kYAxis);
    // The third axis follows from the others: x and y give z.
    if (!arguments.IsWriting())
        position.setCoordSystem(origin, x.asVector(), y.asVector(), x.asVector().crossProduct(y.asVector()));
}
