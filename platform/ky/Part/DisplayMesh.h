// What is seen of the bodies and meshes of a part, without the bodies. Files of parts hold it, so that an assembly can
// show its components without loading them.
#pragma once

#include "Vy-Qoj/Geometry.h"
#include "ky/Part/Appearances.h"
#include "pkge232/BBox.h"
#include "tqu/Value.h"

#include <memory>
#include <string>
#include <vector>

class KYxPart;

struct KYxDisplayMesh
{
    struct Face
    {
        std::vector<PkGePoint3d> points;
        std::vector<PkGeVector3d> normals; // one for each point
        std::vector<uint32_t> corners;     // numbers of the points, three for each triangle
        uint32_t look = 0;                 // number of its appearance
        // How a picture comes onto it: from which shape it likes, and the number of the mapping of its body.
        vyx::SurfaceEquation::Kind surface = vyx::SurfaceEquation::Kind::Other; // none: it is a mesh
        uint32_t mapping = 0;
        // An assembly that has painted this body, or all of the component, wins over the look. 0: none does.
        uint32_t body = 0;
    };
    struct Mapping
    {
        KYxTextureMapping mapping{};
        BBox body{}; // around it

        bool operator==(const Mapping&) const = default;
        template <class Archive> friend void TQuFields(Archive& archive, Mapping& all)
        {
            PkGePoint3d least = all.body.Min(), most = all.body.Max();
            archive(all.mapping, least, most);
            all.body = {least, most};
        }
    };

    std::vector<Face> faces;
    std::vector<std::vector<PkGePoint3d>> edges;
    std::vector<KYxLook> looks;        // the first is that of the part or its material
    std::vector<Mapping> mappings{{}}; // the first is none

    static std::shared_ptr<const KYxDisplayMesh> Of(const KYxPart& part);
    // Null when the file has none that can be read: it may be no part.
    static std::shared_ptr<const KYxDisplayMesh> ReadFrom(const std::wstring& file);

    BBox GetBox() const;
};

// Writes it with the part. Whoever opens the part doesn't need it.
class KYxSavedDisplayMesh : public TQuMember
{
public:
    explicit KYxSavedDisplayMesh(KYxPart* part);

private:
    static const TQuMemberType kType;
    static void Write(const TQuMember& member, TQuWriter& writer);
    static void Read(TQuMember&, TQuReader&) {}

    KYxPart* m_part;
};
