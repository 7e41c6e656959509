// Styles of older libraries, which were files of plain values:
//
//     <Styles Version="1">
//       <Style Name="Brick" Color="180 70 50" Schema="MasonryCMUSchema" Texture="brick.png"/>   a colour
//       <Style Name="Wall" Density="1.8" Appearance="Brick"/>                                    a material
//     </Styles>
#pragma once

#include "KU/Asset.h"

#include <filesystem>

class KUxTavrineLib;
class KUxXmlElement;

struct KUxMigratedStyle
{
    KUxTavrineAssetPtr asset{}; // null: the values are damaged
    bool isIncomplete = false;  // it refers to what isn't there
    bool isKnown = false;       // the library has one of that name, which stays

    // Pictures are named as seen from the folder of the older library.
    static KUxMigratedStyle MigrateColor(const KUxXmlElement& style, KUxTavrineLib& library,
                                         const std::filesystem::path& folder);
    static KUxMigratedStyle MigrateMaterial(const KUxXmlElement& style, KUxTavrineLib& library);
};
