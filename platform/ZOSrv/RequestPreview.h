// A change request that is shown in the model before anybody confirms it, as dialogs do while the user works in them.
#pragma once

#include "JAx/Async.h"
#include "ZOSrv/ChangeRequest.h"
#include "ZOSrv/Previewer.h"

class ZOxRequestPreview : private JAxQOxAsyncSupport
{
public:
    struct Content
    {
        ZOxSceneDoc* document = nullptr;         // that it changes
        SmartPtr<ZOxChangeRequest> request = {}; // null: there is nothing to show
    };

    // The first makes the request from what the user has entered by now. The second is called whenever something else
    // is shown than before, or nothing.
    ZOxRequestPreview(std::function<Content()> make, std::function<void()> redraw);

    JAxResult Show();      // at once, in place of what is shown
    void ShowAfterwards(); // once after the current message, however often that asks for it
    void Hide();           // until somebody asks again

    // Also while it steps aside for another change. Not when the request was refused.
    bool IsWanted() const { return m_isWanted; }

private:
    void TakeBack();

    std::function<Content()> m_make;
    std::function<void()> m_redraw;
    bool m_isWanted = false;
    bool m_isDue = false; // after the current message
    ZOxPreviewer m_previewer{[this] {
                                 TakeBack();
                                 m_redraw();
                             },
                             [this] { ShowAfterwards(); }};
    SmartPtr<ZOxChangeRequest> m_request; // that is shown
};
