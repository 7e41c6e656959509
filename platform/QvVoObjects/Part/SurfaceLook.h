// How the surfaces of a node are drawn: as the model says where the drawing has come to them.
#pragma once

#include "VOData/PrimAttr.h"
#include "VOData/ScenePath.h"
#include "ky/Part/Appearances.h"

#include <array>

class QVxSurfaceLook
{
public:
    struct Attributes
    {
        SmartPtr<VOxPrimitiveAttr> color{}, picture{}; // null: nobody has painted it
    };
    static Attributes Make(const KYxLook& look, int priority = 0); // both, also of what nobody has painted

    // How the user has laid the pictures onto a body; null when he hasn't. See VOxTextureTypePrimAttr for the box.
    static SmartPtr<VOxPrimitiveAttr> MakeMapping(const KYxTextureMapping& mapping, const BBox& body = {});

    // The question for a KYxLook is put to the model once after each change; but each time where an assembly has
    // painted components.
    template <class Ask> const Attributes& Find(const VOxScenePath& path, const Ask& ask)
    {
        if (const KYxOccurrencePath place = FindPaintedPlace(path); !place.IsEmpty())
            return m_inPlace = MakeWeak(ask(place));
        if (std::exchange(m_state, KYxAppearances::GetState()) != KYxAppearances::GetState())
            m_attributes = MakeWeak(ask(KYxOccurrencePath()));
        return m_attributes;
    }

    // Gives them to what is drawn from a display list as long as this exists.
    class Scope
    {
    public:
        Scope(const SmartPtr<VOxPrimAttrStack>& stack, const Attributes& attributes)
            : m_stack(stack), m_attributes{attributes.color, attributes.picture}
        {
            for (const SmartPtr<VOxPrimitiveAttr>& attribute : m_attributes)
                if (attribute)
                    m_stack->Push(attribute);
        }
        Scope(const Scope&) = delete;
        Scope& operator=(const Scope&) = delete;
        ~Scope()
        {
            for (const SmartPtr<VOxPrimitiveAttr>& attribute : m_attributes)
                m_stack->Remove(attribute);
        }

    private:
        SmartPtr<VOxPrimAttrStack> m_stack;
        const std::array<SmartPtr<VOxPrimitiveAttr>, 2> m_attributes;
    };

    // Where in its assemblies the node is drawn. Empty: none of them has painted any component.
    static KYxOccurrencePath FindPaintedPlace(const VOxScenePath& path);

private:
    static Attributes MakeWeak(const KYxLook& look);

    uint64_t m_state = UINT64_MAX;
    Attributes m_attributes, m_inPlace;
};
