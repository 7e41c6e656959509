// Lets the user drag and click the triad of a running command. Register it with the command while the triad is shown.
#pragma once

#include "Scene/Edit/EditListener.h"

class QVxTriadManipulatorBase;

class QVxTriadListener : public QVxStaticEditListener
{
public:
    QVxTriadListener();
    ~QVxTriadListener() override;

private:
    std::vector<std::unique_ptr<QVxTriadManipulatorBase>> m_manipulators; // one for each kind of hot zone
};
