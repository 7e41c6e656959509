#include "Command/Triad/TriadListener.h"

#include "Command/Triad/TriadManipulator.h"
#include "Command/Triad/TriadSelector.h"
#include "KU/SelectionFilter.h"
#include "ZOSrv/ChangeRequest.h"

IMPLEMENT_DYNAMIC(QVxTriadListener, QVxStaticEditListener)
BEGIN_MESSAGE_MAP(QVxTriadListener, QVxStaticEditListener)
END_MESSAGE_MAP()

QVxTriadListener::QVxTriadListener() : QVxStaticEditListener(nullptr)
{
    auto filter = std::make_unique<ZOxSelectionFilter>();
    filter->Add(MakeCounted<QVxTriadFilter>());
    SetFilter(std::move(filter));

    m_manipulators.push_back(std::make_unique<QVxTriadAxialMoveManipulator>());
    m_manipulators.push_back(std::make_unique<QVxTriadAxialRotateManipulator>());
    m_manipulators.push_back(std::make_unique<QVxTriadPlanarMoveManipulator>());
    m_manipulators.push_back(std::make_unique<QVxTriadFreeMoveManipulator>());
    m_manipulators.push_back(std::make_unique<QVxTriadSphereRotateManipulator>());
    m_manipulators.push_back(std::make_unique<QVxTriadSphereDragManipulator>());
    m_manipulators.push_back(std::make_unique<QVxTriadRadiusDragManipulator>());
    m_manipulators.push_back(std::make_unique<QVxTriadAxialScaleManipulator>());
    m_manipulators.push_back(std::make_unique<QVxTriadPlanarScaleManipulator>());
    m_manipulators.push_back(std::make_unique<QVxTriadGlobalScaleManipulator>());
    for (const auto& manipulator : m_manipulators)
        AddSetManipulator(manipulator.get());
}

QVxTriadListener::~QVxTriadListener() = default;
