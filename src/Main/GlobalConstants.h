// Constants of the whole library: names, texts and numbers that several areas share.
#pragma once

#include "MFC/String.h"
#include "Windows/Types.h"

#include <array>
#include <locale>
#include <string>

// Message "ZOxIllustrationSettingsChanged": the user has changed one.
extern const UINT IllustrationSettingsChangedMsg;

// Registry keys below the user's hive. The entry point fills them when the library is loaded into the application.
extern CString kTextRegistryKey;
extern CString kDiscretionaryDialogsKey;

// What can be measured, by the name of its kind.
namespace MeasureName {
extern const std::wstring kDistIntersection;
extern const std::wstring kNoProperties;
extern const std::wstring kDistLength;
extern const std::wstring kDistAngle;
extern const std::wstring kDistanceMin;
extern const std::wstring kDistanceMax;
extern const std::wstring kDistToCenter;
extern const std::wstring kDistRadius;
extern const std::wstring kDistDiameter;
extern const std::wstring kDistArea;
extern const std::wstring kDistLoopLength;
extern const std::wstring kDistPerimeter;
extern const std::wstring kCenterPosition;
extern const std::wstring kPosition;
extern const std::wstring kPointPosition;
extern const std::wstring kVolumeCenterPosition;
extern const std::wstring kDeltaPosition;
extern const std::wstring kDeltaX;
extern const std::wstring kDeltaY;
extern const std::wstring kDeltaZ;
extern const std::wstring kDistSolidVolume;
extern const std::wstring kMass;
extern const std::wstring kMajorRadius;
extern const std::wstring kMinorRadius;
extern const std::wstring kMajorDiameter;
extern const std::wstring kMinorDiameter;
extern const std::wstring kVectorComponents;
extern const std::wstring kPositionX;
extern const std::wstring kPositionY;
extern const std::wstring kPositionZ;
extern const std::wstring kDeltaComponents;
extern const std::wstring kDistanceX;
extern const std::wstring kDistanceY;
extern const std::wstring kDistanceZ;
extern const std::wstring kAccumulatedDistance;
extern const std::wstring kAccumulatedVolume;
extern const std::wstring kAccumulatedAngle;
extern const std::wstring kAccumulatedArea;
extern const std::wstring kAccumulatedMass;
extern const std::wstring kThreadDesignation;
extern const std::wstring kThreadClass;
extern const std::wstring kThreadDepth;
extern const std::wstring kThreadDirection;
extern const std::wstring kNone; // kinds without a name
} // namespace MeasureName

// Icons of the lighting-style list, and the name of its separator.
extern const std::array<std::wstring, 6> kLightingStyleIcons;
extern const std::wstring kListSeparator;

// Icons of the visual styles, by rendering mode.
extern const std::array<std::wstring, 11> kDisplayModeIcons;

extern const std::wstring kChecksumConfigurationFile;

// Events of the framework's private queue.
extern const std::wstring kFileNameEvent;
extern const std::wstring kCommandNameEvent;

// What the names of pasted parameters are joined with, and the equations of Boolean ones.
extern const CString kNameJoint;
extern const CString kFalse;
extern const CString kTrue;

// Half of pi as it comes out in single precision; stored previews depend on the exact value.
extern const double kHalfPi;

// Pixels on this screen.
struct ScaledSizes
{
    ScaledSizes();

    int checkListPicture, checkListMargin, checkListWidth, checkListHeight;
    int formatterHeight, formatterWidth; // of the buttons that format text
};
extern const ScaledSizes kScaledSizes;

struct PresetVisualStyle
{
    int32_t renderingMode = 5;
    uint32_t shadowFlags = 9;
    std::wstring lightingStyle = L"1:Default IBL\n";
};
extern const std::array<PresetVisualStyle, 3> kPresetVisualStyles;

// Writes numbers with a point and without grouping, whatever the user's locale is.
extern const std::locale NoCommaLocale;
