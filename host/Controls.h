// Finds the controls that steps work on, and moves the mouse for them.
#pragma once

#include "Scenario.h"
#include "Windows/Input.h"
#include "ZOUI/MiniToolbar/MiniToolbar.h"

// Longer than a double click: what follows is a click of its own.
constexpr DWORD kPause = 600;

struct ToolbarItem
{
    HWND window = nullptr;
    ZOxMiniToolbar::MTBItemType type{};
};

// Of a command or control: "20814" or "IDC_FIND_TEXT". Nothing for the name of something else.
std::optional<int> FindId(const std::string& word);
int ReadId(Words& words, const char* what); // a step error without one
HWND FindControl(int id);                   // in the window in front, or anywhere else; a step error without one
ToolbarItem FindToolbarItem(const std::string& name);
HWND ReadControl(Words& words); // a dialog's control by its id, or an item of a mini-toolbar by its name
POINT MiddleOf(HWND control);
std::string DescribeKind(HWND window); // its class, without the handles that the names of some end with

void MoveTo(POINT place);
void Press(MouseButton button, bool isDown);
void Click(POINT place, MouseButton button, int times = 1);
