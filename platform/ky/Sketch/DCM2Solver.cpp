/*
 * Writes a readable description of the sketch to a file and reports its counts; without a sketch
 * the file stays empty and no counts are added.
 */
#include "ky/Sketch/DCM2Solver.h"

#include "Windows/System/Path.h"

#include <fstream>

bool KYxDCM2Solver::Dump_XMT(const std::wstring& path) const
{
    std::ofstream file(ToPath(path));
    if (m_sketch)
        file << ToUtf8(m_sketch->Describe());
    // Flushing first lets the result include errors of buffered writing.
    return bool(file.flush());
}

void KYxDCM2Solver::Dump_Attributes(TQuDumpAttrs& attributes) const
{
    if (!m_sketch)
        return;
    attributes.AddAttr(L"Geometries", std::to_wstring(m_sketch->GetGeometries().size()));
    attributes.AddAttr(L"Constraints", std::to_wstring(m_sketch->GetConstraints().size()));
}
