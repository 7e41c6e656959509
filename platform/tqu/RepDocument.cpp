/*
 * Answers questions about a document's path, references and age by asking the QOxFile among its
 * database's interfaces at each call, so none of this is cached here. Representations put such
 * questions through their document, which owns them in a list and finds them by id or name. The
 * flag for resolving model states is changed through a transaction bulletin, so that undo and
 * abort cover it.
 */
#include "tqu/RepDocument.h"

#include "tqu/FileInterface.h"
#include "tqu/TxnMgr.h"

#include <algorithm>

namespace {
// Null when the database has no such interface; callers then answer with null, an empty path, no
// references or false.
const QOxFile* FileOf(const TQuDatabase& database)
{
    return TQu::InterfaceSet(database).Find<QOxFile>(JAxGuidForQOxFile);
}

// The change of a flag that belongs to no object. The document's database forgets it before the flag is gone.
class FlagBulletin : public TQuTxnBulletin
{
public:
    FlagBulletin(TQuSegment& segment, bool& flag, bool value) : TQuTxnBulletin(&segment), m_flag(flag), m_other(value)
    {
        // Constructing the bulletin already makes the change and leaves the old value in m_other.
        // From false to true, the flag is now true and m_other false; Undo trades them, and Redo
        // trades them back.
        Swap();
    }

    void Abort() override { Swap(); }
    void Undo() override { Swap(); }
    void Redo() override { Swap(); }

private:
    void Swap() { std::swap(m_flag, m_other); }

    bool& m_flag;
    bool m_other;
};

} // namespace

// --- Representations -------------------------------------------------------------------------------------------------

std::wstring YAZxRep::Path() const
{
    return YAZx::BuildPathWithRep(m_document->GetPath(), IsPrimary() ? std::wstring() : m_name);
}

ZOxSceneDoc* YAZxRep::SceneDoc() const
{
    const QOxFile* file = FileOf(m_document->GetDatabase());
    return file ? file->GetSceneDoc() : nullptr;
}

std::vector<YAZxRep::RefdRepInfo> YAZxRep::GetRefdDocFileRepInfos() const
{
    std::vector<RefdRepInfo> infos;
    for (const YAZxReference& reference : m_document->GetReferences())
        infos.push_back({reference.documentId, reference.repId});
    return infos;
}

std::wstring YAZxRep::GetRefdDocLocation(uint32_t documentId, YAZxDocument*& document) const
{
    // Kept in a local because found points into it. The document can be null although the id was
    // found, so only the path tells more about such a reference.
    const std::vector<YAZxReference> references = m_document->GetReferences();
    const auto found = std::ranges::find(references, documentId, &YAZxReference::documentId);
    document = found == references.end() ? nullptr : found->document;
    return found == references.end() ? std::wstring() : found->path;
}

bool YAZxRep::RefdFilesResolved(uint32_t files) const
{
    return std::ranges::all_of(m_document->GetReferences(), [&](const YAZxReference& reference) {
        // References of kinds outside the mask don't count, so with no references, or with files
        // 0, the answer is true.
        return reference.isResolved || !(reference.kind & files);
    });
}

// --- Documents -------------------------------------------------------------------------------------------------------

bool YAZxDocument::IsSuitableUserName(std::wstring_view name)
{
    constexpr std::wstring_view kForbidden = L"\\/:*?\"<>|";
    // The test for empty comes first, since front and back need a character. "A b" passes; "A:b",
    // " A" and names with control characters don't.
    return !name.empty() && name.front() != L' ' && name.back() != L' ' &&
           std::ranges::none_of(name, [&](wchar_t c) { return c < L' ' || kForbidden.find(c) != kForbidden.npos; });
}

YAZxRep* YAZxDocument::AddRep(std::wstring name, YAZxRep::EKind kind)
{
    uint32_t id = 1;
    // One above the highest id and not the number of representations, because NeedModelState can
    // bring in ids of its own: after 1 and 4 comes 5.
    for (const auto& rep : m_reps)
        id = std::max(id, rep->RepID() + 1);
    m_reps.push_back(std::make_unique<YAZxRep>(*this, id, std::move(name), kind));
    return m_reps.back().get();
}

YAZxRep* YAZxDocument::NeedModelState(uint32_t id, const std::wstring& name)
{
    const auto known = std::ranges::find(m_reps, id, [](const auto& rep) { return rep->RepID(); });
    if (known != m_reps.end() && (*known)->Name() == name)
        return known->get();
    // A known id with another name gets a new object in the same position of the list. The old one
    // is destroyed, and pointers to it end with it.
    auto rep = std::make_unique<YAZxRep>(*this, id, name, YAZxRep::ModelState);
    if (known == m_reps.end())
        return m_reps.emplace_back(std::move(rep)).get();
    *known = std::move(rep);
    return known->get();
}

YAZxRep* YAZxDocument::RepByID(uint32_t id) const
{
    const auto found = std::ranges::find(m_reps, id, [](const auto& rep) { return rep->RepID(); });
    return found == m_reps.end() ? nullptr : found->get();
}

YAZxRep* YAZxDocument::RepByName(std::wstring_view name) const
{
    // AddRep doesn't compare names, so among equal ones the first in the list is found.
    const auto found =
        std::ranges::find(m_reps, name, [](const auto& rep) -> const std::wstring& { return rep->Name(); });
    return found == m_reps.end() ? nullptr : found->get();
}

void YAZxDocument::AutoResolveModelStates(bool resolve)
{
    // Setting the value it already has records nothing; the bulletin would otherwise add an undo
    // step without a change.
    if (resolve != m_autoResolvesModelStates)
        TQuTxnMgr::AddBulletin(
            std::make_unique<FlagBulletin>(m_database->MainSegment(), m_autoResolvesModelStates, resolve));
}

std::wstring YAZxDocument::GetPath() const
{
    const QOxFile* file = FileOf(*m_database);
    return file ? file->GetPath() : std::wstring();
}

std::vector<YAZxReference> YAZxDocument::GetReferences() const
{
    const QOxFile* file = FileOf(*m_database);
    return file ? file->GetReferences() : std::vector<YAZxReference>();
}

std::vector<YAZxDocument*> YAZxDocument::GetDirectRefdDocs() const
{
    std::vector<YAZxDocument*> documents;
    // Several references to one document give it once, at its first position; those without a
    // document are left out.
    for (const YAZxReference& reference : GetReferences())
        if (reference.document && std::ranges::find(documents, reference.document) == documents.end())
            documents.push_back(reference.document);
    return documents;
}

bool YAZxDocument::IsFileNewer() const
{
    const QOxFile* file = FileOf(*m_database);
    return file && file->IsNewer();
}

// --- Paths and references --------------------------------------------------------------------------------------------

std::wstring YAZx::BuildPathWithRep(const std::wstring& path, const std::wstring& rep)
{
    // Path "A" with "B" gives "A<B>"; an empty name or one that starts with a bracket gives "A".
    const bool isPrimary = rep.empty() || rep.front() == L'['; // as what every document has is called
    return isPrimary ? path : path + L"<" + rep + L">";
}

std::vector<YAZxDocument*> YAZx::FindNewerDocuments(YAZxDocument& document)
{
    // The list grows while it is walked, hence the index instead of iterators. Looking each
    // document up first also ends cycles: if A refers to B and C, and B to A, the list is A, B, C.
    std::vector<YAZxDocument*> all{&document};
    for (size_t i = 0; i < all.size(); ++i)
        for (YAZxDocument* each : all[i]->GetDirectRefdDocs())
            if (std::ranges::find(all, each) == all.end())
                all.push_back(each);
    // Filtered only after the walk, because a document that isn't newer may still lead to one that
    // is. The starting document stays in the result if it is newer itself.
    std::erase_if(all, [](const YAZxDocument* each) { return !each->IsFileNewer(); });
    return all;
}
