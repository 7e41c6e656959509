// Commands whose meaning depends on what runs: OK, apply, cancel, back. A dialog that is open may serve them, otherwise
// the running command does.
#pragma once

#include "ZOUI/Resources.h"

#include <vector>

class CCmdUI;
class ZOxMenuContext;

class ZOxQOxContextualCommandsProvider
{
public:
    virtual ~ZOxQOxContextualCommandsProvider() = default;

    virtual bool IsCommandAvailable(UINT id) = 0;
    virtual bool ExecuteCommand(UINT id) = 0; // false when it isn't its command
    virtual bool UpdateCommandUI(UINT id, CCmdUI* ui) = 0;
};

class ZOxContextualCommands
{
public:
    static ZOxContextualCommands& Get();

    void AddProvider(ZOxQOxContextualCommandsProvider* provider); // not owned
    void RemoveProvider(ZOxQOxContextualCommandsProvider* provider);

    bool IsContextualCommandAvailable(UINT id);
    bool Execute(UINT id);
    bool Update(UINT id, CCmdUI* ui);

    // Adds the command to a menu, with the text that it has now; does nothing while it isn't available.
    void InsertContextualCommand(UINT position, ZOxMenuContext* menuContext, UINT id);

private:
    std::vector<ZOxQOxContextualCommandsProvider*> m_providers;
};
