// The text from which a part or an assembly gets the table of its family. Its first lines may set something for the
// whole table; then come the labels of the columns and a line for each member, with semicolons between the cells:
//
//     names plate-00
//     default M
//     Member; d0 key; d1 key; d2 custom 10 mm to 40 mm step 5 mm
//     S; 40 mm; 30 mm; 20 mm
//     M; 40 mm; 50 mm; 20 mm
//
// "names" is followed by what new members are called, with a zero for each digit of the row's number, "default" by the
// member that the family itself shows (otherwise the first), which the document becomes at once, "help" by the item
// that explains the family. A column is about the parameter, the feature or the work feature of that name, about a
// property
// ("General:Title") or a component ("Plate:1:Include/Exclude"), or it holds the "Member", "Part Number" or "File Name".
// Of a part of sheet metal it may also choose the "Sheet Metal Rule" or the "Unfold Rule". Empty lines mean nothing.
#pragma once

#include "JAx/Result.h"

#include <string>

class KYxComponent;
class KYxDeselTable;

namespace QVxTableText {
JAxResult Read(const std::wstring& text, const KYxComponent& component, KYxDeselTable& table);
}
