// A line with the version and a checksum, a line with the names of the faces of each body, and all shapes in the
// kernel's own format. That one must not be damaged: the kernel believes what it reads.
#include "Vy-Qoj/BodyArchive.h"

#include "Vy-Qoj/BodyData.h"

#include <BRep_Builder.hxx>
#include <BinTools.hxx>
#include <TopoDS_Iterator.hxx>

namespace {

constexpr int kForGood = 0; // the version of what nobody can compute again
constexpr int kVersion = 2; // raise it when bodies or the names of their faces come out otherwise than before

uint64_t Checksum(std::string_view bytes)
{
    uint64_t sum = 0xcbf29ce484222325u; // FNV-1a
    for (const char byte : bytes)
        sum = (sum ^ static_cast<uint8_t>(byte)) * 0x100000001b3u;
    return sum;
}

std::string Head(std::string_view content, int version)
{
    return std::to_string(version) + ' ' + std::to_string(Checksum(content)) + '\n';
}

} // namespace

std::string vyx::write_bodies(std::span<const VYxBODY> bodies, bool canBeComputed)
{
    std::ostringstream content;
    TopoDS_Compound all;
    const BRep_Builder builder;
    builder.MakeCompound(all);
    for (const VYxBODY& body : bodies) {
        builder.Add(all, body.GetData()->shape);
        for (const std::string& name : body.GetData()->faceNames)
            content << name << '\t'; // some have spaces
        content << '\n';
    }
    BinTools::Write(all, content, false, false, BinTools_FormatVersion_CURRENT);
    return Head(content.view(), canBeComputed ? kVersion : kForGood) + content.str();
}

std::vector<VYxBODY> vyx::read_bodies(std::string_view bytes, std::span<const uint64_t> owners)
{
    const std::string_view content = bytes.substr(std::min(bytes.find('\n'), bytes.size() - 1) + 1);
    if (bytes.empty() || !(bytes.starts_with(Head(content, kVersion)) || bytes.starts_with(Head(content, kForGood))))
        return {};
    return Try([&]() -> std::vector<VYxBODY> {
        std::istringstream stream{std::string(content)};
        std::vector<std::vector<std::string>> names;
        for (std::string line; names.size() < owners.size() && std::getline(stream, line);) {
            std::istringstream words(line);
            names.emplace_back();
            for (std::string name; std::getline(words, name, '\t');)
                names.back().push_back(name);
        }
        TopoDS_Shape all;
        BinTools::Read(all, stream);
        std::vector<VYxBODY> bodies;
        for (TopoDS_Iterator each(all); each.More() && bodies.size() < names.size(); each.Next()) {
            const size_t index = bodies.size();
            bodies.emplace_back(
                std::make_shared<const VYxBodyData>(each.Value(), std::move(names[index]), owners[index]));
        }
        return bodies.size() == owners.size() ? bodies : std::vector<VYxBODY>();
    });
}
