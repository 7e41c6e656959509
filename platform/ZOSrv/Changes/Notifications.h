// What components tell of their changes, and what those that use them remember of it, field by field.
#pragma once

#include "ZOSrv/Changes/ChangeCounts.h"

#include <string>

class YAZxNotificationField
{
public:
    struct Info
    {
        enum EKind : uint32_t
        {
            Guids = 0, // a local one and a global one
            Count = 1,
        };
        const char* name;
        EKind kind;
    };

    YAZxNotificationField(uint32_t id, const Info& info, uint64_t value) : m_id(id), m_info(&info), m_value(value) {}

    uint32_t FieldID() const { return m_id; }
    const Info& FieldInfo() const { return *m_info; }
    std::wstring FormattedValue() const { return std::to_wstring(m_value); }
    bool operator==(const YAZxNotificationField& other) const { return m_id == other.m_id && m_value == other.m_value; }

private:
    uint32_t m_id;
    const Info* m_info;
    uint64_t m_value;
};

// As it was when somebody asked for it.
class YAZxNotificationRecord
{
public:
    YAZxNotificationRecord(const TQuIDed& owner, const YAZxChangeCounts& counts);

    uint32_t Address() const { return m_address; } // stands for that of its owner
    const std::vector<YAZxNotificationField>& Fields() const { return m_fields; }
    const YAZxNotificationField* Field(uint32_t id) const; // null when it has none

private:
    uint32_t m_address;
    std::vector<YAZxNotificationField> m_fields;
};

// Remembers the changes of a component.
class YAZxNotificationParticipantInterface
{
public:
    virtual ~YAZxNotificationParticipantInterface() = default;

    virtual std::optional<YAZxNotificationRecord> GetCachedPropagationRecord() const = 0; // of the last save
    virtual std::optional<YAZxNotificationRecord> GetCachedReactionRecord() const = 0;    // when it was last computed
};
