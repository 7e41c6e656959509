// Commands that are created, enabled and reached together.
#pragma once

#include "ZOUI/Command/Command.h"

#include <vector>

class ZOxSceneDoc;

class ZOxCommandGroup : public CCmdTarget
{
    DECLARE_DYNAMIC(ZOxCommandGroup)
    DECLARE_MESSAGE_MAP()

public:
    void Add(std::unique_ptr<ZOxCommand> command);
    virtual int IsEnabled() { return 1; }               // 0: none of the commands can be used
    virtual bool WorksOnViews() const { return false; } // and on nothing else, so that a locked document has them too

    ZOxCommand* FindCommand(UINT id) const; // null when no command of the group has the id
    const std::vector<std::unique_ptr<ZOxCommand>>& GetCommands() const { return m_commands; }

    // A command goes to the first that handles it; a framework event to all, until one answers more than 0.
    BOOL OnCmdMsg(UINT id, int code, void* extra, AFX_CMDHANDLERINFO* info) override;

private:
    std::vector<std::unique_ptr<ZOxCommand>> m_commands;
};

class ZOxDocCommandGroup : public ZOxCommandGroup
{
    DECLARE_DYNAMIC(ZOxDocCommandGroup)
    DECLARE_MESSAGE_MAP()

public:
    explicit ZOxDocCommandGroup(ZOxSceneDoc* document) : m_document(document) {}

    ZOxSceneDoc* GetDocument() const { return m_document; }

private:
    ZOxSceneDoc* m_document;
};
