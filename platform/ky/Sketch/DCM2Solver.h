// Solves the constraints of a sketch; for developers, who look at what it works with.
#pragma once

#include "ky/Sketch/PlanarSketch.h"
#include "tqu/DumpRef.h"

class KYxDCM2Solver : public IDumpObj
{
public:
    explicit KYxDCM2Solver(const TQuRef<KYxPlanarSketch>& sketch) : m_sketch(sketch) {}

    bool Dump_XMT(const std::wstring& path) const; // points, curves and constraints; false: the file can't be written

    std::vector<std::wstring> Dump_Name() const override { return {L"KYxDCM2Solver"}; }
    void Dump_Attributes(TQuDumpAttrs& attributes) const override;
    bool Dump_IsTemporary() const override { return true; }

private:
    TQuRef<KYxPlanarSketch> m_sketch;
};
