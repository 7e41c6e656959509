// A drawing of the other program: a text file that begins with who wrote it.
//
//     KDR Pelmora
//     units 3
//     extents 0 0 100 50
//     line 0 0 100 0
//     circle 50 25 10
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
    std::vector<Line> lines;
    std::vector<Circle> circles;

    static std::optional<KdrDrawing> Read(const std::wstring& path); // nothing when it isn't such a file
};
