/*
 * Keeps one list of attach and detach pairs, filled by the constructor, run forwards by AttachAll
 * and backwards by DetachAll.
 */
#include "Main/LibrarySetup.h"

namespace {
std::vector<std::pair<QVxLibrarySetup::Step, QVxLibrarySetup::Step>>& Areas()
{
    // Made on first use, so static objects of other files can register in any order.
    static std::vector<std::pair<QVxLibrarySetup::Step, QVxLibrarySetup::Step>> areas;
    return areas;
}
} // namespace

QVxLibrarySetup::QVxLibrarySetup(Step attach, Step detach)
{
    Areas().emplace_back(attach, detach);
}

void QVxLibrarySetup::AttachAll()
{
    for (const auto& [attach, detach] : Areas())
        attach();
}

void QVxLibrarySetup::DetachAll()
{
    for (auto area = Areas().rbegin(); area != Areas().rend(); ++area)
        area->second();
}
