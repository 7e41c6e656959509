// Commands of documents that only this application has.
#pragma once

#include "Windows/Types.h"

enum : UINT
{
    ID_REPLACE_REFERENCES = 20170,
    ID_INSERT_LINKED_FILE = 20975,
    ID_INSERT_EMBEDDED_FILE = 20976,
};
