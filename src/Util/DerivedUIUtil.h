// Fills the combo boxes in which the user chooses a member or a model state of another file.
#pragma once

#include "Pravik/PresetUnits.h"

#include <string>
#include <string_view>

class CComboBox;
class YAZxDocument;
class YAZxRep;
class ZOxSceneDoc;

class QVxDerivedUIUtil
{
public:
    static void AppendKitCompMembers(const YAZxRep& rep, CComboBox& combo);
    // The primary one first. The given one is selected, or the first when it isn't in the list.
    static void AppendModelStates(const YAZxRep& rep, CComboBox& combo);

    static int GetIndexFromModelStateName(const YAZxDocument* document, std::wstring_view name, const CComboBox& combo);
    static std::wstring GetSelectedModelStateName(const YAZxDocument* document, const CComboBox& combo);
};

JEVxBuiltInPresetUnits GetPresetUnitsOfDocument(ZOxSceneDoc* document);
