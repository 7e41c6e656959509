// Identifiers of interfaces, documents and clipboard formats.
#pragma once

#include <array>
#include <compare>
#include <cstdint>
#include <functional>
#include <string>

struct JAxGUID
{
    uint32_t data1 = 0;
    uint16_t data2 = 0;
    uint16_t data3 = 0;
    std::array<uint8_t, 8> data4{};

    // The default also brings operator==, which hash containers need beside std::hash.
    auto operator<=>(const JAxGUID&) const = default;

    void Randomize();
    std::wstring AsString() const; // {XXXXXXXX-XXXX-XXXX-XXXX-XXXXXXXXXXXX}

    // A stable identifier made from a name, for the interfaces of this process.
    static constexpr JAxGUID FromName(const char* name)
    {
        uint64_t low = 0xcbf29ce484222325u, high = 0x9ae16a3b2f90404fu;
        for (; *name; ++name) {
            // Each byte changes low first and high then takes in the new low, so both halves
            // depend on the order of the characters.
            low = (low ^ static_cast<unsigned char>(*name)) * 0x100000001b3u;
            high = (high ^ low) * 0xff51afd7ed558ccdu;
        }
        // The first three fields take low from its top bits down, while data4 takes high from its
        // lowest byte up.
        JAxGUID guid{
            static_cast<uint32_t>(low >> 32), static_cast<uint16_t>(low >> 16), static_cast<uint16_t>(low), {}};
        for (int i = 0; i < 8; ++i)
            guid.data4[i] = static_cast<uint8_t>(high >> (8 * i));
        return guid;
    }
};

template <> struct std::hash<JAxGUID>
{
    size_t operator()(const JAxGUID& guid) const
    {
        // Identifiers that differ only in the last seven bytes share a hash.
        return (size_t(guid.data1) << 32 | size_t(guid.data2) << 16 | guid.data3) * 0x9e3779b97f4a7c15u ^ guid.data4[0];
    }
};
