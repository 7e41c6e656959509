// What other programs leave on the clipboard for this one.
#pragma once

#include "pkge232/Geometry3d.h"

#include <cstddef>
#include <optional>
#include <string>
#include <vector>

class COleDataObject;

// The other drawing program has saved what was copied as a drawing of its own.
struct QVxPelmoraData
{
    std::wstring temporaryFile; // that drawing
    std::wstring sourceDrawing; // from which it was copied
    PkGePoint3d basePoint;      // in units of the drawing
};

class QVxClipboardUtil
{
public:
    static std::optional<QVxPelmoraData> GetPelmoraData(const COleDataObject& data); // nothing when there is none
    static bool SetPelmoraData(const QVxPelmoraData& data);                          // as the other program does it
};
