// Draws a dialog as the user first sees it, without the program behind it: dialog-picture LIBRARY ID PICTURE
#include "Windows/DialogWindow.h"
#include "Windows/Screen.h"

#include <cstdio>

int main(int argc, char** argv)
{
    if (argc != 4) {
        std::fprintf(stderr, "dialog-picture LIBRARY ID PICTURE\n");
        return 2;
    }
    const HMODULE module = OpenResourceLibrary(std::filesystem::absolute(argv[1]));
    // Base 0 lets the ID be written as 100 or as 0x64. Text that is no number becomes 0.
    auto dialog = FindDialogTemplate(module, static_cast<UINT>(std::strtoul(argv[2], nullptr, 0)));
    if (dialog)
        dialog->style &= ~WS_CHILD; // a page stands alone here
    const HWND window = dialog ? CreateDialogWindow(*dialog, module, nullptr) : nullptr;
    if (!window) {
        std::fprintf(stderr, "%s has no dialog %s that can be shown\n", argv[1], argv[2]);
        return 1;
    }
    // SWP_NOSIZE keeps the size of the template, so the two last zeros don't count. The messages
    // must be handled before the screen is read, or the picture would lack what the dialog paints
    // in answer to them.
    SetWindowPos(window, nullptr, 0, 0, 0, 0, SWP_NOSIZE | SWP_NOZORDER | SWP_SHOWWINDOW);
    PumpMessages();

    RECT rect;
    GetWindowRect(window, &rect);
    const Image& screen = GetScreenImage();
    Image picture(rect.right - rect.left, rect.bottom - rect.top);
    // Parts of the window beyond the edge of the screen have no pixels to copy and stay as the new
    // picture had them.
    for (int y = 0; y < picture.height; ++y)
        for (int x = 0; x < picture.width; ++x)
            if (screen.Contains(rect.left + x, rect.top + y))
                picture.At(x, y) = screen.At(rect.left + x, rect.top + y);
    DestroyWindow(window);
    return picture.WritePng(argv[3]) ? 0 : 1;
}
