/*
 * Registers a tool class under its commands and builders for the lifetime of the registration
 * object. The builders' order is kept, as it settles who gets a pick; the destructor removes
 * everything by tool class.
 */
#include "Command/WorkFeature/CGMethod.h"

#include "QvSrv/WorkFeature/CGUtil.h"

QVxCGToolRegistration::QVxCGToolRegistration(const CRuntimeClass* toolClass, std::initializer_list<uint32_t> commands,
                                             std::initializer_list<const CRuntimeClass*> builders)
    : m_toolClass(toolClass)
{
    for (const uint32_t command : commands)
        QVxCGUtil::Get().AddToolClass(command, toolClass);
    for (const CRuntimeClass* builder : builders)
        QVxCGUtil::Get().AddCGRequestBuilderClass(toolClass, builder);
}

QVxCGToolRegistration::~QVxCGToolRegistration()
{
    QVxCGUtil::Get().RemoveClasses(m_toolClass);
}
