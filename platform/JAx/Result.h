// The result of every operation that can fail: zero is success, anything else the 32-bit id of a message.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

class JAxResult
{
public:
    JAxResult() = default;
    explicit JAxResult(uint32_t id, std::vector<std::wstring> inserts = {}) : m_id(id), m_inserts(std::move(inserts)) {}

    static JAxResult Ok() { return {}; }

    bool IsError() const { return m_id != 0; }
    bool IsOk() const { return m_id == 0; }
    explicit operator bool() const = delete; // true would read as success to some and as an error to others
    uint32_t GetId() const { return m_id; }

    std::wstring GetString() const; // the message with its inserts
    static std::wstring GetStringFromId(uint32_t id, const std::vector<std::wstring>& inserts = {});
    void PostResult() const; // shows the message later

    bool operator==(const JAxResult& other) const { return m_id == other.m_id; }

private:
    uint32_t m_id = 0;
    std::vector<std::wstring> m_inserts;
};
