#include "Command/Triad/TriadListener.h"

#include "Command/Triad/TriadManipulator.h"
#include "Command/Triad/TriadSelector.h"
#include "KU/SelectionFilter.h"
#include "ZOSrv/ChangeRequest.h"

QVxTriadListener::QVxTriadListener() : QVxStaticEditListener(nullptr)
{
    auto filter = std::make_unique<ZOxSelectionFilter>();
    filter->Add(MakeCounted<QVxTriadFilter>());
    SetFilter(std::move(filter));

    m_manipulators = MakeTriadManipulators();
    for (const auto& manipulator : m_manipulators)
        AddSetManipulator(manipulator.get());
}

QVxTriadListener::~QVxTriadListener() = default;
