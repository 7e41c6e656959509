/*
 * Attaches a new attribute to a geometry object, in that object's own segment, and stores the
 * given tag before returning it.
 */
#include "ky/ProfileTag.h"

#include "tqu/Database.h"
#include "tqu/ValueImpl.h"

TQU_META_IMPL(KYxProfileTagAttribute, KYxAttribute)

KYxProfileTagAttribute::KYxProfileTagAttribute() = default;

TQuRef<KYxProfileTagAttribute> KYxProfileTagAttribute::Create(KYxObject& geometry, const YIxGenTag& tag)
{
    const auto attribute = KYxNewAttribute<KYxProfileTagAttribute>(geometry, *geometry.GetSegment());
    attribute->m_tag = tag;
    return attribute;
}
