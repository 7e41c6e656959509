// The list of lighting styles: those with an environment first, then those with lamps only. The chosen one lights the
// views of the document.
#pragma once

#include "ZOUI/Command/DocCmd.h"

class QVxLightingStyleCmd : public ZOxDocCmd
{
    DECLARE_DYNAMIC(QVxLightingStyleCmd)
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxLightingStyleCmd(ZOxSceneDoc* document);

    void OnUpdateCommand(CCmdUI* ui); // fills the combo box that shows the command
    void OnStyleName();               // the ribbon says which one was chosen
    void OnSelEndOk();
    void OnMenu(); // fills the menu that comes with the message

private:
    void Choose(const std::wstring& text);

    std::wstring m_shownName; // of the active style
};
