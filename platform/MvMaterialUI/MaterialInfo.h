// A material or an appearance, as windows, commands and requests tell each other which one they mean.
#pragma once

#include "KU/Asset.h"

namespace Morvanta::MaterialUI {

struct MaterialInfo
{
    KUxTavrineAssetPtr instance{};        // the document's; null: only a library has it
    KUxTavrineDefinitionPtr definition{}; // the library's; may be null

    MaterialInfo() = default;
    explicit MaterialInfo(KUxTavrineAssetPtr asset)
        : instance(std::move(asset)), definition(instance ? instance->GetDefinition() : nullptr)
    {
    }
    explicit MaterialInfo(KUxTavrineDefinitionPtr definition) : definition(std::move(definition)) {}

    std::wstring GetUIName() const // empty: it names nothing
    {
        return instance ? instance->GetUIName() : definition ? definition->GetUIName() : std::wstring();
    }
    std::wstring GetAssetType() const // one of KUxTavrineDefs; empty: it names nothing
    {
        return instance ? instance->GetAssetType() : definition ? definition->GetAssetType() : std::wstring();
    }
};

} // namespace Morvanta::MaterialUI
