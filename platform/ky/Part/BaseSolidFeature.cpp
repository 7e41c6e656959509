/*
 * Takes a ready-made body into a part and hands it out as the result of a feature. The body is
 * copied under names of this feature, written into a string member, and read back whenever its
 * geometry is asked for or the feature is computed. The body that it follows is known by node id
 * and birth, and the number of that source goes into the names. So SetSourceBody has to come
 * before SetGeometry, or the faces are named as those of the former source.
 */
#include "ky/Part/BaseSolidFeature.h"

#include "Vy-Qoj/BodyArchive.h"
#include "Vy-Qoj/Topology.h"
#include "Windows/System/Path.h"
#include "WyKernel/Births.h"
#include "ky/Description.h"
#include "ky/Part/Part.h"
#include "ky/Resources.h"
#include "tqu/ValueImpl.h"

TQU_META_IMPL(KYxBaseSolidFeature, KYxBodyFeature)

KYxBaseSolidFeature::KYxBaseSolidFeature() : KYxSourceLink(this, "source") {}

JAxResult KYxBaseSolidFeature::Create(const TQuRef<KYxPart>& part, const VYxBODY& geometry,
                                      TQuRef<KYxBaseSolidFeature>* created)
{
    const auto feature = part->NewFeature<KYxBaseSolidFeature>(L"Base");
    feature->WorkOn(part->NewBody());
    if (created)
        *created = feature;
    const JAxResult error = feature->SetGeometry(geometry);
    return error.IsError() ? error : part->Update();
}

VYxBODY KYxBaseSolidFeature::MakeOwn(const VYxBODY& geometry) const
{
    VYxMaker maker = GetMaker();
    // The first source adds no prefix, and number 1 gives "source2.", which sets its names apart.
    // The string has to live until the copy is made, as the maker only points into it.
    const std::string source = m_sourceNumber ? "source" + std::to_string(m_sourceNumber + 1) + "." : "";
    maker.piece = source.c_str();
    return vyx::copy_body(geometry, {}, maker);
}

bool KYxBaseSolidFeature::HasFacesOf(const VYxBODY& other) const
{
    const VYxBODY geometry = GetGeometry();
    // The ids in the stored geometry come from MakeOwn, so the other body is named the same way
    // before they are compared.
    return std::ranges::any_of(vyx::get_all_faces(MakeOwn(other)), [&](const VYxFACE& face) {
        return bool(vyx::find_entity({&geometry, 1}, face.GetId()));
    });
}

JAxResult KYxBaseSolidFeature::SetGeometry(const VYxBODY& geometry)
{
    const VYxBODY own = MakeOwn(geometry);
    if (!own)
        return JAxResult(MSG_KY_NO_IMPORTED_BODY, {GetName()});
    m_geometry = vyx::write_bodies({&own, 1}, false);
    NoteTaken();
    GetPart()->MarkChanged(*this);
    return {};
}

void KYxBaseSolidFeature::SetSourceBody(const KYxBody& body)
{
    const JAxGUID birth = KYxBirths::Get(*body.GetFragment(), body.GetNodeId());
    const auto known = std::ranges::find(m_sourceBirths, birth);
    // With the births {A, B}, a new C gets 2, its index once it is appended. Going back to A gives
    // 0 again, and with it the former prefix.
    m_sourceNumber = static_cast<uint32_t>(known - m_sourceBirths.begin());
    if (known == m_sourceBirths.end())
        m_sourceBirths.push_back(birth);
    m_sourceBody = body.GetNodeId();
}

TQuRef<KYxBody> KYxBaseSolidFeature::FindSourceBody(const KYxFragment& source) const
{
    // The node id alone could mean another body by now, so the birth has to match too. Before any
    // source is set the list is empty, and nothing is found.
    const bool isThere =
        m_sourceNumber < m_sourceBirths.size() && KYxBirths::Has(source, m_sourceBody, m_sourceBirths[m_sourceNumber]);
    return isThere ? TQuRefCast<KYxBody>(source.GetNode(m_sourceBody)) : nullptr;
}

VYxBODY KYxBaseSolidFeature::GetGeometry() const
{
    const uint64_t owner = GetMaker().owner;
    const std::vector<VYxBODY> bodies = vyx::read_bodies(m_geometry.Get(), {&owner, 1});
    return bodies.empty() ? VYxBODY() : bodies.front();
}

JAxResult KYxBaseSolidFeature::Compute()
{
    const VYxBODY body = GetGeometry();
    if (!body)
        return JAxResult(MSG_KY_NO_IMPORTED_BODY, {GetName()});
    SetResult(body);
    return {};
}

std::wstring KYxBaseSolidFeature::Describe() const
{
    KYxDescription description(IsDerived() ? L"derived" : L"imported", GetName());
    if (IsDerived())
        description.AddText(L"from", FromPath(ToPath(GetSource()).filename()));
    return description;
}

bool TransUtil::IsAssociativeImported(const KYxFeature& feature)
{
    const auto* base = dynamic_cast<const KYxBaseSolidFeature*>(&feature);
    return base && base->IsDerived();
}

bool TransUtil::IsAssociativeImported(const KYxBody& body)
{
    return !body.GetModifiers().empty() && body.GetModifiers().front() &&
           IsAssociativeImported(*body.GetModifiers().front());
}
