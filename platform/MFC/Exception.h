// What the classes throw when a caller names something that isn't there.
#pragma once

#include <stdexcept>

class CInvalidArgException : public std::out_of_range
{
public:
    CInvalidArgException() : std::out_of_range("invalid argument") {}
};
