// The browser entry of a model state.
#pragma once

#include "QE/Entry.h"
#include "tqu/RepDocument.h"

#include <optional>

class QVxModelStateEntry : public QExEntry
{
    TQU_META(QVxModelStateEntry)

public:
    explicit QVxModelStateEntry(std::wstring label = {}, uint32_t repId = 0, const TQuRef<YAZxRep>& rep = {})
        : QExEntry(std::move(label), rep), m_repId(repId)
    {
    }

    uint32_t GetRepID() const { return m_repId; }
    std::optional<YAZxRepInfo> GetRepInfo() const;  // none when it was deleted
    bool IsActive() const override;                 // the document is in this state
    bool Activate(const QExAbsPath& path) override; // puts it into it

private:
    const YAZxRep* GetRep() const;

    uint32_t m_repId;
};
