// How the surfaces of a node are drawn: as the model says where the drawing has come to them.
#pragma once

#include "VOData/PrimAttr.h"
#include "VOData/ScenePath.h"
#include "ky/Appearances.h"

class QVxSurfaceLook
{
public:
    // Null: as whatever nobody has painted. The question is put to the model once after each change; but each time
    // where an assembly has painted components.
    template <class Ask> SmartPtr<VOxPrimitiveAttr> Find(const VOxScenePath& path, const Ask& ask)
    {
        if (const KYxOccurrencePath place = FindPaintedPlace(path); !place.IsEmpty())
            return MakeAttribute(ask(place));
        if (std::exchange(m_state, KYxAppearances::GetState()) != KYxAppearances::GetState())
            m_attribute = MakeAttribute(ask(KYxOccurrencePath()));
        return m_attribute;
    }

    static SmartPtr<VOxPrimitiveAttr> MakeAttribute(const JOxMaterial& material);

    // Gives it to what is drawn from a display list as long as this exists.
    class Scope
    {
    public:
        Scope(const SmartPtr<VOxPrimAttrStack>& stack, const SmartPtr<VOxPrimitiveAttr>& attribute)
            : m_stack(stack), m_attribute(attribute)
        {
            if (m_attribute)
                m_stack->Push(m_attribute);
        }
        Scope(const Scope&) = delete;
        Scope& operator=(const Scope&) = delete;
        ~Scope()
        {
            if (m_attribute)
                m_stack->Remove(m_attribute);
        }

    private:
        SmartPtr<VOxPrimAttrStack> m_stack;
        SmartPtr<VOxPrimitiveAttr> m_attribute;
    };

private:
    static KYxOccurrencePath
    FindPaintedPlace(const VOxScenePath& path); // empty: no assembly on the path has painted any

    uint64_t m_state = UINT64_MAX;
    SmartPtr<VOxPrimitiveAttr> m_attribute;
};
