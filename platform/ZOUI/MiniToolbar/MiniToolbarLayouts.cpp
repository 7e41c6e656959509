#include "ZOUI/MiniToolbar/MiniToolbarLayouts.h"

#include <algorithm>

namespace {

using MTB = ZOxMiniToolbar;

struct ItemDefinition
{
    const wchar_t* name;
    MTB::MTBItemType type = MTB::Button;
    const wchar_t* tooltip = L"";
    const wchar_t* text = L""; // of items without an icon
    std::vector<ItemDefinition> entries{};
    bool hasMenu = true;   // of values
    bool previews = false; // of lists: the entries as the user goes through them
};

struct LayoutDefinition
{
    const wchar_t* name;
    std::vector<ItemDefinition> items;
};

const ItemDefinition kOk{MTB::OkButtonId, MTB::Button, L"OK"};
const ItemDefinition kContinue{MTB::ContinueButtonId, MTB::Button, L"Apply and continue"};
const ItemDefinition kCancel{MTB::CancelButtonId, MTB::Button, L"Cancel"};
const ItemDefinition kApply{MTB::ApplyButtonId, MTB::Button, L"Apply"};

const ItemDefinition kValueCommands[] = {
    {MTB::MeasureCmdId, MTB::Button, L"Measure"},
    {MTB::ShowDimensionsCmdId, MTB::Button, L"Show Dimensions"},
    {MTB::ToleranceCmdId, MTB::Button, L"Tolerance..."},
    {MTB::ListParametersCmdId, MTB::Button, L"List Parameters"},
};

// Of a section of the view, whose plane is moved or turned.
std::vector<ItemDefinition> GetSectionItems(const ItemDefinition& value)
{
    return {value,
            kOk,
            kContinue,
            kCancel,
            {L"", MTB::NewLine},
            {L"Section_Move", MTB::Button, L"Move the plane", L"Move"},
            {L"Section_Rotate", MTB::Button, L"Turn the plane", L"Turn"},
            {L"Section_Flip", MTB::Button, L"Cut away the other side", L"Flip"},
            {L"", MTB::NewLine},
            {L"Section_Quarter", MTB::Button, L"Show a quarter", L"1/4"},
            {L"Section_ThreeQuarter", MTB::Button, L"Show three quarters", L"3/4"},
            {L"Section_Plane1", MTB::Button, L"Change the first plane", L"Plane 1"},
            {L"Section_Plane2", MTB::Button, L"Change the second plane", L"Plane 2"},
            {L"", MTB::NewLine},
            {L"SectionView_ShowCapPreview", MTB::CheckBox, L"", L"Fill the cut"}};
}

// Of a toolbar in which points are typed: where its triad stands.
const ItemDefinition kPreciseInputMode{L"PreciseInput_InputMode",
                                       MTB::DropList,
                                       L"Where coordinates are measured from",
                                       L"",
                                       {{L"PreciseInput_Relative", MTB::Button, L"", L"Relative"},
                                        {L"PreciseInput_Absolute", MTB::Button, L"", L"Absolute"}}};
const ItemDefinition kRepositionTriad{L"PreciseInput_Reposition_Triad", MTB::Button, L"Move or turn the triad",
                                      L"Reposition"};
const ItemDefinition kResetTriad{L"PreciseInput_Reset_Triad", MTB::Button, L"Put the triad back to the origin",
                                 L"Reset"};
const ItemDefinition kClosePreciseInput{L"PreciseInput_Close", MTB::Button, L"Close precise input", L"Close"};

ItemDefinition MakeColorValue(const wchar_t* name)
{
    return {name, MTB::ValueEdit, L"", L"", {}, false};
}

// The inputs give the lists their entries, and the values their labels.
const std::vector<ItemDefinition> kAppearanceItems = {
    {L"ID_CMOverride_TextureList", MTB::DropList, L"Appearance", L"Appearances", {}, true, true},
    kOk,
    kApply,
    kCancel,
    {L"", MTB::NewLine},
    {L"INTERNAL_COLORWHEEL", MTB::Color, L"Color"},
    {L"CMOverride_Color_RGB", MTB::Button, L"Red, green and blue", L"RGB"},
    {L"CMOverride_Color_HSB", MTB::Button, L"Hue, saturation and luminance", L"HSL"},
    MakeColorValue(L"INTERNAL_RED"),
    MakeColorValue(L"INTERNAL_GREEN"),
    MakeColorValue(L"INTERNAL_BLUE"),
    {L"", MTB::NewLine},
    {L"ID_CMOverride_Mapping_Mode",
     MTB::DropList,
     L"How the picture lies on the surface",
     L"",
     {{L"CMOverride_Mapping_Auto", MTB::Button, L"", L"Automatic"},
      {L"CMOverride_Mapping_Box", MTB::Button, L"", L"Box Mapping"},
      {L"CMOverride_Mapping_Cylidrical", MTB::Button, L"", L"Cylindrical Mapping"},
      {L"CMOverride_Mapping_Planar", MTB::Button, L"", L"Planar Mapping"},
      {L"CMOverride_Mapping_Spherical", MTB::Button, L"", L"Spherical Mapping"},
      {L"CMOverride_Mapping_Align", MTB::Button, L"", L"Align Direction"}},
     true,
     true},
    {L"ID_CMOverride_Alignment", MTB::DropList, L"The axis of the mapping", L"", {}, true, true},
    {L"CMOverride_SaveAppearance", MTB::CheckBox, L"", L"Save To Library"},
};

const LayoutDefinition kLayouts[] = {
    {L"AdjustAppearanceCmd", kAppearanceItems},
    {L"PartExtrudeCmd",
     {{L"PartExtrude_SelectProfile", MTB::Button, L"Select what is extruded", L"Profile"},
      {L"PartExtrude_DistanceRVEC", MTB::ValueEdit, L"Distance"},
      {L"PartExtrude_Flip", MTB::Button, L"Extrude to the other side", L"Flip"},
      kOk,
      kApply,
      kCancel}},
    {L"Debug_NonWAxMTB",
     {{L"NonWAx_DistanceRVEC", MTB::ValueEdit, L"Distance"},
      {L"NonWAx_AngleRVEC", MTB::ValueEdit, L"Angle"},
      {L"NonWAx_PositionRVEC", MTB::ValueEdit, L"Position"},
      {L"", MTB::NewLine},
      {L"Slider1", MTB::Slider, L"Position"},
      {L"Common_SelectFace", MTB::Button, L"Select a face", L"Face"},
      kOk,
      kCancel}},
    {L"ClearOverridesCmd",
     {{L"Common_Select", MTB::Button, L"Select what loses its own appearance", L"Select"},
      {L"CMClearOverrides_SelectAll", MTB::Button, L"Select all that has an appearance of its own", L"Select All"},
      kOk,
      kCancel}},
    {L"OffsetWorkPlaneCmd", {{L"WorkPlane_DistanceRVEC", MTB::ValueEdit, L"Distance"}, kOk, kContinue, kCancel}},
    {L"AngleWorkPlaneCmd", {{L"WorkPlane_AngleRVEC", MTB::ValueEdit, L"Angle"}, kOk, kContinue, kCancel}},
    {L"SectionViewCmd_Move", GetSectionItems({L"WorkPlane_DistanceRVEC", MTB::ValueEdit, L"Distance"})},
    {L"SectionViewCmd_Rotate", GetSectionItems({L"WorkPlane_AngleRVEC", MTB::ValueEdit, L"Angle"})},
    {L"AppearanceCmd", {{L"ShowAppearanceDlg", MTB::CheckBox, L"Show the appearances", L"Appearances"}, kCancel}},
    {L"MaterialCmd", {{L"ShowMaterialDlg", MTB::CheckBox, L"Show the materials", L"Materials"}, kCancel}},
    {L"QVxPreciseInputMTB",
     {{L"PreciseInput_LabelX", MTB::Label, L"", L"X"},
      {L"PreciseInput_RVEC_X", MTB::ValueEdit, L"X coordinate", L"", {}, false},
      {L"PreciseInput_LabelY", MTB::Label, L"", L"Y"},
      {L"PreciseInput_RVEC_Y", MTB::ValueEdit, L"Y coordinate", L"", {}, false},
      {L"PreciseInput_LabelZ", MTB::Label, L"", L"Z"},
      {L"PreciseInput_RVEC_Z", MTB::ValueEdit, L"Z coordinate", L"", {}, false},
      {L"", MTB::NewLine},
      kPreciseInputMode,
      kRepositionTriad,
      kResetTriad,
      kClosePreciseInput}},
    {L"QVxSketchPreciseInputMTB",
     {{L"PreciseInput_InputType",
       MTB::DropList,
       L"What is typed",
       L"",
       {{L"PreciseInput_XY", MTB::Button, L"", L"X and Y"},
        {L"PreciseInput_PointXAngleX", MTB::Button, L"", L"X and angle"},
        {L"PreciseInput_PointYAngleX", MTB::Button, L"", L"Y and angle"},
        {L"PreciseInput_DistacneOriginAngleX", MTB::Button, L"", L"Distance and angle"}}},
      {L"PreciseInput_LabelX", MTB::Label, L"", L"X"},
      {L"PreciseInput_RVEC_X", MTB::ValueEdit, L"X coordinate", L"", {}, false},
      {L"PreciseInput_LabelY", MTB::Label, L"", L"Y"},
      {L"PreciseInput_RVEC_Y", MTB::ValueEdit, L"Y coordinate", L"", {}, false},
      {L"PreciseInput_LabelDistance", MTB::Label, L"", L"Distance"},
      {L"PreciseInput_RVEC_DISTANCE", MTB::ValueEdit, L"Distance from the triad", L"", {}, false},
      {L"PreciseInput_LabelAngle", MTB::Label, L"", L"Angle"},
      {L"PreciseInput_RVEC_ANGLE", MTB::ValueEdit, L"Angle from the X axis", L"", {}, false},
      {L"", MTB::NewLine},
      kPreciseInputMode,
      kRepositionTriad,
      kResetTriad,
      kClosePreciseInput}},
    {L"QVxTriadQtMTB",
     {{L"QVxTriadQtLabel_X", MTB::Label, L"", L"X"},
      {L"QVxTriadQtRVEC_X", MTB::ValueEdit, L"Along the X axis"},
      {L"QVxTriadQtLabel_Y", MTB::Label, L"", L"Y"},
      {L"QVxTriadQtRVEC_Y", MTB::ValueEdit, L"Along the Y axis"},
      {L"QVxTriadQtLabel_Z", MTB::Label, L"", L"Z"},
      {L"QVxTriadQtRVEC_Z", MTB::ValueEdit, L"Along the Z axis"},
      {L"QVxTriadQtLabel_A", MTB::Label, L"", L"Angle"},
      {L"QVxTriadQtRVEC_A", MTB::ValueEdit, L"About the selected axis"},
      {L"", MTB::NewLine},
      {L"QVxTriadQtRedefineTriad", MTB::Button, L"Place the triad by coordinates or along geometry", L"Redefine"},
      {L"QVxTriadQtRepositionTriad", MTB::Button, L"Move the triad and leave the object", L"Triad Only"},
      {L"Common_Undo", MTB::Button, L"Take back the last step"},
      kOk,
      kApply,
      kCancel}},
};

} // namespace

std::optional<std::vector<MTB::Item>> FindMiniToolbarLayout(std::wstring_view name)
{
    const auto layout = std::ranges::find(kLayouts, name, &LayoutDefinition::name);
    if (layout == std::end(kLayouts))
        return std::nullopt;
    std::vector<MTB::Item> items;
    for (const ItemDefinition& definition : layout->items) {
        MTB::Item& item =
            items.emplace_back(MTB::Item{definition.name,
                                         definition.type,
                                         {{MTB::Text, definition.text}, {MTB::Tooltip, definition.tooltip}},
                                         {},
                                         {}});
        for (const ItemDefinition& entry : definition.entries)
            item.entries.push_back({entry.name, entry.type, {{MTB::Text, entry.text}}, {}, {}});
        if (definition.previews)
            item.numbers[MTB::PreviewsEntries] = true;
        if (!definition.hasMenu)
            item.numbers[MTB::HasMenu] = false;
        else if (item.type == MTB::ValueEdit)
            for (const ItemDefinition& command : kValueCommands)
                item.entries.push_back({command.name, command.type, {{MTB::Text, command.tooltip}}, {}, {}});
    }
    return items;
}
