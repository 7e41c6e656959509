// The commands that move the camera.
#pragma once

#include "ZOUI/Resources.h" // ID_PAN and its like

// What shows a side or a part of the model, or a view that was before.
enum : UINT
{
    ID_VIEW_TOP = 24853,
    ID_VIEW_BOTTOM = 29192,
    ID_VIEW_FRONT = 24838,
    ID_VIEW_BACK = 29190,
    ID_VIEW_LEFT = 29191,
    ID_VIEW_RIGHT = 24849,
    ID_VIEW_ISO = 24841,
    ID_VIEW_ISO_AT_ONCE = 24776, // the picture doesn't travel there
    ID_VIEW_TRIMETRIC = 24875,
    ID_VIEW_PREVIOUS = 24756,
    ID_VIEW_NEXT = 24728,

    ID_ZOOM_WINDOW = 24872,
    ID_ZOOM_SELECTED = 24871,
    ID_ZOOM_SELECTED_BROWSER = 24766, // the same command, from other places
    ID_ZOOM_SELECTED_MENU = 24689,

    IDM_VIEW_ISO = 2630,
    IDM_VIEW_NEXT = 2632,
    IDM_VIEW_PREVIOUS = 2635,
    IDM_ZOOM = 2641, // starts zooming
    IDM_ZOOM_SELECTED = 2629,
    IDM_LOOK_AT = 2637,
    IDM_PAN = 2634, // starts moving the view
    // Those of the running commands.
    IDM_ZOOMING_FLAT = 2516, // in a view of a drawing
    IDM_ZOOMING = 2638,
    IDM_ZOOMING_SELECTED = 2639,
    IDM_ZOOMING_WINDOW = 2642,
    IDM_LOOKING_AT = 2631,
    IDM_PANNING_FLAT = 2515,
    IDM_PANNING = 2633,

    IDC_ZOOM_WINDOW = 10656,
    IDC_ZOOM_SELECTED = 10659,
    IDC_LOOK_AT = 10200,

    MSG_ZOOM_SELECTED = 0x605005EC,
    MSG_ZOOM_WINDOW = 0x605005ED,
    MSG_LOOK_AT = 0x6050046E,
};

// Moving the camera by hand.
enum : UINT
{
    ID_VIEW_BEGIN_INTERACTIVE = 24824, // the user starts to move the camera; goes to the running command
    ID_VIEW_END_INTERACTIVE = 24825,
    ID_VIEW_BEGIN_COMMAND = 24820, // the same from other modules
    ID_VIEW_END_COMMAND = 24821,

    IDC_ZOOM_REVERSED = 9863,
    IDC_PAN = 9868,
    IDC_ROTATE_FREELY = 9869,
    IDC_ZOOM = 9874,

    MSG_PAN = 0x605002F4,
    MSG_ROTATE = 0x605002F5,
    MSG_ZOOM = 0x605002F6,
};
