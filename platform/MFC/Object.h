// The root of the class library: objects that know their class at run time and can be created by it.
#pragma once

// Lets objects tell their class at run time. A class that uses the macros has one CRuntimeClass
// record, linked to the record of the base named in the macro, and IsDerivedFrom walks that chain.
// GetThisClass gives the record of a named class, GetRuntimeClass that of the actual object, and
// IsKindOf starts the walk from the latter. With the DYNCREATE macros the record can also create
// an object.
class CObject;

// A place in a collection that is walked with GetFirst... and GetNext...; null: at the end.
using POSITION = struct PositionInCollection*;

struct CRuntimeClass
{
    const char* m_lpszClassName;
    CObject* (*m_pfnCreateObject)(); // null when the class has no default construction
    // The walk in IsDerivedFrom ends at null, so the root's record must have null here.
    const CRuntimeClass* m_pBaseClass;

    // The caller owns the new object; null means that the class can't be created this way.
    CObject* CreateObject() const { return m_pfnCreateObject ? m_pfnCreateObject() : nullptr; }
    // A class counts as derived from itself. Records are compared by address, not by name. For
    // CMenu asked about CObject, the first step compares CMenu and the second finds CObject.
    bool IsDerivedFrom(const CRuntimeClass* base) const
    {
        for (const CRuntimeClass* each = this; each; each = each->m_pBaseClass)
            if (each == base)
                return true;
        return false;
    }
};

class CObject
{
public:
    // Virtual, so that what CreateObject returns can be deleted through a CObject pointer.
    virtual ~CObject() = default;

    static const CRuntimeClass* GetThisClass();
    // A class without the macros inherits the answer of its nearest base that has them.
    virtual const CRuntimeClass* GetRuntimeClass() const { return GetThisClass(); }
    bool IsKindOf(const CRuntimeClass* base) const { return GetRuntimeClass()->IsDerivedFrom(base); }

protected:
    CObject() = default;
    // Protected, so a CObject can't be copied on its own, which would cut off the derived part.
    CObject(const CObject&) = default;
    CObject& operator=(const CObject&) = default;
};

#define RUNTIME_CLASS(Class) (Class::GetThisClass())

// In the class: DECLARE_DYNAMIC, or DECLARE_DYNCREATE when it can be created by its class.
// In the source file: IMPLEMENT_DYNAMIC(Class, Base) or IMPLEMENT_DYNCREATE(Class, Base).
#define DECLARE_DYNAMIC(Class)                                                                                         \
public:                                                                                                                \
    static const CRuntimeClass* GetThisClass();                                                                        \
    const CRuntimeClass* GetRuntimeClass() const override                                                              \
    {                                                                                                                  \
        return GetThisClass();                                                                                         \
    }

// Leaves the class in its public section; write an access label after it when needed.
#define DECLARE_DYNCREATE(Class)                                                                                       \
    DECLARE_DYNAMIC(Class)                                                                                             \
    static CObject* CreateObject();

// The record is a static inside the function, so it is built on first use, after the base's,
// whatever the order in which source files are initialized.
#define IMPLEMENT_DYNAMIC(Class, Base)                                                                                 \
    const CRuntimeClass* Class::GetThisClass()                                                                         \
    {                                                                                                                  \
        static const CRuntimeClass runtimeClass{#Class, nullptr, Base::GetThisClass()};                                \
        return &runtimeClass;                                                                                          \
    }

// Needs a default constructor, because CreateObject calls new Class without arguments.
#define IMPLEMENT_DYNCREATE(Class, Base)                                                                               \
    const CRuntimeClass* Class::GetThisClass()                                                                         \
    {                                                                                                                  \
        static const CRuntimeClass runtimeClass{#Class, &Class::CreateObject, Base::GetThisClass()};                   \
        return &runtimeClass;                                                                                          \
    }                                                                                                                  \
    CObject* Class::CreateObject()                                                                                     \
    {                                                                                                                  \
        return new Class;                                                                                              \
    }
