/*
 * Holds the layouts of the mini-toolbars as tables and makes items from them when a toolbar asks
 * by name. The tables carry message numbers instead of words, so the words are loaded at each
 * request. Definitions that several layouts share stand above the layouts, which copy them while
 * the tables are set up from top to bottom. FindMiniToolbarLayout looks a name up, turns each
 * definition into an item, and gives value fields their common menu. What it returns belongs to
 * the caller, and changes to it don't reach the tables.
 */
#include "ZOUI/MiniToolbar/MiniToolbarLayouts.h"

#include "JAx/Message.h"
#include "ZOUI/MiniToolbar/Resources.h"

#include <algorithm>

namespace {

using MTB = ZOxMiniToolbar;

// Filled by position in the tables below, so a new field belongs at the end, with a default; one
// put in between would shift the values of the definitions that are written out that far. The type
// holds a vector of itself for the entries of lists, but only one level of them is turned into
// items.
struct ItemDefinition
{
    const wchar_t* name;
    MTB::MTBItemType type = MTB::Button;
    uint32_t tooltip = 0; // messages; 0: none
    uint32_t text = 0;    // of items without an icon
    std::vector<ItemDefinition> entries{};
    // True leaves the item's number unset and gives a value field the entries of kValueCommands.
    // False sets HasMenu to false and adds none of them.
    bool hasMenu = true;   // of values
    // Read for the item itself. Of an entry in a list just the name, the type and the text are
    // taken over, so setting this on an entry has no effect.
    bool previews = false; // of lists: the entries as the user goes through them
};

struct LayoutDefinition
{
    // Points to a literal. The lookup compares the characters, not the pointers.
    const wchar_t* name;
    std::vector<ItemDefinition> items;
};

// These buttons have a tooltip but no text of their own. The layouts hold copies, so a change here
// reaches each layout that names them, provided they stay above the tables in which they are used.
const ItemDefinition kOk{MTB::OkButtonId, MTB::Button, MSG_MTB_OK};
const ItemDefinition kContinue{MTB::ContinueButtonId, MTB::Button, MSG_MTB_APPLY_AND_CONTINUE};
const ItemDefinition kCancel{MTB::CancelButtonId, MTB::Button, MSG_MTB_CANCEL};
const ItemDefinition kApply{MTB::ApplyButtonId, MTB::Button, MSG_MTB_APPLY};

// The menu of a value field. The message stands in the place of the tooltip, yet it becomes the
// text of the menu entry; one put in the place of the text would not be read.
const ItemDefinition kValueCommands[] = {
    {MTB::MeasureCmdId, MTB::Button, MSG_MTB_MEASURE},
    {MTB::ShowDimensionsCmdId, MTB::Button, MSG_MTB_SHOW_DIMENSIONS},
    {MTB::ToleranceCmdId, MTB::Button, MSG_MTB_TOLERANCE},
    {MTB::ListParametersCmdId, MTB::Button, MSG_MTB_LIST_PARAMETERS},
};

// Of a section of the view, whose plane is moved or turned.
std::vector<ItemDefinition> GetSectionItems(const ItemDefinition& value)
{
    // The three line breaks give four rows: the value with its buttons, the ways to change the
    // plane, the parts of the section, and the check box. Both section layouts come from here and
    // differ in the value alone.
    return {value,
            kOk,
            kContinue,
            kCancel,
            {L"", MTB::NewLine},
            {L"Section_Move", MTB::Button, MSG_MTB_MOVE_PLANE, MSG_MTB_MOVE},
            {L"Section_Rotate", MTB::Button, MSG_MTB_TURN_PLANE, MSG_MTB_TURN},
            {L"Section_Flip", MTB::Button, MSG_MTB_FLIP_SECTION, MSG_MTB_FLIP},
            {L"", MTB::NewLine},
            {L"Section_Quarter", MTB::Button, MSG_MTB_SHOW_QUARTER, MSG_MTB_QUARTER},
            {L"Section_ThreeQuarter", MTB::Button, MSG_MTB_SHOW_THREE_QUARTERS, MSG_MTB_THREE_QUARTERS},
            {L"Section_Plane1", MTB::Button, MSG_MTB_CHANGE_PLANE_1, MSG_MTB_PLANE_1},
            {L"Section_Plane2", MTB::Button, MSG_MTB_CHANGE_PLANE_2, MSG_MTB_PLANE_2},
            {L"", MTB::NewLine},
            {L"SectionView_ShowCapPreview", MTB::CheckBox, 0, MSG_MTB_FILL_CUT}};
}

// Of a toolbar in which points are typed: where its triad stands.
const ItemDefinition kPreciseInputMode{L"PreciseInput_InputMode",
                                       MTB::DropList,
                                       MSG_MTB_MEASURED_FROM,
                                       0,
                                       {{L"PreciseInput_Relative", MTB::Button, 0, MSG_MTB_RELATIVE},
                                        {L"PreciseInput_Absolute", MTB::Button, 0, MSG_MTB_ABSOLUTE}}};
// Shared, like the input mode above and the two buttons below, by both layouts for precise input,
// so that their last rows stay alike.
const ItemDefinition kRepositionTriad{L"PreciseInput_Reposition_Triad", MTB::Button, MSG_MTB_REPOSITION_TRIAD,
                                      MSG_MTB_REPOSITION};
const ItemDefinition kResetTriad{L"PreciseInput_Reset_Triad", MTB::Button, MSG_MTB_RESET_TRIAD, MSG_MTB_RESET};
const ItemDefinition kClosePreciseInput{L"PreciseInput_Close", MTB::Button, MSG_MTB_CLOSE_PRECISE_INPUT, MSG_MTB_CLOSE};

ItemDefinition MakeColorValue(const wchar_t* name)
{
    // Without tooltip, text, entries or menu. The last false has to be written out, because a
    // value field gets the menu by default.
    return {name, MTB::ValueEdit, 0, 0, {}, false};
}

// The inputs give the lists their entries, and the values their labels.
const std::vector<ItemDefinition> kAppearanceItems = {
    {L"ID_CMOverride_TextureList", MTB::DropList, MSG_MTB_APPEARANCE, MSG_MTB_APPEARANCES, {}, true, true},
    kOk,
    kApply,
    kCancel,
    {L"", MTB::NewLine},
    {L"INTERNAL_COLORWHEEL", MTB::Color, MSG_MTB_COLOR},
    {L"CMOverride_Color_RGB", MTB::Button, MSG_MTB_RED_GREEN_BLUE, MSG_MTB_RGB},
    {L"CMOverride_Color_HSB", MTB::Button, MSG_MTB_HUE_SATURATION_LUMINANCE, MSG_MTB_HSL},
    MakeColorValue(L"INTERNAL_RED"),
    MakeColorValue(L"INTERNAL_GREEN"),
    MakeColorValue(L"INTERNAL_BLUE"),
    {L"", MTB::NewLine},
    {L"ID_CMOverride_Mapping_Mode",
     MTB::DropList,
     MSG_MTB_MAPPING,
     0,
     {{L"CMOverride_Mapping_Auto", MTB::Button, 0, MSG_MTB_AUTOMATIC},
      {L"CMOverride_Mapping_Box", MTB::Button, 0, MSG_MTB_BOX_MAPPING},
      {L"CMOverride_Mapping_Cylidrical", MTB::Button, 0, MSG_MTB_CYLINDRICAL_MAPPING},
      {L"CMOverride_Mapping_Planar", MTB::Button, 0, MSG_MTB_PLANAR_MAPPING},
      {L"CMOverride_Mapping_Spherical", MTB::Button, 0, MSG_MTB_SPHERICAL_MAPPING},
      {L"CMOverride_Mapping_Align", MTB::Button, 0, MSG_MTB_ALIGN_DIRECTION}},
     true,
     true},
    {L"ID_CMOverride_Alignment", MTB::DropList, MSG_MTB_MAPPING_AXIS, 0, {}, true, true},
    {L"CMOverride_SaveAppearance", MTB::CheckBox, 0, MSG_MTB_SAVE_TO_LIBRARY},
};

// The order of the items is their order on the toolbar, from left to right and then row by row. A
// layout is found by going through this table, so of two with the same name the first would win.
// Lists without entries here, such as the one for the alignment, start out empty.
const LayoutDefinition kLayouts[] = {
    {L"AdjustAppearanceCmd", kAppearanceItems},
    {L"PartExtrudeCmd",
     {{L"PartExtrude_SelectProfile", MTB::Button, MSG_MTB_SELECT_PROFILE, MSG_MTB_PROFILE},
      {L"PartExtrude_DistanceRVEC", MTB::ValueEdit, MSG_MTB_DISTANCE},
      {L"PartExtrude_Flip", MTB::Button, MSG_MTB_FLIP_EXTRUSION, MSG_MTB_FLIP},
      kOk,
      kApply,
      kCancel}},
    {L"Debug_NonWAxMTB",
     {{L"NonWAx_DistanceRVEC", MTB::ValueEdit, MSG_MTB_DISTANCE},
      {L"NonWAx_AngleRVEC", MTB::ValueEdit, MSG_MTB_ANGLE},
      {L"NonWAx_PositionRVEC", MTB::ValueEdit, MSG_MTB_POSITION},
      {L"", MTB::NewLine},
      {L"Slider1", MTB::Slider, MSG_MTB_POSITION},
      {L"Common_SelectFace", MTB::Button, MSG_MTB_SELECT_FACE, MSG_MTB_FACE},
      kOk,
      kCancel}},
    {L"ClearOverridesCmd",
     {{L"Common_Select", MTB::Button, MSG_MTB_SELECT_OVERRIDDEN, MSG_MTB_SELECT},
      {L"CMClearOverrides_SelectAll", MTB::Button, MSG_MTB_SELECT_ALL_OVERRIDDEN, MSG_MTB_SELECT_ALL},
      kOk,
      kCancel}},
    {L"OffsetWorkPlaneCmd", {{L"WorkPlane_DistanceRVEC", MTB::ValueEdit, MSG_MTB_DISTANCE}, kOk, kContinue, kCancel}},
    {L"AngleWorkPlaneCmd", {{L"WorkPlane_AngleRVEC", MTB::ValueEdit, MSG_MTB_ANGLE}, kOk, kContinue, kCancel}},
    {L"SectionViewCmd_Move", GetSectionItems({L"WorkPlane_DistanceRVEC", MTB::ValueEdit, MSG_MTB_DISTANCE})},
    {L"SectionViewCmd_Rotate", GetSectionItems({L"WorkPlane_AngleRVEC", MTB::ValueEdit, MSG_MTB_ANGLE})},
    {L"AppearanceCmd", {{L"ShowAppearanceDlg", MTB::CheckBox, MSG_MTB_SHOW_APPEARANCES, MSG_MTB_APPEARANCES}, kCancel}},
    {L"MaterialCmd", {{L"ShowMaterialDlg", MTB::CheckBox, MSG_MTB_SHOW_MATERIALS, MSG_MTB_MATERIALS}, kCancel}},
    {L"QVxPreciseInputMTB",
     {{L"PreciseInput_LabelX", MTB::Label, 0, MSG_MTB_X},
      {L"PreciseInput_RVEC_X", MTB::ValueEdit, MSG_MTB_X_COORDINATE, 0, {}, false},
      {L"PreciseInput_LabelY", MTB::Label, 0, MSG_MTB_Y},
      {L"PreciseInput_RVEC_Y", MTB::ValueEdit, MSG_MTB_Y_COORDINATE, 0, {}, false},
      {L"PreciseInput_LabelZ", MTB::Label, 0, MSG_MTB_Z},
      {L"PreciseInput_RVEC_Z", MTB::ValueEdit, MSG_MTB_Z_COORDINATE, 0, {}, false},
      {L"", MTB::NewLine},
      kPreciseInputMode,
      kRepositionTriad,
      kResetTriad,
      kClosePreciseInput}},
    {L"QVxSketchPreciseInputMTB",
     {{L"PreciseInput_InputType",
       MTB::DropList,
       MSG_MTB_WHAT_IS_TYPED,
       0,
       {{L"PreciseInput_XY", MTB::Button, 0, MSG_MTB_X_AND_Y},
        {L"PreciseInput_PointXAngleX", MTB::Button, 0, MSG_MTB_X_AND_ANGLE},
        {L"PreciseInput_PointYAngleX", MTB::Button, 0, MSG_MTB_Y_AND_ANGLE},
        {L"PreciseInput_DistacneOriginAngleX", MTB::Button, 0, MSG_MTB_DISTANCE_AND_ANGLE}}},
      {L"PreciseInput_LabelX", MTB::Label, 0, MSG_MTB_X},
      {L"PreciseInput_RVEC_X", MTB::ValueEdit, MSG_MTB_X_COORDINATE, 0, {}, false},
      {L"PreciseInput_LabelY", MTB::Label, 0, MSG_MTB_Y},
      {L"PreciseInput_RVEC_Y", MTB::ValueEdit, MSG_MTB_Y_COORDINATE, 0, {}, false},
      {L"PreciseInput_LabelDistance", MTB::Label, 0, MSG_MTB_DISTANCE},
      {L"PreciseInput_RVEC_DISTANCE", MTB::ValueEdit, MSG_MTB_DISTANCE_FROM_THE_TRIAD, 0, {}, false},
      {L"PreciseInput_LabelAngle", MTB::Label, 0, MSG_MTB_ANGLE},
      {L"PreciseInput_RVEC_ANGLE", MTB::ValueEdit, MSG_MTB_ANGLE_FROM_THE_X_AXIS, 0, {}, false},
      {L"", MTB::NewLine},
      kPreciseInputMode,
      kRepositionTriad,
      kResetTriad,
      kClosePreciseInput}},
    {L"QVxTriadQtMTB",
     {{L"QVxTriadQtLabel_X", MTB::Label, 0, MSG_MTB_X},
      {L"QVxTriadQtRVEC_X", MTB::ValueEdit, MSG_MTB_ALONG_THE_X_AXIS},
      {L"QVxTriadQtLabel_Y", MTB::Label, 0, MSG_MTB_Y},
      {L"QVxTriadQtRVEC_Y", MTB::ValueEdit, MSG_MTB_ALONG_THE_Y_AXIS},
      {L"QVxTriadQtLabel_Z", MTB::Label, 0, MSG_MTB_Z},
      {L"QVxTriadQtRVEC_Z", MTB::ValueEdit, MSG_MTB_ALONG_THE_Z_AXIS},
      {L"QVxTriadQtLabel_A", MTB::Label, 0, MSG_MTB_ANGLE},
      {L"QVxTriadQtRVEC_A", MTB::ValueEdit, MSG_MTB_ABOUT_THE_SELECTED_AXIS},
      {L"", MTB::NewLine},
      {L"QVxTriadQtRedefineTriad", MTB::Button, MSG_MTB_REDEFINE_TRIAD, MSG_MTB_REDEFINE},
      {L"QVxTriadQtRepositionTriad", MTB::Button, MSG_MTB_MOVE_TRIAD_ONLY, MSG_MTB_TRIAD_ONLY},
      {L"Common_Undo", MTB::Button, MSG_MTB_UNDO},
      kOk,
      kApply,
      kCancel}},
};

} // namespace

// Builds a new set of items on each call. An unknown name gives nullopt, which differs from a
// layout that is known but has no items.
std::optional<std::vector<MTB::Item>> FindMiniToolbarLayout(std::wstring_view name)
{
    // The projection hands the name of each layout to the comparison; case matters.
    const auto layout = std::ranges::find(kLayouts, name, &LayoutDefinition::name);
    if (layout == std::end(kLayouts))
        return std::nullopt;
    std::vector<MTB::Item> items;
    for (const ItemDefinition& definition : layout->items) {
        // The reference stays good for the rest of the round, because the next item is added only
        // after this one is finished. Message 0 is passed on to the loader like the others.
        MTB::Item& item = items.emplace_back(MTB::Item{definition.name,
                                                       definition.type,
                                                       {{MTB::Text, JAxUtil::LoadJAxMessage(definition.text)},
                                                        {MTB::Tooltip, JAxUtil::LoadJAxMessage(definition.tooltip)}},
                                                       {},
                                                       {}});
        // Entries go in by their order in the table, and that place is what CurrentEntry counts
        // from 0. In the list of input modes the relative one is 0 and the absolute one 1.
        for (const ItemDefinition& entry : definition.entries)
            item.entries.push_back(
                {entry.name, entry.type, {{MTB::Text, JAxUtil::LoadJAxMessage(entry.text)}}, {}, {}});
        // Numbers are written only where the definition departs from the usual; otherwise the item
        // answers with its own default.
        if (definition.previews)
            item.numbers[MTB::PreviewsEntries] = true;
        // PartExtrude_DistanceRVEC keeps its menu and gets the four value commands as entries.
        // PreciseInput_RVEC_X has false here, so it gets HasMenu false and no entries. An item of
        // another type with a menu passes both branches unchanged.
        if (!definition.hasMenu)
            item.numbers[MTB::HasMenu] = false;
        else if (item.type == MTB::ValueEdit)
            for (const ItemDefinition& command : kValueCommands)
                item.entries.push_back(
                    {command.name, command.type, {{MTB::Text, JAxUtil::LoadJAxMessage(command.tooltip)}}, {}, {}});
    }
    return items;
}
