// Assets in files and in the transcript: their text keeps every bit of a number.
#pragma once

#include "KU/Asset.h"
#include "KU/LineProperties.h"
#include "tqu/Stream.h"

template <class Archive> void TQuFields(Archive& archive, morvanta::platform::assets::Value& value)
{
    size_t type = value.index();
    archive(type);
    const auto exchange = [&]<class T>(T) {
        T typed = std::holds_alternative<T>(value) ? std::get<T>(value) : T();
        archive(typed);
        value = std::move(typed);
    };
    switch (type) {
    case 0:
        return exchange(bool());
    case 1:
        return exchange(int32_t());
    case 2:
        return exchange(double());
    case 3:
        return exchange(JOxColor());
    default:
        return exchange(std::wstring());
    }
}

// A material has an appearance, which has pictures. Whatever is connected deeper is a fault of the text.
constexpr int kDeepestAsset = 3;

template <class Archive>
void KUxExchangeContents(Archive& archive, morvanta::platform::assets::AssetData& data, int depth)
{
    std::vector<std::wstring> purposes;
    for (const auto& [purpose, asset] : data.connected)
        purposes.push_back(purpose);
    archive(data.properties, purposes);
    if constexpr (std::is_same_v<Archive, TQuReader>)
        if (depth == kDeepestAsset)
            return; // what isn't read makes the reader fail
    for (const std::wstring& purpose : purposes) {
        KUxTavrineAssetPtr& asset = data.connected[purpose];
        morvanta::platform::assets::AssetData connected;
        if (asset)
            connected = asset->GetData();
        archive(connected.schema, connected.name, connected.libraryId);
        KUxExchangeContents(archive, connected, depth + 1);
        if constexpr (std::is_same_v<Archive, TQuReader>)
            asset = MakeCounted<morvanta::platform::assets::IAssetInstance>(std::move(connected));
    }
}

// What an asset is apart from its schema, its name and its library.
struct KUxAssetContents
{
    morvanta::platform::assets::AssetData data{};

    template <class Archive> friend void TQuFields(Archive& archive, KUxAssetContents& contents)
    {
        KUxExchangeContents(archive, contents.data, 0);
    }
};

// The fields of a style that an asset makes up.
template <class Fields>
void KUxAssetFields(Fields& fields, KUxTavrineAssetPtr& asset, const wchar_t* schema, const wchar_t* libraryField)
{
    morvanta::platform::assets::AssetData data{.schema = schema};
    if (asset)
        data = asset->GetData();
    KUxAssetContents contents{data};
    fields(L"Asset", data.name);
    fields(libraryField, data.libraryId);
    fields(L"Schema", data.schema);
    fields(L"Properties", contents);
    if constexpr (requires { fields.HasFailed(); }) {
        data.properties = std::move(contents.data.properties);
        data.connected = std::move(contents.data.connected);
        asset = data.name.empty() ? nullptr : MakeCounted<morvanta::platform::assets::IAssetInstance>(std::move(data));
    }
}
