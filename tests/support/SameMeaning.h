// Whether two lines from files of parts mean the same. That's so when they are equal, and in these cases:
//
// - A body that was read from a file looks as it did when it was computed, but for the last digits: the kernel rounds
//   its directions once more.
// - A material or an appearance is from the library into which it was saved last. Undo doesn't take it out there.
// - The ground plane has the opacity of its own, whatever its colour says. Transcripts have only that one.
#pragma once

#include "KU/SceneOptions.h"
#include "ky/Part/DisplayMesh.h"
#include "ky/Part/Part.h"

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <fstream>
#include <string>
#include <unistd.h>

// Lines with what is seen of a part.
class SeenMeaning
{
public:
    static bool IsSame(const std::string& line, const std::string& other)
    {
        const auto one = Read(line), two = Read(other);
        return one && two && std::ranges::equal(one->faces, two->faces, AreSameFaces) &&
               std::ranges::equal(one->edges, two->edges, AreNear<PkGePoint3d>) &&
               std::ranges::equal(one->looks, two->looks, AreSameLooks) &&
               std::ranges::equal(one->mappings, two->mappings, AreSameMappings);
    }

private:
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

    static bool AreSameFaces(const KYxDisplayMesh::Face& one, const KYxDisplayMesh::Face& other)
    {
        return AreNear(one.points, other.points) && AreNear(one.normals, other.normals) &&
               one.corners == other.corners && one.look == other.look && one.surface == other.surface &&
               one.mapping == other.mapping && one.body == other.body;
    }

    static bool AreSameLooks(const KYxLook& one, const KYxLook& other)
    {
        return one.isTurned == other.isTurned && one.appearance->GetUIName() == other.appearance->GetUIName() &&
               one.appearance->GetData().HasSameContents(other.appearance->GetData());
    }

    static bool AreSameMappings(const KYxDisplayMesh::Mapping& one, const KYxDisplayMesh::Mapping& other)
    {
        return one.mapping == other.mapping &&
               AreNear<PkGePoint3d>({one.body.Min(), one.body.Max()}, {other.body.Min(), other.body.Max()});
    }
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
        return SeenMeaning::IsSame(line, other);
    if (areBoth(kSceneOptions))
        return ReadSceneOptions(line.substr(kSceneOptions.size())) ==
               ReadSceneOptions(other.substr(kSceneOptions.size()));
    return WithoutLibrary(line) == WithoutLibrary(other);
}
