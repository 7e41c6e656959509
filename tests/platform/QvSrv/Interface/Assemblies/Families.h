// Families of ordinary assemblies. A member draws itself from its sizes.
#pragma once

#include "Plan.h"

#include <ostream>

struct AssemblyFamily
{
    std::string name;
    void (*draw)(AssemblyPlan& plan, Sizes& size);

    friend void PrintTo(const AssemblyFamily& family, std::ostream* stream) { *stream << family.name; }
};

std::vector<AssemblyFamily> GetAssemblyFamilies();
