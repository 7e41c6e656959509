// Copy and Paste of a document. Its other commands say what they can give and take: see the events in ZOUI/Resources.h.
#pragma once

#include "ZOUI/Command/CommandGroup.h"

class ZOxClipboardCommands : public ZOxDocCommandGroup
{
    DECLARE_DYNAMIC(ZOxClipboardCommands)
    DECLARE_MESSAGE_MAP()

public:
    using ZOxDocCommandGroup::ZOxDocCommandGroup;

    bool CanCopy();  // something of what the user has selected
    bool CanPaste(); // what is on the clipboard now, and no command runs

    void OnCopy();
    void OnPaste();
    void OnUpdateCopy(CCmdUI* ui);
    void OnUpdatePaste(CCmdUI* ui);

private:
    void Ask(UINT event, void* data);
};
