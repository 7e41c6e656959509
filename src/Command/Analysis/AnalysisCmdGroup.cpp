/*
 * Collects the makers of analysis commands by place, and builds a command from each for a
 * document's group.
 */
#include "Command/Analysis/AnalysisCmdGroup.h"

#include <map>

namespace {
std::map<QVxATCommandEntry::EPlace, QVxATCommandEntry::MakeCommand>& AnalysisCommands()
{
    // Created at first use, so entries constructed as static objects in any file find it ready.
    static std::map<QVxATCommandEntry::EPlace, QVxATCommandEntry::MakeCommand> commands;
    return commands;
}
} // namespace

QVxATCommandEntry::QVxATCommandEntry(EPlace place, MakeCommand make) : m_place(place)
{
    // A second entry for the same place replaces the first.
    AnalysisCommands()[place] = make;
}

QVxATCommandEntry::~QVxATCommandEntry()
{
    AnalysisCommands().erase(m_place);
}

QVxAnalysisToolsCmdGroup::QVxAnalysisToolsCmdGroup(ZOxSceneDoc* document) : ZOxDocCommandGroup(document)
{
    // The map yields the commands in ascending order of place, whatever the order of registration.
    for (const auto& [place, make] : AnalysisCommands())
        Add(make(document));
}
