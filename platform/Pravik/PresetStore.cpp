/*
 * Keeps the presets of one kind in the user's registry. Each preset is a subkey named by its id,
 * with its name and texts in the default value; the key of the kind also holds the counter from
 * which new ids come. Save packs a preset and Load unpacks and sorts them, so Pack and Unpack must
 * agree on the layout.
 */
#include "Pravik/PresetStore.h"

#include "JAx/PrefReg.h"
#include "JAx/Util.h"
#include "MFC/String.h"
#include "Pravik/Resources.h"

#include <algorithm>

namespace {

constexpr wchar_t kLastId[] = L"Last";

// An open key as long as the object lives.
class PresetsKey
{
public:
    // The key is created when it is missing, so even loading makes the key of the kind.
    explicit PresetsKey(const std::wstring& path)
        : m_result(
              JAxPref_Reg::CreateKey(HKEY_CURRENT_USER, JAxUtil::GetPreferencesPath() + L"\\Presets\\" + path, m_key))
    {
    }
    PresetsKey(const PresetsKey&) = delete;
    PresetsKey& operator=(const PresetsKey&) = delete;
    ~PresetsKey() { JAxPref_Reg::CloseKey(m_key); }

    const JAxResult& GetResult() const { return m_result; }
    operator HKEY() const { return m_key; }

private:
    HKEY m_key = nullptr;
    JAxResult m_result;
};

// A preset is one value, so that it is there as a whole or not at all: its name, then pairs of control and text.
std::vector<std::wstring> Pack(const JEVxPreset& preset)
{
    // A preset "A" with the text "x" for control 12 becomes "A", "12", "x".
    std::vector<std::wstring> texts{preset.name};
    for (const auto& [control, text] : preset.values) {
        texts.push_back(std::to_wstring(control));
        texts.push_back(text);
    }
    return texts;
}

JEVxPreset Unpack(const std::wstring& id, const RegistryValue& value)
{
    JEVxPreset preset{.id = id, .isValid = false};
    const auto* texts = std::get_if<std::vector<std::wstring>>(&value.data);
    if (!texts || texts->empty())
        return preset;
    preset.name = texts->front();
    // The name and whole pairs make an odd count; of four texts, the last has no partner and isn't
    // read.
    preset.isValid = texts->size() % 2 == 1;
    for (size_t i = 1; i + 1 < texts->size(); i += 2) {
        wchar_t* end = nullptr;
        const long control = std::wcstol((*texts)[i].c_str(), &end, 10);
        // A control such as "12a" or an empty one marks the preset invalid, but the other pairs
        // are still read.
        if (*end || (*texts)[i].empty())
            preset.isValid = false;
        else
            preset.values[static_cast<int>(control)] = (*texts)[i + 1];
    }
    return preset;
}

} // namespace

std::vector<JEVxPreset> JEVxPresetStore::Load() const
{
    std::vector<JEVxPreset> presets;
    const PresetsKey kind(m_kind);
    std::wstring id;
    for (DWORD i = 0; RegEnumKeyEx(kind, i, &id) == ERROR_SUCCESS; ++i) {
        const PresetsKey key(m_kind + L"\\" + id);
        RegistryValue value;
        if (RegQueryValueEx(key, {}, &value) == ERROR_SUCCESS)
            presets.push_back(Unpack(id, value));
    }
    std::ranges::sort(presets, [](const JEVxPreset& one, const JEVxPreset& other) {
        return CString(one.name).CompareNoCase(other.name) < 0;
    });
    return presets;
}

JAxResult JEVxPresetStore::Save(JEVxPreset& preset)
{
    const PresetsKey kind(m_kind);
    if (kind.GetResult().IsError())
        return kind.GetResult();
    if (preset.id.empty()) {
        uint32_t last = 0;
        JAxPref_Reg::Read(kind, kLastId, last);
        // The first id is 1. The counter is written before the preset, so a save that fails later
        // leaves a gap instead of an id given twice.
        if (const JAxResult result = JAxPref_Reg::Write(kind, kLastId, ++last); result.IsError())
            return result;
        // The caller's preset gets the id, so saving it again overwrites the same entry.
        preset.id = std::to_wstring(last);
    }
    const PresetsKey key(m_kind + L"\\" + preset.id);
    if (key.GetResult().IsError())
        return key.GetResult();
    return RegSetValueEx(key, {}, RegistryValue{Pack(preset)}) == ERROR_SUCCESS ? JAxResult()
                                                                                : JAxResult(MSG_PANEL_PRESET_NOT_SAVED);
}

void JEVxPresetStore::Delete(const std::wstring& id)
{
    const PresetsKey kind(m_kind);
    // The counter stays as it is, so the id isn't given to a later preset.
    RegDeleteKey(kind, id);
}
