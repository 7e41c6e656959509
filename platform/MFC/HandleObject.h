// Objects of the class library that own a handle, and the way back from a handle to its object.
#pragma once

#include "Windows/Gdi.h"

#include <utility>

namespace afx {
// The object that is attached to the handle, or one that the handle keeps as long as it lives.
template <class Object, class Handle> Object* ObjectOf(Handle* handle, HandleObjects& objects)
{
    if (objects.attached)
        return static_cast<Object*>(objects.attached);
    if (!objects.temporary) {
        auto* object = new Object;
        object->SetHandle(handle);
        objects.temporary = std::shared_ptr<void>(object, [](void* each) {
            static_cast<Object*>(each)->SetHandle(nullptr); // it must not delete what it doesn't own
            delete static_cast<Object*>(each);
        });
    }
    return static_cast<Object*>(objects.temporary.get());
}
} // namespace afx
