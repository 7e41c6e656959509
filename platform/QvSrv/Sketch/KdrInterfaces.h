// What commands ask of the module that knows the drawings of the other program. It may be missing.
#pragma once

#include "JAx/Result.h"
#include "ky/Sketch/KdrUnderlayGenerator.h"
#include "pkge232/Curves3d.h"
#include "tqu/Interface.h"

#include <memory>
#include <optional>

// The units of a drawing. Dialogs list them in this order.
enum class QVxDrawingUnits : int32_t
{
    Metre,
    Inch,
    Centimetre,
    Millimetre,
    Micrometre,
    Foot,
    Count
};

// Anything else counts as millimetres.
constexpr QVxDrawingUnits ToDrawingUnits(int code)
{
    return code >= 0 && code < int(QVxDrawingUnits::Count) ? QVxDrawingUnits(code) : QVxDrawingUnits::Millimetre;
}

constexpr double GetCentimetresPerUnit(QVxDrawingUnits units)
{
    constexpr double kCentimetres[] = {100, 2.54, 1, 0.1, 0.0001, 12 * 2.54};
    return kCentimetres[int(units)];
}

class QOxKdrReader
{
public:
    struct Extents
    {
        PkGePoint3d minimum, maximum; // in units of the drawing
    };

    virtual ~QOxKdrReader() = default;

    // Nothing when the file can't be read.
    virtual std::optional<Extents> GetExtents(const std::wstring& path) = 0;
    virtual std::optional<int> GetUnits(const std::wstring& path) = 0;
    virtual bool HasConstraints(const std::wstring& /*path*/) { return false; }
    virtual std::optional<std::vector<KYxKdrEntity>> GetEntities(const std::wstring& /*path*/) // in centimetres
    {
        return std::nullopt;
    }
};

// Found through QVxUtil.
class QOxNarBridgeUtil : public QOxStaticInterface
{
public:
    virtual std::unique_ptr<QOxKdrReader> GetReader() = 0; // null when it has none
};

constexpr JAxGUID JAxGuidForQOxNarBridgeUtil = JAxGUID::FromName("QOxNarBridgeUtil");

// Brings a drawing into the sketch that is edited in the active document, as one step.
class QOxDlKdrTranslator : public QOxStaticInterface
{
public:
    struct Options
    {
        QVxDrawingUnits units = QVxDrawingUnits::Millimetre; // in which the drawing is read
        PkGePoint3d offset{};                                // where its lower left corner comes to lie, in these units
        bool joinsEnds = true;                               // lines that meet share a point
        bool constrains = false;       // horizontal and vertical lines stay so; only with joined ends
        bool keepsConstraints = false; // those that the drawing brings along
        bool isBlock = false;          // the sketch gets one block instead of its lines
    };

    virtual JAxResult Import(const std::wstring& path, const Options& options) = 0;
};

constexpr JAxGUID JAxGuidForQOxDlKdrTranslator = JAxGUID::FromName("QOxDlKdrTranslator");
