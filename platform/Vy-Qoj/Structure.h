// What a body is made of below its surface: pieces that nobody who models ever picks, and what is known of entities.
#pragma once

#include "Vy-Qoj/Entity.h"

#include <string>
#include <vector>

struct VYxWire // edges without faces that hang together
{
    std::vector<VYxEDGE> edges;
};
struct VYxShell // faces that hang together
{
    std::vector<VYxFACE> faces;
    std::vector<VYxWire> wires;
};
struct VYxLump // one piece of space, with the shells around and inside it
{
    std::vector<VYxShell> shells;
};
struct VYxCoedge // an edge as a loop goes along it
{
    VYxEDGE edge;
    bool isReversed = false;
};

struct VYxAttrib
{
    std::wstring name, value;
};

namespace vyx {
std::vector<VYxLump> get_lumps(const VYxBODY& body);
std::vector<VYxCoedge> get_coedges(const VYxLOOP& loop); // in the order of the loop

// By which feature and in which role the entity was made. Importers name faces by the numbers that they had elsewhere,
// such as "IGES face 12".
std::vector<VYxAttrib> get_all_attribs(const VYxENTITY& entity);
std::wstring dump_ent_attrs(const VYxENTITY& entity); // a line for each

// A number that tells an entity from the others of its kind in the body. It is the same in every run, as long as the
// body is.
uint32_t get_address(const VYxENTITY& entity);
std::vector<VYxEDGE> pointer_to_edges(const VYxBODY& body, uint32_t address); // empty when there is none

bool is_TEDGE(const VYxEDGE& edge); // its faces meet only roughly there
} // namespace vyx
