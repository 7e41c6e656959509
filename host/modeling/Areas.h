// What an area of the library brings into the documents of this application. Each says it with static objects in a file
// of its own.
#pragma once

#include "KU/SelectionFilter.h"

class ZOxSceneDoc;

// Gives each new document the commands of the area.
class CommandArea
{
public:
    using SetUp = void (*)(ZOxSceneDoc* document);

    explicit CommandArea(SetUp setUp);
    static void SetUpAll(ZOxSceneDoc* document);
};

// Something that the default command can select, and that a picking step can ask for by its name.
class PickKind
{
public:
    using Make = SmartPtr<ZOxFilterItem> (*)();

    PickKind(const wchar_t* name, Make make);
    static SmartPtr<ZOxFilterItem> MakeItem(const std::wstring& name); // null when nothing is called that
    static const std::vector<std::pair<std::wstring, Make>>& GetAll();
};
