/*
 * Keeps a link's file, state and open source in values of its owner.
 */
#include "ky/Component/SourceLink.h"

#include "tqu/ValueImpl.h"

KYxSourceLink::KYxSourceLink(TQuIDed* owner, const char* fileMember)
    : m_file(owner, {}, fileMember), m_modelState(owner, 0, "modelState"), m_source(owner), m_keepsOpen(owner),
      m_taken(owner)
{
}

void KYxSourceLink::Resolve(const TQuRef<KYxDesignUnit>& source, std::shared_ptr<const void> keepsOpen)
{
    m_source = source;
    m_keepsOpen = std::move(keepsOpen);
}

void KYxSourceLink::NoteTaken()
{
    // One count for all links, never set back: once 7 is undone, the next is 8.
    static uint64_t last = 0;
    m_taken = ++last;
}
