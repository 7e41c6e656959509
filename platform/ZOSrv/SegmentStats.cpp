#include "ZOSrv/SegmentStats.h"

#include "Windows/System/Path.h"
#include "Windows/System/WholeFile.h"
#include "ZOSrv/App.h"
#include "ZOSrv/SceneDoc.h"
#include "tqu/Database.h"

#include <malloc.h>
#include <map>

namespace {
constexpr const wchar_t* kSegments[] = {L"Saved Objects", L"Transient Objects"};

struct Statistics
{
    std::vector<TQuSegmentStats::Group> bySegment, byDocument;
    std::vector<uint64_t> documents; // their serial numbers, in the order of the groups
};

Statistics& GetStatistics()
{
    static Statistics statistics;
    return statistics;
}

std::vector<ZOxSceneDoc*> GetAllDocuments()
{
    const auto* app = dynamic_cast<const ZOxApp*>(KAxApp::Get());
    return app ? app->GetAllDocuments() : std::vector<ZOxSceneDoc*>();
}

void Refresh()
{
    Statistics& statistics = GetStatistics();
    statistics = {};
    for (const wchar_t* segment : kSegments)
        statistics.bySegment.push_back({segment, {}});
    for (const ZOxSceneDoc* document : GetAllDocuments()) {
        TQuSegmentStats::Group& group = statistics.byDocument.emplace_back();
        group.name = document->GetTitle();
        statistics.documents.push_back(document->GetSerial());
        for (TQuSegmentStats::Group& ofKind : statistics.bySegment) {
            const auto entry = std::make_shared<TQuSegmentStats::Entry>();
            group.entries.push_back(entry);
            ofKind.entries.push_back(entry);
        }
    }
}

const std::vector<TQuSegmentStats::Group>& NameEntries(bool byDocuments)
{
    Statistics& statistics = GetStatistics();
    for (const TQuSegmentStats::Group& document : statistics.byDocument)
        for (size_t i = 0; i < document.entries.size(); ++i)
            document.entries[i]->name = byDocuments ? std::wstring(kSegments[i]) : document.name;
    return byDocuments ? statistics.byDocument : statistics.bySegment;
}

TQuSegmentStats::Usage GetUsageOf(const TQuSegment& segment, bool isLoaded)
{
    TQuSegmentStats::Usage usage{.name = TQuSegmentStats::GetName(segment)};
    segment.ForEach([&](TQuIDed& object) {
        usage.allocated += object.GetMeta()->GetObjectSize();
        usage.committed += malloc_usable_size(dynamic_cast<void*>(&object));
    });
    usage.reserved = usage.committed;
    usage.objects = int(segment.GetObjectCount());
    usage.ids = int(segment.GetIdCount());
    usage.loaded = isLoaded;
    usage.opened = 1;
    return usage;
}

struct ClassStatistics
{
    size_t objects = 0;
    uint32_t lowestId = 0, highestId = 0;
};

std::wstring Quote(const std::wstring& text)
{
    std::wstring quoted = L"\"";
    for (const wchar_t c : text)
        quoted += c == L'"' ? std::wstring(L"\"\"") : std::wstring(1, c);
    return quoted + L"\"";
}

void WriteSegment(std::wstring& text, const std::wstring& start, const TQuSegment& segment, TQuSegmentStats::EMode mode,
                  uint32_t options)
{
    std::map<std::wstring, std::pair<const TQuMetaType*, ClassStatistics>> classes;
    size_t objects = 0, bytes = 0;
    segment.ForEach([&](const TQuIDed& object) {
        const TQuMetaType* meta = object.GetMeta();
        auto& [type, statistics] = classes[meta->GetName()];
        type = meta;
        if (++statistics.objects == 1)
            statistics.lowestId = object.GetObjID();
        statistics.highestId = object.GetObjID();
        ++objects;
        bytes += meta->GetObjectSize();
    });
    if (mode == TQuSegmentStats::SegmentsOnly) {
        text += start + L"," + std::to_wstring(objects) + L"," + std::to_wstring(bytes) + L"\n";
        return;
    }
    for (const auto& [name, known] : classes) {
        const auto& [type, statistics] = known;
        text += start + L"," + name + L"," + std::to_wstring(statistics.objects);
        if (options & TQuSegmentStats::Bytes)
            text += L"," + std::to_wstring(statistics.objects * type->GetObjectSize());
        if (options & TQuSegmentStats::LowestId)
            text += L"," + std::to_wstring(statistics.lowestId);
        if (options & TQuSegmentStats::HighestId)
            text += L"," + std::to_wstring(statistics.highestId);
        if (options & TQuSegmentStats::BaseClass)
            text += L"," + (type->GetBase() ? type->GetBase()->GetName() : std::wstring());
        text += L"\n";
    }
}
} // namespace

std::wstring TQuSegmentStats::GetName(const TQuSegment& segment)
{
    if (segment.GetDatabase())
        return kSegments[!segment.IsSaved()];
    return &segment == &TQu::TransientSegment() ? L"Transient transacted" : L"Non-standard transient";
}

std::vector<TQuSegmentStats::Usage> TQuSegmentStats::GetUsage()
{
    std::vector<Usage> all;
    for (const ZOxSceneDoc* document : GetAllDocuments()) {
        const TQuDatabase& database = document->GetTQuDb();
        Usage& usage = all.emplace_back(Usage{.name = document->GetTitle(), .path = document->GetPathName()});
        usage.segments.push_back(GetUsageOf(database.MainSegment(), !document->GetPathName().empty()));
        usage.segments.push_back(GetUsageOf(database.TransientSegment(), false));
        for (const Usage& segment : usage.segments) {
            usage.reserved += segment.reserved;
            usage.committed += segment.committed;
            usage.allocated += segment.allocated;
            usage.objects += segment.objects;
            usage.ids += segment.ids;
            usage.loaded += segment.loaded;
            usage.opened += segment.opened;
        }
    }
    all.push_back(GetUsageOf(TQu::TransientSegment(), false));
    return all;
}

const std::vector<TQuSegmentStats::Group>& TQuSegmentStats::GetVectorBySegment(bool refresh)
{
    if (refresh)
        Refresh();
    return NameEntries(false);
}

const std::vector<TQuSegmentStats::Group>& TQuSegmentStats::GetVectorByDocument(bool refresh)
{
    if (refresh)
        Refresh();
    return NameEntries(true);
}

bool TQuSegmentStats::RunAllocationReport(const std::wstring& file, bool byDocuments, EMode mode, uint32_t options)
{
    std::wstring text = byDocuments ? L"Document,Segment" : L"Segment,Document";
    if (mode == SegmentsOnly)
        text += L",Objects,Bytes";
    else {
        text += L",Class,Objects";
        for (const auto& [option, title] : {std::pair(Bytes, L",Bytes"), std::pair(LowestId, L",Lowest Id"),
                                            std::pair(HighestId, L",Highest Id"), std::pair(BaseClass, L",Base Class")})
            if (options & option)
                text += title;
    }
    text += L"\n";

    std::map<uint64_t, const ZOxSceneDoc*> open; // others were closed meanwhile
    for (const ZOxSceneDoc* document : GetAllDocuments())
        open[document->GetSerial()] = document;
    const Statistics& statistics = GetStatistics();
    const size_t documents = statistics.documents.size(), segments = std::size(kSegments);
    for (size_t i = 0; i < documents * segments; ++i) {
        const size_t document = byDocuments ? i / segments : i % documents;
        const size_t segment = byDocuments ? i % segments : i / documents;
        const auto found = open.find(statistics.documents[document]);
        const Group& group = statistics.byDocument[document];
        if (found == open.end() || !group.entries[segment]->isSelected)
            continue;
        const std::wstring names[] = {Quote(group.name), kSegments[segment]};
        const TQuDatabase& database = found->second->GetTQuDb();
        WriteSegment(text, names[!byDocuments] + L"," + names[byDocuments],
                     segment == 0 ? database.MainSegment() : database.TransientSegment(), mode, options);
    }
    return !WriteWholeFile(ToPath(file), ToUtf8(text));
}
