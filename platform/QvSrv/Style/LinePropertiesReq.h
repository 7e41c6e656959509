// Changes of how the lines of sketches look.
#pragma once

#include "KU/LineProperties.h"
#include "ZOSrv/ChangeRequest.h"
#include "ky/Sketch/LineProperties.h"

#include <string_view>
#include <vector>

using KYxGeometries = std::vector<TQuRef<KYxNode>>; // what is drawn in sketches, in the plane or in space

class QVxLinePropertiesUtil
{
public:
    // Properties that differ, or that a change leaves alone.
    enum EPropertiesItemFlag : uint32_t
    {
        LineType = 0x01,
        Color = 0x04,
        LineWeight = 0x08,
        LineScale = 0x10,
        AllProperties = LineType | Color | LineWeight | LineScale,
    };

    // Replaces all properties but those that the flags leave alone.
    static void Merge(QVxLinePropertiesData& old, const QVxLinePropertiesData& data, uint32_t unchanged);
    // The properties of the geometry at the reference index, and which of them others have differently. Points count
    // only among themselves, since most are just the ends of lines.
    static void GetStyleData(const KYxGeometries& geometries, QVxLinePropertiesData& data, uint32_t& different,
                             size_t reference);
    // A weight in centimetres; 0 when the text is no length. A number without a unit is meant in that of the document.
    static double ConvertStringToDouble(std::wstring_view text);
};

class QVxLinePropertiesRequest : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(QVxLinePropertiesRequest)

public:
    explicit QVxLinePropertiesRequest(KYxGeometries geometries = {}, const QVxLinePropertiesData& data = {},
                                      uint32_t unchanged = 0);

    JAxResult ValidateInputs(ZOxSceneDoc* document) override;
    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    KYxGeometries m_geometries;
    QVxLinePropertiesData m_data;
    uint32_t m_unchanged;
};

// Changes what new geometry gets.
class QVxSketchFormattingInfoRequest : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(QVxSketchFormattingInfoRequest)

public:
    explicit QVxSketchFormattingInfoRequest(const QVxLinePropertiesData& data = {}, uint32_t unchanged = 0);

    // Everything that is drawn in a document belongs to one fragment, that of its component. Empty without one.
    static TQuRef<KYxFragment> GetOwner(const ZOxSceneDoc& document);

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    QVxLinePropertiesData m_data;
    uint32_t m_unchanged;
};

// Adds a colour to those that the document offers for lines.
class QVxNewLineColorRequest : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(QVxNewLineColorRequest)

public:
    explicit QVxNewLineColorRequest(uint32_t color = 0); // a COLORREF

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    uint32_t m_color;
};

// Lets sketches show their geometry as if none had line properties, or as it is again.
class QVxSketchGeomAttrsToggleRequest : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(QVxSketchGeomAttrsToggleRequest)

public:
    explicit QVxSketchGeomAttrsToggleRequest(std::vector<TQuRef<KYxNode>> sketches = {}, bool isSuppressed = false);

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    std::vector<TQuRef<KYxNode>> m_sketches;
    bool m_isSuppressed;
};
