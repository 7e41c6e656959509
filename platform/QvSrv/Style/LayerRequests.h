// Changes of layers, by their names: one may come after the request of the same composite that makes or renames it.
#pragma once

#include "KU/LayerStyle.h"
#include "QvSrv/Style/StyleRequests.h"

// Takes a full set of layer values for a new style, whereas the requests below name a layer and
// alter parts of it.
class QVxAddLayerRequest : public QVxNewStandardSubStyleRequest<KUxLayerStyle>
{
public:
    // Parameters and fields are in different orders: isVisible is second here but comes after
    // scalesByWeight in KUxLayerData. Designated initializers must follow the order of the struct,
    // so a new field goes in at its place there.
    QVxAddLayerRequest(const std::wstring& name, bool isVisible, const JOxColor& color, double weight,
                       uint32_t lineType, double lineTypeScale, bool scalesByWeight, bool isPrinted, bool isXRef,
                       const TQuRef<ZOxStyle>& standard = {})
        : QVxNewStandardSubStyleRequest(name,
                                        {.color = color,
                                         .weight = weight,
                                         .lineType = lineType,
                                         .lineTypeScale = lineTypeScale,
                                         .scalesByWeight = scalesByWeight,
                                         .isVisible = isVisible,
                                         .isPrinted = isPrinted,
                                         .isXRef = isXRef},
                                        standard)
    {
    }
};

// Changes some fields of a layer.
class QVxLayerRequest : public QVxStandardSubStyleRequestBase
{
protected:
    // The subclasses fill either newName or values and leave the other empty, so a renaming
    // carries no values and a change of values carries no new name.
    QVxLayerRequest(const std::wstring& layer, const std::wstring& newName, const KUxStyleValues& values)
        : QVxStandardSubStyleRequestBase(KUxStylesManager::c_LayersCollection, layer, newName, values)
    {
    }
};

class QVxRenameLayerRequest : public QVxLayerRequest
{
public:
    QVxRenameLayerRequest(const std::wstring& layer, const std::wstring& newName) : QVxLayerRequest(layer, newName, {})
    {
    }
};

class QVxLayerColorRequest : public QVxLayerRequest
{
public:
    // The member pointer tells ValuesOf which field counts. The rest of the temporary KUxLayerData
    // holds defaults, which aren't meant for the layer.
    QVxLayerColorRequest(const std::wstring& layer, const JOxColor& color)
        : QVxLayerRequest(layer, {}, ValuesOf(KUxLayerData{.color = color}, &KUxLayerData::color))
    {
    }
};

class QVxLayerLineStyleRequest : public QVxLayerRequest
{
public:
    // The four fields travel together, so a caller that changes one has to pass the layer's
    // present values for the others. A field added here has to be set in the data and named in the
    // list of pointers as well.
    QVxLayerLineStyleRequest(const std::wstring& layer, double weight, uint32_t lineType, double lineTypeScale,
                             bool scalesByWeight)
        : QVxLayerRequest(layer, {},
                          ValuesOf(KUxLayerData{.weight = weight,
                                                .lineType = lineType,
                                                .lineTypeScale = lineTypeScale,
                                                .scalesByWeight = scalesByWeight},
                                   &KUxLayerData::weight, &KUxLayerData::lineType, &KUxLayerData::lineTypeScale,
                                   &KUxLayerData::scalesByWeight))
    {
    }
};

class QVxLayerPrintableRequest : public QVxLayerRequest
{
public:
    // Names isPrinted alone, so whether the layer is visible stays a separate matter.
    QVxLayerPrintableRequest(const std::wstring& layer, bool isPrinted)
        : QVxLayerRequest(layer, {}, ValuesOf(KUxLayerData{.isPrinted = isPrinted}, &KUxLayerData::isPrinted))
    {
    }
};

class QVxLayerVisibilityRequest : public QVxLayerRequest
{
public:
    QVxLayerVisibilityRequest(const std::wstring& layer, bool isVisible)
        : QVxLayerRequest(layer, {}, ValuesOf(KUxLayerData{.isVisible = isVisible}, &KUxLayerData::isVisible))
    {
    }
};
