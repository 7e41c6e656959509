/*
 * Collects the links by which a document takes bodies and parameters from others, and keeps their
 * file names in step with the documents that are open. LinksOf is the base: SourcesOf turns its
 * links into open documents, and FollowFiles updates the paths in them. Paths are compared in the
 * form that Normal gives them. The record of each document is made through a registered document
 * part and found again by its GUID.
 */
#include "ZOSrv/DocumentLinks.h"

#include "Windows/System/Path.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/DocumentPart.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/Util.h"
#include "ky/Assembly/Assembly.h"
#include "ky/Parameters/ParameterCopier.h"
#include "ky/Parameters/ParameterFolders.h"
#include "ky/Part/BaseSolidFeature.h"
#include "ky/Part/Part.h"

#include <algorithm>

std::filesystem::path zosrv::Normal(const std::wstring& path)
{
    std::error_code error;
    // The error codes keep both calls from throwing. If links can't be resolved, the absolute path
    // is still cleaned of "." and ".." by its text alone.
    const std::filesystem::path whole =
        std::filesystem::absolute(ToPath(path), error); // also of a file that isn't there yet
    std::filesystem::path normal = std::filesystem::weakly_canonical(whole, error);
    return error ? whole.lexically_normal() : normal;
}

std::vector<KYxSourceLink*> zosrv::LinksOf(const ZOxSceneDoc& document)
{
    // The list holds plain pointers and keeps nothing alive, so use it before features or copiers
    // can be removed.
    std::vector<KYxSourceLink*> links;
    const TQuRef<KYxDesignUnit> unit = KYxDesignUnit::Of(document.GetTQuDb());
    if (const auto part = TQuRefCast<KYxPart>(unit))
        for (const TQuRef<KYxFeature>& feature : part->GetAllFeatures())
            if (const auto base = TQuRefCast<KYxBaseSolidFeature>(feature); base && base->IsDerived())
                links.push_back(base.get());
    if (unit)
        for (const TQuRef<KYxDerivedParameterCopier>& copier : unit->GetExternalParamMgr()->GetCopiers())
            links.push_back(copier.get());
    return links;
}

std::vector<ZOxSceneDoc*> zosrv::SourcesOf(const ZOxSceneDoc& document)
{
    std::vector<ZOxSceneDoc*> sources;
    // Several links to one source yield it once, at the place of the first link.
    for (const KYxSourceLink* link : LinksOf(document))
        if (ZOxSceneDoc* source = KAxDocUtil::DocumentOf(link->GetSourceUnit());
            source && !std::ranges::count(sources, source))
            sources.push_back(source);
    return sources;
}

void zosrv::SortByContent(std::vector<ZOxSceneDoc*>& documents)
{
    // Uses the number of components as the measure of content; documents with equal numbers keep
    // their order.
    std::ranges::stable_sort(
        documents, {}, [](const ZOxSceneDoc* each) { return KAxUtil::GetDocManager()->GetComponents(*each).size(); });
}

void zosrv::FollowFiles(const ZOxSceneDoc& document)
{
    // Comparing the strings first spares the file system in the usual case. The normal forms then
    // decide, so that another spelling of the same file doesn't change the document. A document
    // that has no path yet is skipped, and the known file stays.
    const auto follow = [](const ZOxSceneDoc* other, const std::wstring& known, const auto& take) {
        if (other && !other->GetPathName().empty() && other->GetPathName() != known &&
            Normal(other->GetPathName()) != Normal(known))
            take(FromPath(Normal(other->GetPathName())));
    };
    if (const TQuRef<KYxAssembly> assembly = KYxAssembly::Of(document.GetTQuDb()))
        for (const TQuRef<KYxComponentInstance>& instance : assembly->GetInstances())
            follow(KAxDocUtil::OriginalOf(instance->GetComponent()), instance->GetFile(),
                   [&](const std::wstring& file) { instance->SetFile(file); });
    for (KYxSourceLink* link : LinksOf(document))
        follow(KAxDocUtil::DocumentOf(link->GetSourceUnit()), link->GetSource(),
               [&](const std::wstring& file) { link->SetSource(file); });
}

namespace {
constexpr JAxGUID kGuidForRecord = JAxGUID::FromName("DocumentRecord");

// Registers the maker during static initialization, so that ZOxDocumentPart::MakeAll includes a
// record for the document it is given.
const ZOxDocumentPart s_recordPart([](ZOxSceneDoc& document) {
    return std::make_unique<zosrv::DocumentRecord>(document);
});
} // namespace

zosrv::DocumentRecord::DocumentRecord(ZOxSceneDoc& document) : TQuInterface(document.GetTQuDb(), kGuidForRecord) {}

zosrv::DocumentRecord& zosrv::DocumentRecord::Of(const ZOxSceneDoc& document)
{
    // The result of Find is dereferenced unchecked: call this only once the document's parts have
    // been made.
    return *TQu::InterfaceSet(document.GetTQuDb()).Find<DocumentRecord>(kGuidForRecord);
}
