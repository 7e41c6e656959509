// Reads resource libraries: the dialogs, menus, strings, messages and images that a module brings along in one file.
#pragma once

#include "Windows/Drawing/Image.h"
#include "Windows/Types.h"

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

enum ResourceType : UINT
{
    RT_BITMAP = 2,
    RT_MENU = 4,
    RT_DIALOG = 5,
    RT_STRING = 6,
    RT_ACCELERATOR = 9,
    RT_MESSAGETABLE = 11,
    RT_GROUP_CURSOR = 12,
    RT_GROUP_ICON = 14,
    RT_NAMED_MESSAGE = 100, // a message that is known by a name instead of a number
};

// Positions and sizes are dialog units: a quarter of the font's average character width, an eighth of its height.
struct DialogControl
{
    std::wstring className; // "Button", "Edit", "SysListView32", ...
    std::wstring text;      // "#123" names the image 123
    UINT id = 0;
    DWORD style = 0;
    DWORD exStyle = 0;
    int x = 0, y = 0, cx = 0, cy = 0;
};

struct DialogTemplate
{
    std::wstring caption;
    std::wstring fontName;
    int fontSize = 0; // points; 0: the dialog font
    DWORD style = 0;
    DWORD exStyle = 0;
    UINT menu = 0;
    int x = 0, y = 0, cx = 0, cy = 0;
    std::vector<DialogControl> controls; // in tab order
};

struct MenuTemplateItem
{
    std::wstring text;
    UINT id = 0;    // 0 for separators and submenus
    UINT flags = 0; // MF_...
    std::vector<MenuTemplateItem> items;
};

enum : UINT
{
    FVIRTKEY = 0x1,
    FSHIFT = 0x4,
    FCONTROL = 0x8,
    FALT = 0x10
};
struct AcceleratorEntry
{
    UINT flags = 0;
    UINT key = 0;
    UINT command = 0;
};

struct ResourceImage
{
    Image image;
    POINT hotSpot; // of a cursor
};

// Opens the file as a resource library, or answers null when it isn't one. A library that is opened again keeps its
// handle and wants closing as often.
HMODULE OpenResourceLibrary(const std::filesystem::path& path);
HMODULE FindResourceLibrary(const std::filesystem::path& path); // the open library of that path, or null
bool CloseResourceLibrary(HMODULE module);                      // false: not a resource library

// The texts and dialogs of the platform itself, always there.
HMODULE GetPlatformResources();

// Of every other module these answer "not there", so they can be asked of any handle.
bool HasResource(HMODULE module, UINT type, UINT id);
std::wstring_view FindResourceString(HMODULE module, UINT id); // empty when there is none
std::wstring_view FindMessage(HMODULE module, UINT id);        // the same
std::wstring_view FindMessage(HMODULE module, std::string_view name);
std::optional<DialogTemplate> FindDialogTemplate(HMODULE module, UINT id);
std::optional<std::vector<MenuTemplateItem>> FindMenuTemplate(HMODULE module, UINT id);
std::vector<AcceleratorEntry> FindAccelerators(HMODULE module, UINT id);
std::optional<ResourceImage> FindImage(HMODULE module, UINT type, UINT id); // RT_BITMAP, RT_GROUP_ICON, RT_GROUP_CURSOR
