// The browser entry of a model state, or of the primary representation.
#pragma once

#include "QE/Entry.h"
#include "ZOSrv/Representation.h"

class QVxModelStateEntry : public QExEntry
{
    TQU_META(QVxModelStateEntry)

public:
    explicit QVxModelStateEntry(std::wstring label = {}, uint32_t repId = 0, const TQuRef<ZOxModelState>& state = {})
        : QExEntry(std::move(label), state), m_repId(repId)
    {
    }

    uint32_t GetRepID() const { return m_repId; }
    TQuRef<ZOxModelState> GetModelState() const { return TQuRefCast<ZOxModelState>(GetObject()); }
    bool IsPrimary() const; // the document's own representation, which is no model state

    bool IsActive() const override;                 // the document is in this state
    bool Activate(const QExAbsPath& path) override; // puts it into it

private:
    uint32_t m_repId;
};
