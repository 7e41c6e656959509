// Keeps the element of an object as long as the object is there.
#pragma once

#include "QojUia/AccessibleBase.h"

#include <utility>

// The element belongs to its parent, and maybe goes with that first.
class QVxElementOfObject
{
public:
    QVxElementOfObject() = default;
    explicit QVxElementOfObject(UiaAccessibleBase* element) : m_element(element), m_serial(element->GetSerial()) {}
    QVxElementOfObject(QVxElementOfObject&& other) { *this = std::move(other); }
    QVxElementOfObject& operator=(QVxElementOfObject&& other)
    {
        std::swap(m_element, other.m_element);
        std::swap(m_serial, other.m_serial);
        return *this;
    }
    ~QVxElementOfObject()
    {
        if (m_element && SerialNumber::IsAlive(m_serial))
            m_element->GetParent()->RemoveChild(m_element);
    }

private:
    UiaAccessibleBase* m_element = nullptr;
    uint64_t m_serial = 0;
};
