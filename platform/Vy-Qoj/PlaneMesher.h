// Gives flat faces of the kernel their triangles. Only the sources of this folder include this file.
#pragma once

#include <IMeshTools_MeshAlgo.hxx>

// The kernel's own way takes half a second for a plane with some hundred holes. It is left to that only when the
// outlines of a face cross.
class VYxPlaneMesher : public IMeshTools_MeshAlgo
{
public:
    explicit VYxPlaneMesher(opencascade::handle<IMeshTools_MeshAlgo> usual) : m_usual(std::move(usual)) {}

    void Perform(const IMeshData::IFaceHandle& face, const IMeshTools_Parameters& parameters,
                 const Message_ProgressRange& range) override;

private:
    opencascade::handle<IMeshTools_MeshAlgo> m_usual;
};
