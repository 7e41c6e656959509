// Glyphs as assistive programs see them: elements below that of the view, which can be clicked.
#pragma once

#include "QojUia/AccessibleBase.h"

class QVxGlyph;

class QVxGlyphAccessible : public UiaAccessibleBase, public UiaAccessibleInvokeInterface
{
public:
    QVxGlyphAccessible(UiaAccessibleBase* parent, QVxGlyph* glyph); // which takes the element away when it goes

    void Invoke() override;

private:
    QVxGlyph* m_glyph; // may be null
};

// An element that belongs to its parent, and maybe goes with that first.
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
