// What objects answer that may belong to other programs.
#pragma once

#include <cstdint>

enum HRESULT : uint32_t
{
    S_OK = 0,
    S_FALSE = 1, // there is none
    DISP_E_MEMBERNOTFOUND = 0x80020003,
    DISP_E_TYPEMISMATCH = 0x80020005,
    DISP_E_UNKNOWNNAME = 0x80020006,
    DISP_E_BADPARAMCOUNT = 0x8002000E,
    E_NOTIMPL = 0x80004001,
    E_FAIL = 0x80004005,
    REGDB_E_CLASSNOTREG = 0x80040154, // the program isn't installed
    MK_E_UNAVAILABLE = 0x800401E3,    // it isn't running
    MK_E_SYNTAX = 0x800401E4,         // the name can't be one of a link's source
    CO_E_CLASSSTRING = 0x800401F3,
    CO_E_OBJNOTCONNECTED = 0x800401FD, // what it stood for is gone
    E_INVALIDARG = 0x80070057,
};

constexpr bool SUCCEEDED(HRESULT result)
{
    return result < 0x80000000;
}
