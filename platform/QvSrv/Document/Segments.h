// What the module knows of a document that divides models into segments.
#pragma once

#include "tqu/Interface.h"

#include <string>

class QOxSegments : public QOxInterface
{
public:
    virtual std::wstring GetMenuText() const = 0; // for the command that deals with them
};
constexpr JAxGUID JAxGuidForQOxSegments = JAxGUID::FromName("QOxSegments");
