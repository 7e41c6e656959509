/*
 * Keeps a list of all living ZOxUnsavedWork objects and asks those of a command whether it may
 * end. The first refusal ends the asking.
 */
#include "ZOUI/Command/UnsavedWork.h"

#include "ZOUI/Command/SceneDocUI.h"

#include <algorithm>

namespace {
std::vector<ZOxUnsavedWork*>& AllUnsavedWork()
{
    static std::vector<ZOxUnsavedWork*>& all = *new std::vector<ZOxUnsavedWork*>; // outlives static windows
    return all;
}
} // namespace

ZOxUnsavedWork::ZOxUnsavedWork(const ZOxCommand* command) : m_command(command)
{
    AllUnsavedWork().push_back(this);
}

ZOxUnsavedWork::~ZOxUnsavedWork()
{
    std::erase(AllUnsavedWork(), this);
}

bool ZOxUnsavedWork::MayEnd(const ZOxCommand& command)
{
    // Goes through a copy, because the answers can add or remove entries. A pointer is looked up
    // in the real list before it is used.
    return std::ranges::all_of(std::vector(AllUnsavedWork()), [&](ZOxUnsavedWork* each) {
        const bool isThere = std::ranges::count(AllUnsavedWork(), each) > 0; // a question can last
        return !isThere || each->m_command != &command || each->MayEnd();
    });
}

bool ZOxUnsavedWork::MayEndCommands(const ZOxSceneDocUI& ui)
{
    return std::ranges::all_of(std::vector(ui.GetStackedCommands()),
                               [](const ZOxCommand* command) { return MayEnd(*command); });
}
