/*
 * Stores lists of named texts by face id in one helper of the main segment. Reading goes through
 * kyx::FindOfFace, so a piece without an entry of its own can get that of the whole face. Adding
 * copies the list found that way, extends it and stores it again.
 */
#include "ky/Part/FaceAttributes.h"

#include "ky/Part/FaceMap.h"
#include "tqu/Unrecorded.h"
#include "tqu/ValueImpl.h"

#include <algorithm>

TQU_HELPER_META_IMPL(KYxFaceAttributes, TQuIDed)

KYxFaceAttributes::KYxFaceAttributes() = default;

std::vector<KYxFaceAttribute> KYxFaceAttributes::Get(const TQuDatabase& database, const VYxFACE& face)
{
    const TQuRef<KYxFaceAttributes> all = database.MainSegment().FindHelper<KYxFaceAttributes>();
    const auto* found =
        all ? kyx::FindOfFace(database, all->m_attributes.Get(), face.GetId(), std::identity(), std::identity())
            : nullptr;
    return found ? *found : std::vector<KYxFaceAttribute>();
}

void KYxFaceAttributes::Add(TQuDatabase& database, const VYxFACE& face, const KYxFaceAttribute& attribute)
{
    // For a piece this may be the list of the whole face; the longer copy is then kept under the
    // piece's own id.
    std::vector<KYxFaceAttribute> ofFace = Get(database, face);
    if (std::ranges::any_of(ofFace, [&](const KYxFaceAttribute& each) {
            return each.set == attribute.set && each.name == attribute.name;
        }))
        return;
    ofFace.push_back(attribute);
    TQuRef<KYxFaceAttributes> all = database.MainSegment().FindHelper<KYxFaceAttributes>();
    if (!all) {
        const TQuUnrecorded unrecorded; // undo takes away what is in it, and leaves the empty list
        all = TQuNew<KYxFaceAttributes>(database.MainSegment());
    }
    all->m_attributes.Set(face.GetId(), ofFace);
    // Without this the faces that are parts of this one now would lack the new text once they are
    // separate again.
    for (const _GeomId& name : KYxPiecePlaces::Note(database, face.GetId()))
        all->m_attributes.Set(name, ofFace);
}
