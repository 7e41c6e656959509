// Presets that the user has saved, kept beyond the session. Each kind of dialog has its own.
#pragma once

#include "JAx/Result.h"

#include <map>
#include <string>
#include <vector>

// The texts of a dialog's controls under a name.
struct JEVxPreset
{
    std::wstring id{};
    std::wstring name{};
    std::map<int, std::wstring> values{}; // by control id
    bool isValid = true;                  // it could be read completely
};

class JEVxPresetStore
{
public:
    explicit JEVxPresetStore(std::wstring kind) : m_kind(std::move(kind)) {}

    std::vector<JEVxPreset> Load() const; // by name
    JAxResult Save(JEVxPreset& preset);   // one without an id is new and gets it; ids are never used again
    void Delete(const std::wstring& id);

private:
    std::wstring m_kind;
};
