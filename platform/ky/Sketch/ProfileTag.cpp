/*
 * Hangs numbers on sketch geometry as attributes, and keeps the last one given away on the sketch
 * itself. Whoever numbers geometry reads that with Get, counts on and stores it with Set.
 */
#include "ky/Sketch/ProfileTag.h"

#include "tqu/Database.h"
#include "tqu/ValueImpl.h"

TQU_META_IMPL(KYxProfileTagAttribute, KYxAttribute)
TQU_META_IMPL(KYxLastProfileTagAttribute, KYxAttribute)

KYxProfileTagAttribute::KYxProfileTagAttribute() = default;
KYxLastProfileTagAttribute::KYxLastProfileTagAttribute() = default;

TQuRef<KYxProfileTagAttribute> KYxProfileTagAttribute::Create(KYxObject& geometry, const YIxGenTag& tag)
{
    const auto attribute = KYxNewAttribute<KYxProfileTagAttribute>(geometry, *geometry.GetSegment());
    attribute->m_tag = tag;
    return attribute;
}

uint32_t KYxLastProfileTagAttribute::Get(const KYxObject& sketch)
{
    const auto last = TQu::FindAttribute<KYxLastProfileTagAttribute>(sketch);
    return last ? last->m_number : 0;
}

// Takes the number as it is. One lower than before would let numbers be given away twice.
void KYxLastProfileTagAttribute::Set(KYxObject& sketch, uint32_t number)
{
    auto last = TQu::FindAttribute<KYxLastProfileTagAttribute>(sketch);
    if (!last)
        last = KYxNewAttribute<KYxLastProfileTagAttribute>(sketch, *sketch.GetSegment());
    last->m_number = number;
}
