// Who takes input while a modal window is open.
#pragma once

#include "Windows/Window.h"

#include <vector>

// Keeps all other windows from taking input, for as long as the object lives, and closes open menus. Afterwards the
// user goes on where he was. It begins before the modal window is made and ends before that one goes.
class ModalInput
{
public:
    ModalInput();
    ModalInput(const ModalInput&) = delete;
    ~ModalInput();

private:
    HWND m_active, m_focus;
    std::vector<HWND> m_disabled;
};
