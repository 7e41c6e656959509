// Whether two lines from files of parts mean the same. That's so when they are equal, and in these cases:
//
// - A body that was read from a file looks as it did when it was computed, but for the last digits: the kernel rounds
//   its directions once more. Its round faces may have other triangles, since while a part is worked on they keep those
//   of earlier versions.
// - A material or an appearance is from the library into which it was saved last. Undo doesn't take it out there.
// - The ground plane has the opacity of its own, whatever its colour says. Transcripts have only that one.
#pragma once

#include "KU/SceneOptions.h"
#include "ky/Part/DisplayMesh.h"
#include "ky/Part/Part.h"
#include "pkge232/Curves3d.h"

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <fstream>
#include <string>
#include <unistd.h>

// What is seen of a part, as two lines have it.
class SeenTwice
{
public:
    SeenTwice(const std::string& line, const std::string& other)
        : m_one(Read(line)), m_other(Read(other)),
          m_hasOtherTriangles(m_one && m_other &&
                              !std::ranges::equal(m_one->faces, m_other->faces, {}, &KYxDisplayMesh::Face::corners,
                                                  &KYxDisplayMesh::Face::corners))
    {
    }

    bool IsSame() const
    {
        return m_one && m_other &&
               std::ranges::equal(m_one->faces, m_other->faces,
                                  [&](const auto& one, const auto& other) { return IsSameFace(one, other); }) &&
               std::ranges::equal(m_one->edges, m_other->edges,
                                  [&](const Points& one, const Points& other) { return IsSameEdge(one, other); }) &&
               std::ranges::equal(m_one->looks, m_other->looks, IsSameLook) &&
               std::ranges::equal(m_one->mappings, m_other->mappings, IsSameMapping);
    }

private:
    using Points = std::vector<PkGePoint3d>;
    using Corners = std::vector<uint32_t>;

    static std::shared_ptr<const KYxDisplayMesh> Read(const std::string& line) // only files can be read
    {
        const std::filesystem::path file = std::filesystem::absolute("seen" + std::to_string(getpid()));
        std::ofstream(file, std::ios::binary) << "tqu 1\nobject 1 KYxPart\n" << line << "\n";
        const std::shared_ptr<const KYxDisplayMesh> seen = KYxDisplayMesh::ReadFrom(file.wstring());
        std::filesystem::remove(file);
        return seen;
    }

    template <class Item> static bool AreNear(const std::vector<Item>& some, const std::vector<Item>& others)
    {
        constexpr double kRounding = 1e-9;
        return std::ranges::equal(some, others, [](const Item& one, const Item& other) {
            return std::abs(one.x - other.x) < kRounding && std::abs(one.y - other.y) < kRounding &&
                   std::abs(one.z - other.z) < kRounding;
        });
    }

    bool IsSameFace(const KYxDisplayMesh::Face& one, const KYxDisplayMesh::Face& other) const
    {
        return one.look == other.look && one.surface == other.surface && one.mapping == other.mapping &&
               one.body == other.body &&
               (m_hasOtherTriangles
                    ? LieOn(one.points, other.points, other.corners) && LieOn(other.points, one.points, one.corners)
                    : AreNear(one.points, other.points) && AreNear(one.normals, other.normals));
    }

    // Its ends are exact, whatever lies between them.
    bool IsSameEdge(const Points& one, const Points& other) const
    {
        if (!m_hasOtherTriangles || one.empty() || other.empty())
            return AreNear(one, other);
        return AreNear<PkGePoint3d>({one.front(), one.back()}, {other.front(), other.back()}) &&
               LieOn(one, other, CornersOf(other)) && LieOn(other, one, CornersOf(one));
    }

    static Corners CornersOf(const Points& line) // of triangles without area
    {
        Corners corners;
        for (uint32_t i = 1; i < line.size(); ++i)
            corners.insert(corners.end(), {i - 1, i, i});
        return corners;
    }

    // As near as both are to the exact surface.
    bool LieOn(const Points& some, const Points& points, const Corners& corners) const
    {
        const double nearEnough = 0.003 * m_one->GetBox().Diagonal();
        return std::ranges::all_of(some, [&](const PkGePoint3d& point) {
            for (size_t i = 0; i < corners.size(); i += 3)
                if (DistanceTo({points[corners[i]], points[corners[i + 1]], points[corners[i + 2]]}, point) <
                    nearEnough)
                    return true;
            return false;
        });
    }

    static double DistanceTo(const std::array<PkGePoint3d, 3>& triangle, const PkGePoint3d& point)
    {
        const PkGeVector3d normal = (triangle[1] - triangle[0]).crossProduct(triangle[2] - triangle[0]);
        bool isBeside = normal.length() == 0;
        double toSides = std::numeric_limits<double>::max();
        for (size_t i = 0; i < 3; ++i) {
            const PkGePoint3d &start = triangle[i], &end = triangle[(i + 1) % 3];
            toSides = std::min(toSides, PkGeLineSeg3d(start, end).distanceTo(point));
            isBeside |= (end - start).crossProduct(point - start).dotProduct(normal) < 0;
        }
        return isBeside ? toSides : std::abs((point - triangle[0]).dotProduct(normal)) / normal.length();
    }

    static bool IsSameLook(const KYxLook& one, const KYxLook& other)
    {
        return one.isTurned == other.isTurned && one.appearance->GetUIName() == other.appearance->GetUIName() &&
               one.appearance->GetData().HasSameContents(other.appearance->GetData());
    }

    static bool IsSameMapping(const KYxDisplayMesh::Mapping& one, const KYxDisplayMesh::Mapping& other)
    {
        return one.mapping == other.mapping &&
               AreNear<PkGePoint3d>({one.body.Min(), one.body.Max()}, {other.body.Min(), other.body.Max()});
    }

    std::shared_ptr<const KYxDisplayMesh> m_one, m_other;
    bool m_hasOtherTriangles;
};

inline std::string WithoutLibrary(std::string line)
{
    constexpr std::string_view kLibrary = "\"LibraryId\" \"";
    if (const size_t id = line.find(kLibrary); id != std::string::npos)
        line.erase(id, line.find('"', id + kLibrary.size()) - id);
    return line;
}

inline KUxSceneOptions ReadSceneOptions(std::string_view values)
{
    TQuReader reader(TQu::TransientSegment(), values);
    KUxSceneOptions options;
    reader(options);
    EXPECT_FALSE(reader.HasFailed());
    options.groundPlane.planeColor.alpha = options.groundPlane.planeOpacity;
    return options;
}

inline bool MeanTheSame(const std::string& line, const std::string& other)
{
    constexpr std::string_view kSeen = " displayMesh ", kSceneOptions = " sceneOptions ";
    const auto areBoth = [&](std::string_view member) { return line.starts_with(member) && other.starts_with(member); };
    if (line == other)
        return true;
    if (areBoth(kSeen))
        return SeenTwice(line, other).IsSame();
    if (areBoth(kSceneOptions))
        return ReadSceneOptions(line.substr(kSceneOptions.size())) ==
               ReadSceneOptions(other.substr(kSceneOptions.size()));
    return WithoutLibrary(line) == WithoutLibrary(other);
}
