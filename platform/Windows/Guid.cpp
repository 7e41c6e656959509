/*
 * Fills an identifier with random bits, or writes one out as braced uppercase hexadecimal text.
 */
#include "Windows/Guid.h"

#include "Windows/Text/Format.h"

#include <random>

void JAxGUID::Randomize()
{
    std::random_device random;
    data1 = random();
    data2 = static_cast<uint16_t>(random());
    // The mask keeps 12 random bits and the first digit becomes 4: 0xABCD turns into 0x4BCD.
    data3 = static_cast<uint16_t>((random() & 0x0FFF) | 0x4000); // version 4
    for (uint8_t& byte : data4)
        byte = static_cast<uint8_t>(random());
    data4[0] = static_cast<uint8_t>((data4[0] & 0x3F) | 0x80); // the usual variant
}

std::wstring JAxGUID::AsString() const
{
    return FormatText(
        L"{%08X-%04X-%04X-%02X%02X-%02X%02X%02X%02X%02X%02X}",
        {data1, data2, data3, data4[0], data4[1], data4[2], data4[3], data4[4], data4[5], data4[6], data4[7]});
}
