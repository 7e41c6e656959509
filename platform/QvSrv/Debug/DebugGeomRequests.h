// Draw debug geometry into a document and take it away. Both work outside of transactions and are never recorded.
#pragma once

#include "JOData/Color.h"
#include "VOData/DisplayListItem.h"
#include "ZOSrv/ChangeRequest.h"

#include <vector>

// Lengths are centimetres in the coordinates of the scene, angles radians:
//     x y [z]                        a point
//     x1 y1 [z1] - x2 y2 [z2]        a line; with "box" at the end the box between these corners
//     x y [z] rX [start] [end]       a circle about Z, or the arc between two angles
// A coordinate can also name itself: x="1". z is 0 unless it is given.
class QVxDebugAddGeomRequest : public ZOxNoTxnRequest
{
    DECLARE_DYNAMIC(QVxDebugAddGeomRequest)

public:
    QVxDebugAddGeomRequest(std::vector<std::wstring> values, const JOxColor& color);

    JAxResult _Execute(ZOxSceneDoc* document) override;

private:
    std::vector<std::wstring> m_values;
    JOxColor m_color;
};

class QVxDebugRemoveGeomRequest : public ZOxNoTxnRequest
{
    DECLARE_DYNAMIC(QVxDebugRemoveGeomRequest)

public:
    // What has these addresses, see QVxDebugGeomNode. Unless all are there, nothing is taken away. None stands for all
    // that the document has.
    explicit QVxDebugRemoveGeomRequest(std::vector<std::wstring> addresses);
    explicit QVxDebugRemoveGeomRequest(std::vector<TQuRef<VOxDisplayListItem>> items);

    JAxResult _Execute(ZOxSceneDoc* document) override;

private:
    std::vector<std::wstring> m_addresses;
    std::vector<TQuRef<VOxDisplayListItem>> m_items;
};
