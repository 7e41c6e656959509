// Layers of drawings: how lines look that leave it to their layer, and whether they are seen at all.
#pragma once

#include "KU/LineProperties.h"
#include "KU/LineType.h"
#include "KU/StylesManager.h"

struct KUxLayerData
{
    JOxColor color{0, 0, 0, 1};
    double weight = 0.5; // centimetres
    uint32_t lineType = ENativeStylePattern;
    double lineTypeScale = 1;
    bool scalesByWeight = false;
    bool isVisible = true;
    bool isPrinted = true;
    bool isXRef = false; // of another file that the drawing shows

    bool operator==(const KUxLayerData&) const = default;
    template <class Fields> friend void KUxStyleFields(Fields& fields, KUxLayerData& data)
    {
        fields(L"Color", data.color);
        fields(L"Weight", data.weight);
        fields(L"LineType", data.lineType);
        fields(L"LineTypeScale", data.lineTypeScale);
        fields(L"ScalesByWeight", data.scalesByWeight);
        fields(L"Visible", data.isVisible);
        fields(L"Printed", data.isPrinted);
        fields(L"XRef", data.isXRef);
    }
};

class KUxLayerStyle : public KUxStyleOf<KUxLayerData>
{
    TQU_META(KUxLayerStyle)

public:
    KUxLayerStyle();
    ~KUxLayerStyle() override;

    static const char* GetInternalStylesCollectionNameStatic() { return KUxStylesManager::c_LayersCollection; }
    const char* GetCollectionName() const override { return GetInternalStylesCollectionNameStatic(); }
};
