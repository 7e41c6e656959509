// The kinds of documents that the application opens itself, by the ends of their files' names.
#pragma once

#include "KU/Document.h"

struct ZOxDocTemplate
{
    const wchar_t* extension;
    QOxDocument::EType type;
};
