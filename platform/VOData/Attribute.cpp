/*
 * Gives the attribute classes their run-time types and finds in a stack the attribute that counts
 * for a type, derived types included.
 */
#include "VOData/Attribute.h"

const TQuMetaType* VOxAttribute::_GetMeta()
{
    static const TQuMeta<VOxAttribute> meta("VOxAttribute", nullptr);
    return &meta;
}

TQU_TRANSIENT_META_IMPL(VOxAttributeStack, VOxAttribute)
TQU_TRANSIENT_META_IMPL(VOxSceneVisibilityAttr, VOxAttribute)
TQU_TRANSIENT_META_IMPL(VOxSceneSelectabilityAttr, VOxAttribute)

SmartPtr<VOxAttribute> VOxAttributeStack::FindByType(const TQuMetaType* type) const
{
    SmartPtr<VOxAttribute> found;
    // Of priorities 0, 5 and 5 the third wins.
    for (const SmartPtr<VOxAttribute>& attribute : m_attributes)
        if (type->IsMetaBaseOf(attribute->GetMeta()) && (!found || attribute->GetPriority() >= found->GetPriority()))
            found = attribute;
    return found;
}
