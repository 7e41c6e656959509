/*
 * Lists the loads of files, each with its outcome and the document it was made for. A Target sets
 * the current name and puts the former one back when it goes, so nested loads count for the
 * innermost document. OnLoaded takes that name into a new record and ties a loaded database to it;
 * OnDestroyed follows the tie to mark the record dead.
 */
#include "tqu/SegLoadAnalyzer.h"

#include "Windows/System/Path.h"
#include "Windows/System/Process.h"

#include <algorithm>

namespace {
std::wstring s_currentTarget;
}

SegLoadAnalyzer::Target::Target(std::wstring name) : m_before(std::exchange(s_currentTarget, std::move(name))) {}

SegLoadAnalyzer::Target::~Target()
{
    s_currentTarget = std::move(m_before);
}

std::wstring SegLoadAnalyzer::Target::GetCurrent()
{
    return s_currentTarget;
}

SegLoadAnalyzer& SegLoadAnalyzer::Singleton()
{
    static SegLoadAnalyzer& analyzer = *new SegLoadAnalyzer; // outlives static databases
    return analyzer;
}

void SegLoadAnalyzer::AddMarker(const std::wstring& text)
{
    m_records.push_back(std::make_unique<Record>());
    m_records.back()->label = text;
    hasChanged = true;
}

void SegLoadAnalyzer::Clear()
{
    m_records.clear();
    // They point into the records just freed, and OnDestroyed would write through them.
    m_live.clear();
    hasChanged = true;
}

void SegLoadAnalyzer::OnLoaded(const TQuDatabase& database, const std::wstring& file, bool isLoaded)
{
    if (!isRecording)
        return;
    // Asked before the new record is filled in, or it would find itself. A file that the user
    // opened counts too, so its first load for a document is already NeededAgain.
    const bool isKnown = std::ranges::any_of(
        m_records, [&](const auto& each) { return each->filePath == file && each->state != Failed; });
    Record& record = *m_records.emplace_back(std::make_unique<Record>());
    record.hasSegment = true;
    record.label = FromPath(ToPath(file).filename());
    record.filePath = file;
    record.segment = L"Saved Objects";
    record.target = s_currentTarget;
    record.hasTarget = !record.target.empty();
    record.state = !isLoaded ? Failed : !record.hasTarget ? Opened : isKnown ? NeededAgain : Needed;
    if (record.hasTarget)
        record.callStack = GetCallStack();
    if (isLoaded)
        m_live.push_back({&database, &record});
    hasChanged = true;
}

void SegLoadAnalyzer::OnDestroyed(const TQuDatabase& database)
{
    std::erase_if(m_live, [&](const Live& live) {
        if (live.database != &database)
            return false;
        live.record->isDead = hasChanged = true;
        return true;
    });
}
