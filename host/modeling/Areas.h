// What an area of the library brings into the documents of this application. Each says it with static objects in a file
// of its own.
#pragma once

#include "KU/SelectionFilter.h"

#include <memory>

class QVxSelectCmd;
class VOxSceneView;
class YUxEventTarget;
class ZOxSceneDoc;

// Gives each document the commands of the area, once somebody is going to work in it.
class CommandArea
{
public:
    using SetUp = void (*)(ZOxSceneDoc* document);

    explicit CommandArea(SetUp setUp);
    static void SetUpAll(ZOxSceneDoc* document);
};

// Gives each new view what works on it alone.
class ViewArea
{
public:
    using SetUp = void (*)(VOxSceneView* view);

    explicit ViewArea(SetUp setUp);
    static void SetUpAll(VOxSceneView* view);
};

// A listener of every command: it hears the keys and the mouse before the running step.
class CommonListener
{
public:
    enum ERank // in which they are asked
    {
        Navigation, // before the command's own, or what lies behind the view cube would be dragged
        ArrowKeys,
        Zoom,
        Rotate,
        Pan,
        PreviousView,
        DebugKeys
    };
    using Make = std::unique_ptr<YUxEventTarget> (*)(ZOxSceneDoc* document); // null: it isn't needed

    CommonListener(ERank rank, Make make);
    static void AddAll(ZOxSceneDoc* document);
};

// Something that a picking step can ask for by its name.
class PickKind
{
public:
    using Make = SmartPtr<ZOxFilterItem> (*)();

    enum EPickedBy
    {
        All,     // the default command too
        Request, // only those who ask for it
    };

    PickKind(const wchar_t* name, Make make, EPickedBy pickedBy = All);

    // Makes a filter item of that class, for the constructor.
    template <class Item, auto... arguments> static SmartPtr<ZOxFilterItem> MakeOf()
    {
        return MakeCounted<Item>(arguments...);
    }

    static SmartPtr<ZOxFilterItem> MakeItem(const std::wstring& name); // null when nothing is called that
    // The default command of the document takes all that nobody has to ask for, and in an assembly components as a
    // whole.
    static void ServeDefaults(QVxSelectCmd& command, ZOxSceneDoc& document);
};
