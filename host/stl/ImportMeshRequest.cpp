/*
 * Carries a mesh from its facets into a mesh feature of the document's part. ExchangeArguments
 * turns points and corners into text and, unless the arguments are being written, builds them
 * again from that text. _Execute then works on the same facets, whether they came from the
 * constructor or from a transcript.
 */
#include "ImportMeshRequest.h"

#include "Resources.h"
#include "ZOSrv/RequestArguments.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Part/MeshFeature.h"
#include "ky/Part/Part.h"

IMPLEMENT_CHANGE_REQUEST(ImportMeshRequest, ZOxChangeRequest, L"ImportMesh")

namespace {
// Meshes are large: their numbers stand in the transcript as they are in memory, a digit for four bits.
template <class T> std::wstring ToDigits(const std::vector<T>& values)
{
    const auto* bytes = reinterpret_cast<const unsigned char*>(values.data());
    std::wstring text(values.size() * sizeof(T) * 2, L'0');
    // The high half of a byte comes first: 0x3f becomes "3f", with i even for the 3 and odd for
    // the f. A double takes 16 digits, a uint32_t 8.
    for (size_t i = 0; i < text.size(); ++i)
        text[i] = L"0123456789abcdef"[i % 2 ? bytes[i / 2] & 15 : bytes[i / 2] >> 4];
    return text;
}

template <class T> std::vector<T> FromDigits(std::wstring_view text)
{
    // Rounds down, so digits at the end that don't fill a whole value are dropped and the loop
    // below stays inside the text.
    std::vector<T> values(text.size() / 2 / sizeof(T));
    auto* bytes = reinterpret_cast<unsigned char*>(values.data());
    // Knows only the lower-case letters that ToDigits writes.
    const auto valueOf = [](wchar_t digit) { return digit <= L'9' ? digit - L'0' : digit - L'a' + 10; };
    for (size_t i = 0; i < values.size() * sizeof(T); ++i)
        bytes[i] = static_cast<unsigned char>(valueOf(text[2 * i]) << 4 | valueOf(text[2 * i + 1]));
    return values;
}
} // namespace

ImportMeshRequest::ImportMeshRequest(StlFile::Facets facets)
    : ZOxChangeRequest(MSG_IMPORT_MESH, TQU_CHANGES_MODEL), m_facets(std::move(facets))
{
}

JAxResult ImportMeshRequest::_Execute(ZOxSceneDoc* document)
{
    // The cast gives null when the document's component is no part, and the user gets a message
    // instead of a feature.
    const auto part = TQuRefCast<KYxPart>(KYxComponent::Of(document->GetTQuDb()));
    return part ? KYxMeshFeature::Create(part, m_facets.points, m_facets.corners) : JAxResult(MSG_MESH_WITHOUT_PART);
}

void ImportMeshRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    std::vector<double> coordinates;
    for (const PkGePoint3d& point : m_facets.points)
        coordinates.insert(coordinates.end(), {point.x, point.y, point.z});
    std::wstring points = ToDigits(coordinates), corners = ToDigits(m_facets.corners);
    arguments(L"Points", points);
    arguments(L"Corners", corners);
    if (arguments.IsWriting())
        return;
    // The points must be rebuilt before the corners are checked, as the check needs their number.
    // One bad corner empties the whole mesh.
    coordinates = FromDigits<double>(points);
    m_facets.points.clear();
    for (size_t i = 0; i + 2 < coordinates.size(); i += 3)
        m_facets.points.push_back({coordinates[i], coordinates[i + 1], coordinates[i + 2]});
    m_facets.corners = FromDigits<uint32_t>(corners);
    // A transcript can be edited: what names no point would be read from elsewhere in memory.
    if (std::ranges::any_of(m_facets.corners, [&](uint32_t corner) { return corner >= m_facets.points.size(); }))
        m_facets = {};
}
