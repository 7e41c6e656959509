// The commands of a part that lay analyses over its faces, and those for stored ones.
#pragma once

#include "ZOUI/Command/CommandGroup.h"

#include <functional>

// Registers a command in the source that has it:
//     const QVxATCommandEntry s_zebra(QVxATCommandEntry::Zebra, &QVxATCommandEntry::Make<QVxATZebraCmd>);
class QVxATCommandEntry
{
public:
    enum EPlace : int // in the group
    {
        CrossSection,
        Gaussian,
        Curvature,
        Draft,
        Zebra,
        Visibility,
        Copy,
        Edit,
        Activate,
    };
    using MakeCommand = std::unique_ptr<ZOxCommand> (*)(ZOxSceneDoc* document);

    QVxATCommandEntry(EPlace place, MakeCommand make);
    QVxATCommandEntry(const QVxATCommandEntry&) = delete;
    QVxATCommandEntry& operator=(const QVxATCommandEntry&) = delete;
    ~QVxATCommandEntry();

    template <class Command> static std::unique_ptr<ZOxCommand> Make(ZOxSceneDoc* document)
    {
        return std::make_unique<Command>(document);
    }

private:
    const EPlace m_place;
};

class QVxAnalysisToolsCmdGroup : public ZOxDocCommandGroup
{
public:
    explicit QVxAnalysisToolsCmdGroup(ZOxSceneDoc* document);
};
