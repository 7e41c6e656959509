#include "Main/GlobalConstants.h"

#include "Pravik/UIMagnifier.h"
#include "ZOUI/Illustration/SettingsPage.h"

const UINT IllustrationSettingsChangedMsg = ZOxIllustrationSettingsPage::kChanged;

CString kTextRegistryKey;
CString kDiscretionaryDialogsKey = L"Software\\Morvanta\\Zedadaro\\RegistryVersion13.0\\System\\Preferences";

namespace MeasureName {
const std::wstring kDistIntersection = L"QojMeasureDistIntersection";
const std::wstring kNoProperties = L"QojMeasureNoProperties";
const std::wstring kDistLength = L"QojMeasureDistLength";
const std::wstring kDistAngle = L"QojMeasureDistAngle";
const std::wstring kDistanceMin = L"QojMeasureDistanceMin";
const std::wstring kDistanceMax = L"QojMeasureDistanceMax";
const std::wstring kDistToCenter = L"QojMeasureDistToCenter";
const std::wstring kDistRadius = L"QojMeasureDistRadius";
const std::wstring kDistDiameter = L"QojMeasureDistDiameter";
const std::wstring kDistArea = L"QojMeasureDistArea";
const std::wstring kDistLoopLength = L"QojMeasureDistLoopLength";
const std::wstring kDistPerimeter = L"QojMeasureDistPerimeter";
const std::wstring kCenterPosition = L"QojMeasureCenterPosition";
const std::wstring kPosition = L"QojMeasurePosition";
const std::wstring kPointPosition = L"QojMeasurePointPosition";
const std::wstring kVolumeCenterPosition = L"QojMeasureVolumeCenterPosition";
const std::wstring kDeltaPosition = L"QojMeasureDeltaPosition";
const std::wstring kDeltaX = L"QojMeasureDeltaX";
const std::wstring kDeltaY = L"QojMeasureDeltaY";
const std::wstring kDeltaZ = L"QojMeasureDeltaZ";
const std::wstring kDistSolidVolume = L"QojMeasureDistSolidVolume";
const std::wstring kMass = L"QojMeasureMass";
const std::wstring kMajorRadius = L"QojMeasureMajorRadius";
const std::wstring kMinorRadius = L"QojMeasureMinorRadius";
const std::wstring kMajorDiameter = L"QojMeasureMajorDiameter";
const std::wstring kMinorDiameter = L"QojMeasureMinorDiameter";
const std::wstring kVectorComponents = L"QojMeasureVectorComponents";
const std::wstring kPositionX = L"QojMeasurePositionX";
const std::wstring kPositionY = L"QojMeasurePositionY";
const std::wstring kPositionZ = L"QojMeasurePositionZ";
const std::wstring kDeltaComponents = L"QojMeasureDeltaComponents";
const std::wstring kDistanceX = L"QojMeasureDistanceX";
const std::wstring kDistanceY = L"QojMeasureDistanceY";
const std::wstring kDistanceZ = L"QojMeasureDistanceZ";
const std::wstring kAccumulatedDistance = L"QojMeasureAccumulatedDistance";
const std::wstring kAccumulatedVolume = L"QojMeasureAccumulatedVolume";
const std::wstring kAccumulatedAngle = L"QojMeasureAccumulatedAngle";
const std::wstring kAccumulatedArea = L"QojMeasureAccumulatedArea";
const std::wstring kAccumulatedMass = L"QojMeasureAccumulatedMass";
const std::wstring kThreadDesignation = L"QojMeasureThreadDesignation";
const std::wstring kThreadClass = L"QojMeasureThreadClass";
const std::wstring kThreadDepth = L"QojMeasureThreadDepth";
const std::wstring kThreadDirection = L"QojMeasureThreadDirection";
const std::wstring kNone;
} // namespace MeasureName

const std::array<std::wstring, 6> kLightingStyleIcons{
    L"%Lighting_Standard_Icon", L"%Lighting_Standard_Local_Icon", L"%Lighting_Standard_Local_Active_Icon",
    L"%Lighting_IBL_Icon",      L"%Lighting_IBL_Local_Icon",      L"%Lighting_IBL_Local_Active_Icon",
};
const std::wstring kListSeparator = L"Separator";

const std::array<std::wstring, 11> kDisplayModeIcons{
    L"%AppWireframeDisplayCmd",
    L"%AppShadedDisplayPopUpCmd",
    L"%AppHiddenEdgeDisplayCmd",
    L"%AppWireframeWithHiddenEdgesDisplayCmd",
    L"%AppWireframeNoHiddenEdgesDisplayCmd",
    L"%AppRealisticShadingDisplayCmd",
    L"%AppShadedWithEdgesDisplayCmd",
    L"%AppMonochromeDisplayCmd",
    L"%AppWatercolorDisplayCmd",
    L"%AppIllustrationDisplayCmd",
    L"%AppTechnicalIllustrationDisplayCmd",
};

const std::wstring kChecksumConfigurationFile = L"C:\\Temp\\ChecksumValidation.config";

const std::wstring kFileNameEvent = L"FileNameEvent";
const std::wstring kCommandNameEvent = L"CommandNameEvent";

const CString kNameJoint = L"_";
const CString kFalse = L"False";
const CString kTrue = L"True";

const double kHalfPi = 2.0f * std::atan(1.0f);

ScaledSizes::ScaledSizes()
{
    const QOxQojUIMagnifier& magnifier = *QOxQojUIMagnifier::Get();
    checkListPicture = magnifier.Scale(15, QOxQojUIMagnifier::Horizontal);
    checkListMargin = magnifier.Scale(1, QOxQojUIMagnifier::Horizontal);
    checkListWidth = magnifier.Scale(64, QOxQojUIMagnifier::Horizontal);
    checkListHeight = magnifier.Scale(34, QOxQojUIMagnifier::Horizontal);
    formatterHeight = magnifier.Scale(16, QOxQojUIMagnifier::Vertical);
    formatterWidth = magnifier.Scale(16, QOxQojUIMagnifier::Horizontal);
}
const ScaledSizes kScaledSizes;

const std::array<PresetVisualStyle, 3> kPresetVisualStyles{{
    {5, 9, L"1:Default IBL\n"},
    {6, 8, L"1:Default IBL\n"},
    {1, 9, L"1:Default Lights\n"},
}};

namespace {
class nocomma_numpunct : public std::numpunct<wchar_t>
{
protected:
    char_type do_decimal_point() const override { return L'.'; }
    std::string do_grouping() const override { return {}; }
};
} // namespace

const std::locale NoCommaLocale(std::locale(), new nocomma_numpunct);
