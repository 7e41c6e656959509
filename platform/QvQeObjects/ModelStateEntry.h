// The browser entry of a model state.
#pragma once

#include "QE/Entry.h"

class QVxModelStateEntry : public QExEntry
{
    TQU_META(QVxModelStateEntry)

public:
    explicit QVxModelStateEntry(std::wstring label = {}, uint32_t repId = 0)
        : QExEntry(std::move(label)), m_repId(repId)
    {
    }

    uint32_t GetRepID() const { return m_repId; }

private:
    uint32_t m_repId;
};
