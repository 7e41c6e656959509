// Numbers as fractions, and angles in degrees with minutes and seconds.
#pragma once

#include <string>

namespace KYxUnitUtil {
// "14 1/2", to the nearest half, quarter, …: the power tells how often one is halved.
std::wstring FormatFraction(double value, int powerOfTwo);
// "12°30'36"". The precision tells the last part: degrees, minutes, seconds, and then decimals of these.
std::wstring FormatDegrees(double degrees, int precision);
} // namespace KYxUnitUtil
