// Reads the points of a sketch from a workbook: its first cell names the unit, the rows below hold X, Y and Z.
#pragma once

#include "pkge232/Geometry2d.h"
#include "pkge232/Geometry3d.h"

#include <string>
#include <vector>

class QVxImportExcelPointsUtil
{
public:
    // Add the points of the first sheet that holds something, up to the first row without an X. When nothing could be
    // read the user knows why, and the points are as before. In the plane a third column is ignored if the user agrees.
    static bool GetImportExcel2DPoints(const std::wstring& path, std::vector<PkGePoint2d>& points);
    static bool GetImportExcel3DPoints(const std::wstring& path, std::vector<PkGePoint3d>& points);
};
