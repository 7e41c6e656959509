// What an area of the library brings into the documents of this application. Each says it with static objects in a file
// of its own.
#pragma once

#include "KU/SelectionFilter.h"
#include "ZrkYU/EventTarget.h"

#include <memory>

class ZOxSceneDoc;

// Gives each new document the commands of the area.
class CommandArea
{
public:
    using SetUp = void (*)(ZOxSceneDoc* document);

    explicit CommandArea(SetUp setUp);
    static void SetUpAll(ZOxSceneDoc* document);
};

// Gives each new document a listener, which hears the events of its views whatever command runs.
class ListenerArea
{
public:
    enum Place // in which they are asked
    {
        Navigation,
        ArrowKeys,
        Zoom,
        Rotate,
        Pan,
        PreviousView,
        DebugKeys,
    };
    using Make = std::unique_ptr<YUxEventTarget> (*)();

    ListenerArea(Place place, Make make);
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
