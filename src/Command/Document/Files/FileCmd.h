// Leads from a selected object that stands for a file to that file: shows it in its folder, or copies its path.
#pragma once

#include "ZOUI/Command/DocCmd.h"

#include <string>

class QVxFileCmd : public ZOxDocCmd
{
    DECLARE_DYNAMIC(QVxFileCmd)
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxFileCmd(ZOxSceneDoc* document) : ZOxDocCmd(document, true) {}

    void OnActivate() override;
    void OnUpdateCommand(CCmdUI* ui);
    int OnExtendContextMenu(void* extender);

private:
    enum class Action
    {
        None,
        OpenLocation,
        CopyPath
    };

    void OnOpenFileLocation() { Run(Action::OpenLocation); }
    void OnCopyFilePath() { Run(Action::CopyPath); }
    void Run(Action action);
    std::wstring GetFilePath(const SmartPtr<ZOxSelectionSet>& selected) const; // empty unless it is one with a file

    Action m_action = Action::None;
};
