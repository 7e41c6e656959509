/*
 * Converts between binary STL and a mesh of points with corner indices, three to a facet. Reading
 * merges corners with equal coordinates into one point and drops the stored normals; writing
 * repeats a point for each facet that uses it and computes the normals anew. Coordinates are
 * multiplied by kMillimetre on the way in and divided by it on the way out. Both ways copy values
 * byte by byte as the machine holds them, which is why the byte order is asserted first.
 */
#include "StlFile.h"

#include "Windows/System/Path.h"
#include "Windows/System/WholeFile.h"

#include <bit>
#include <fstream>
#include <map>

static_assert(std::endian::native == std::endian::little, "the files have their lowest byte first");

namespace {
constexpr double kMillimetre = 0.1; // in centimetres
constexpr size_t kHeaderSize = 80;

// The members are read and written one by one: with its padding the struct takes 52 bytes, but a
// facet in the file has 50.
struct Facet
{
    std::array<float, 12> numbers{}; // the normal and three corners
    uint16_t attributes = 0;
};

template <class T> void WriteBytes(std::ostream& file, const T& value)
{
    file.write(reinterpret_cast<const char*>(&value), sizeof value);
}

template <class T> void ReadBytes(std::istream& file, T& value)
{
    file.read(reinterpret_cast<char*>(&value), sizeof value);
}
} // namespace

std::optional<StlFile::Facets> StlFile::Read(const std::wstring& path)
{
    std::error_code error;
    const uintmax_t size = std::filesystem::file_size(ToPath(path), error);
    std::ifstream file(ToPath(path), std::ios::binary);
    file.seekg(kHeaderSize);
    uint32_t count = 0;
    // A count of 2 needs at least 184 bytes in the check below, which also catches a file that
    // ended before the count.
    ReadBytes(file, count);
    // Some programs add something behind the facets.
    if (error || !file || count == 0 || size < GetSize(count))
        return {};

    Facets facets;
    std::map<std::array<float, 3>, uint32_t> numberOf; // each point is there once
    for (uint32_t i = 0; i < count; ++i) {
        Facet facet;
        ReadBytes(file, facet.numbers);
        ReadBytes(file, facet.attributes);
        if (!file)
            return {};
        // The first three numbers are the normal, so the corners start at 3, 6 and 9.
        for (size_t corner = 3; corner < facet.numbers.size(); corner += 3) {
            const std::array<float, 3> place{facet.numbers[corner], facet.numbers[corner + 1],
                                             facet.numbers[corner + 2]};
            // This has to come before the map: a NaN is neither less nor greater than anything and
            // would break its order.
            if (!std::ranges::all_of(place, [](float each) { return std::isfinite(each); }))
                return {};
            // For a place that is known already emplace changes nothing and gives the entry with
            // the earlier number.
            const auto [known, isNew] = numberOf.emplace(place, uint32_t(facets.points.size()));
            if (isNew)
                facets.points.push_back({place[0] * kMillimetre, place[1] * kMillimetre, place[2] * kMillimetre});
            facets.corners.push_back(known->second);
        }
    }
    return facets;
}

static void WriteFacets(std::ostream& file, const StlFile::Facets& facets)
{
    std::array<char, kHeaderSize> header{};
    std::ranges::copy(std::string_view("Binary STL, millimetres"), header.begin());
    WriteBytes(file, header);
    WriteBytes(file, uint32_t(facets.corners.size() / 3));
    // Written as a sum, since size() - 2 would wrap around for an empty list. One or two corners
    // left over are skipped, as in the count above.
    for (size_t i = 0; i + 2 < facets.corners.size(); i += 3) {
        const PkGePoint3d& first = facets.points[facets.corners[i]];
        const PkGePoint3d& second = facets.points[facets.corners[i + 1]];
        const PkGePoint3d& third = facets.points[facets.corners[i + 2]];
        const PkGeVector3d across = (second - first).crossProduct(third - first);
        const PkGeVector3d normal = across.isZeroLength() ? PkGeVector3d() : across.normal();
        Facet facet{{float(normal.x), float(normal.y), float(normal.z)}};
        size_t number = 3;
        for (const PkGePoint3d* point : {&first, &second, &third})
            for (int axis = 0; axis < 3; ++axis)
                facet.numbers[number++] = float((*point)[axis] / kMillimetre);
        WriteBytes(file, facet.numbers);
        WriteBytes(file, facet.attributes);
    }
}

bool StlFile::Write(const std::wstring& path, const Facets& facets)
{
    // Turning a double beyond the range of float into one is undefined. A NaN fails the comparison
    // too, so it is refused before the file is touched.
    const auto fits = [](double length) {
        return std::abs(length / kMillimetre) <= double(std::numeric_limits<float>::max());
    };
    if (!std::ranges::all_of(facets.points,
                             [&](const PkGePoint3d& point) { return fits(point.x) && fits(point.y) && fits(point.z); }))
        return false;
    return !WriteWholeFile(ToPath(path), [&](std::ostream& file) { WriteFacets(file, facets); });
}
