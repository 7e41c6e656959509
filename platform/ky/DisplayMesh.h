// What is seen of the bodies and meshes of a part, without the bodies. Files of parts hold it, so that an assembly can
// show its components without loading them.
#pragma once

#include "JOData/Color.h"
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
    };
    struct Look
    {
        std::wstring name;
        JOxColor color;

        bool operator==(const Look&) const = default;
    };

    std::vector<Face> faces;
    std::vector<std::vector<PkGePoint3d>> edges;
    // The first is that of the part or its material: where an assembly has painted the component, these faces show
    // that.
    std::vector<Look> looks;

    static std::shared_ptr<const KYxDisplayMesh> Of(const KYxPart& part);
    // Null when the file has none: it isn't a part, or older than these meshes.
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
