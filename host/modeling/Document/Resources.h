// Commands of documents that only this application has.
#pragma once

#include "Windows/Types.h"

enum : UINT
{
    ID_REPLACE_REFERENCES = 20170,
};
