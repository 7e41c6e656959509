// Objects of the class library that own a handle, and the way back from a handle to its object.
#pragma once

#include "Windows/Drawing/Gdi.h"

#include <utility>

namespace afx {
// The object that is attached to the handle, or one that is made for it and lives as long as the handle.
template <class Object, class Handle>
Object* ObjectOf(Handle* handle, HandleObjects& objects, Object* (*make)(Handle*) = [](Handle*) { return new Object; })
{
    if (objects.attached)
        return static_cast<Object*>(objects.attached);
    if (!objects.temporary) {
        Object* object = make(handle);
        object->SetHandle(handle);
        objects.temporary = std::shared_ptr<void>(object, [](void* each) {
            static_cast<Object*>(each)->SetHandle(nullptr); // it must not delete what it doesn't own
            delete static_cast<Object*>(each);
        });
    }
    return static_cast<Object*>(objects.temporary.get());
}
} // namespace afx
