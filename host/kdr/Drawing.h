// A drawing of the other program: a text file that begins with who wrote it.
//
//     KDR Pelmora
//     units 3
//     extents 0 0 100 50
//     line 0 0 100 0
//     circle 50 25 10
//     point 50 25
//     polyline 0 0 20 0 20 10
//
// What stands between the lines "block" and "end" belongs to one block reference.
#pragma once

#include "QvSrv/Sketch/KdrInterfaces.h"
#include "pkge232/Geometry2d.h"

struct KdrDrawing
{
    struct Line
    {
        PkGePoint2d start, end;
    };
    struct Circle
    {
        PkGePoint2d center;
        double radius = 0;
    };

    int units = int(QVxDrawingUnits::Millimetre);
    QOxKdrReader::Extents extents;
    std::vector<Line> lines; // those of polylines too
    std::vector<Circle> circles;
    std::vector<PkGePoint2d> points;
    std::vector<KYxKdrEntity> entities; // everything, in its order

    static std::optional<KdrDrawing> Read(const std::wstring& path); // nothing when it isn't such a file
};
