// The base of everything in a model, and of the attributes that hang on it.
#pragma once

#include "tqu/Value.h"

class KYxObject : public TQuIDed
{
    TQU_META(KYxObject)

public:
    // What kind of object it is in the model, bit by bit; files hold the bits. Each class names those that it has.
    uint32_t GetModelState() const { return m_modelState | m_passingState; }
    bool HasState(uint32_t anyOf) const { return GetModelState() & anyOf; }
    void SetModelState(uint32_t state) { m_modelState = state; }
    void SetFlag(uint32_t bits, bool isOn = true);

protected:
    KYxObject();

    virtual uint32_t GetPassingFlags() const { return 0; } // bits that are neither saved nor undone

private:
    TQuValue<uint32_t> m_modelState{this, 0, "modelState"};
    uint32_t m_passingState = 0;
};

// Says something more about an object. It is found by its type (TQu::FindAttribute) and goes with the object.
class KYxAttribute : public KYxObject
{
    TQU_META(KYxAttribute)

protected:
    KYxAttribute();
};

// Makes an attribute in a segment, often a passing one, and hangs it on the object.
template <class Attribute, class... Arguments>
TQuRef<Attribute> KYxNewAttribute(KYxObject& object, TQuSegment& segment, Arguments&&... arguments)
{
    const TQuRef<Attribute> attribute = TQuNew<Attribute>(segment, std::forward<Arguments>(arguments)...);
    TQu::AddAttribute(object, *attribute);
    return attribute;
}
