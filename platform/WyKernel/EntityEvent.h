// Tells that an object of any model came, went or changed, for those who follow all documents at once. The fragment's
// own observers hear a KYxNodeEvent.
#pragma once

#include "tqu/Notifier.h"

class KYxNode;

class KYxEntityEvent : public TQuEvent
{
public:
    enum ECode : uint32_t
    {
        Added = 0,
        Removed = 1,
        Changed = 4,
    };

    KYxEntityEvent(uint32_t code, KYxNode& entity) : TQuEvent(GetSubject(), code), m_entity(&entity) {}

    static TQuSubject GetSubject(); // one for all models
    KYxNode* GetEntity() const { return m_entity; }

private:
    KYxNode* m_entity;
};
