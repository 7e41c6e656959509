// Lighting styles: what lights a view, lamps or a picture of everything around the model, and how shadows fall.
#pragma once

#include "Jo/Lighting.h"
#include "KU/StylesManager.h"

struct ZOxLightingData
{
    enum eShadowDirection : int // where shadows come from
    {
        FromLeft = 1,
        FromAbove = 2,
        FromRight = 4,
        FromLight1 = 8,
        FromLight2 = 16,
        FromLight3 = 32,
        FromLight4 = 64,
        FromEnvironment = 128, // from where it is brightest
    };
    friend constexpr eShadowDirection TQuLast(eShadowDirection) { return FromEnvironment; }

    // --- Lamps
    JOxLights lights = JOxLighting::GetStandardLights();
    uint32_t lightSwitches = JOxLighting::kStandardSwitches; // a bit for each light that is on
    float brightness = JOxLighting::kStandardBrightness;     // 0 to 1
    float contrast = JOxLighting::kStandardAmbience;         // 0 to 1; users read it as ambience

    // --- The environment, when the style has one
    bool isImageBased = false;
    bool showsImage = false;    // behind the model
    std::wstring imageSource{}; // the id of a ZOxIBLSource
    float imageRotation = 0;    // degrees, -180 to 180, about the vertical axis
    float imageScale = 1;       // 0.1 to 10, of the picture behind the model
    float imageAdjustment = 0;  // -3 to 3: each step doubles its light

    // --- Shadows, 0 to 1
    eShadowDirection shadowDirection = FromAbove;
    float shadowDensity = 0.5f;
    float shadowSoftness = 0.5f;
    float shadowIntensity = 0.5f; // of those that things cast on each other where they are close

    bool operator==(const ZOxLightingData&) const = default;
    template <class Fields> friend void KUxStyleFields(Fields& fields, ZOxLightingData& data)
    {
        fields(L"Lights", data.lights);
        fields(L"LightSwitches", data.lightSwitches);
        fields(L"Brightness", data.brightness);
        fields(L"Ambience", data.contrast);
        fields(L"ImageBased", data.isImageBased);
        fields(L"ShowsImage", data.showsImage);
        fields(L"Image", data.imageSource);
        fields(L"ImageRotation", data.imageRotation);
        fields(L"ImageScale", data.imageScale);
        fields(L"ImageAdjustment", data.imageAdjustment);
        fields(L"ShadowDirection", data.shadowDirection);
        fields(L"ShadowDensity", data.shadowDensity);
        fields(L"ShadowSoftness", data.shadowSoftness);
        fields(L"ShadowIntensity", data.shadowIntensity);
    }
};

class ZOxLightingStyle : public KUxStyleOf<ZOxLightingData>
{
    TQU_META(ZOxLightingStyle)

public:
    using eShadowDirection = ZOxLightingData::eShadowDirection;

    ZOxLightingStyle();
    ~ZOxLightingStyle() override;

    static const char* GetInternalStylesCollectionNameStatic() { return KUxStylesManager::c_LightingCollection; }
    const char* GetCollectionName() const override { return GetInternalStylesCollectionNameStatic(); }

    // The one that lights the views of a document; empty when it has none.
    static TQuRef<ZOxLightingStyle> GetActive(const TQuDatabase& database);

    bool IsImageBased() const { return GetData().isImageBased; }

    // --- For other modules
    bool IsLightOn(int index) const { return GetData().lightSwitches >> index & 1; }
};
