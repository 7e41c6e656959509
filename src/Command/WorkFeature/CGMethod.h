// What the commands for single methods have in common: each is a class with an id, a prompt and builders.
#pragma once

#include "Command/WorkFeature/CGCommand.h"

// Tells which commands start a tool and which builders serve it, as long as the library is loaded. Of two builders that
// want a pick, the later one gets it.
class QVxCGToolRegistration
{
public:
    QVxCGToolRegistration(const CRuntimeClass* toolClass, std::initializer_list<uint32_t> commands,
                          std::initializer_list<const CRuntimeClass*> builders);
    QVxCGToolRegistration(const QVxCGToolRegistration&) = delete;
    ~QVxCGToolRegistration();

private:
    const CRuntimeClass* m_toolClass;
};

#define QVX_CG_DECLARE_METHOD(Class, Base)                                                                             \
    class Class : public Base                                                                                          \
    {                                                                                                                  \
        DECLARE_DYNAMIC(Class)                                                                                         \
        DECLARE_MESSAGE_MAP()                                                                                          \
    public:                                                                                                            \
        Class(ZOxSceneDoc* document, const TQuRef<KYxComponent>& component);                                           \
    }

// Followed by the body of the constructor.
#define QVX_CG_METHOD(Class, Base, id) QVX_CG_METHOD_ENABLED_BY(Class, Base, id, OnUpdateCGCommand)

#define QVX_CG_METHOD_ENABLED_BY(Class, Base, id, onUpdate)                                                            \
    IMPLEMENT_DYNAMIC(Class, Base)                                                                                     \
    BEGIN_MESSAGE_MAP(Class, Base)                                                                                     \
    ON_COMMAND(id, OnCommand)                                                                                          \
    ON_UPDATE_COMMAND_UI(id, onUpdate)                                                                                 \
    END_MESSAGE_MAP()                                                                                                  \
    Class::Class(ZOxSceneDoc* document, const TQuRef<KYxComponent>& component) : Base(document, component)
