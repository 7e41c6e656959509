// Families of ordinary shapes. A member draws itself from its sizes, so the shape with another size is known to exist.
#pragma once

#include "Shape.h"

#include <functional>
#include <ostream>

struct ShapeFamily
{
    // Gives the next size of the member: one between these, in centimetres.
    using Size = std::function<double(double least, double most)>;

    std::string name;
    Shape (*draw)(const Size& size);

    friend void PrintTo(const ShapeFamily& family, std::ostream* stream) { *stream << family.name; }
};

std::vector<ShapeFamily> GetShapeFamilies();
