// Sets a flag for as long as the object exists, such as one that says "this comes from me: don't answer it".
#pragma once

#include <utility>

class JAxScopedFlag
{
public:
    explicit JAxScopedFlag(bool& flag, bool value = true) : m_flag(flag), m_before(std::exchange(flag, value)) {}
    JAxScopedFlag(const JAxScopedFlag&) = delete;
    JAxScopedFlag& operator=(const JAxScopedFlag&) = delete;
    ~JAxScopedFlag() { m_flag = m_before; }

private:
    bool& m_flag;
    bool m_before;
};
